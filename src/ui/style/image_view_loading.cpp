/*
 * Loads pictures into an image view behind a spinner or a progress circle, and decides what
 * follows when a load fails. The setImageWithURL() overloads end in the one that takes
 * LoadOptions: it puts up the spinner, calls load(), and when that is over removes the spinner,
 * runs the completion and looks at the result. A failure leads to a delayed retry, another host or
 * a reload button, and these come back in through the same overload. Spinner and retry count are
 * kept as values on the view. setImageWithURLUsingProgressView() calls load() directly and so has
 * no part in the retries.
 */
#include "app/core/i_context.h"
#include "app/net/kq_img_handler.h"
#include "platform/queues/main_queue.h"
#include "platform/store/settings.h"
#include "routing/web/html_util.h"
#include "toolkit/controls/progress_circle.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/pictures/image_view.h"
#include "ui/style/decoration.h"

namespace {

using Loaded = ImageView::Loaded;

const QString spinnerKey = QStringLiteral("activityIndicator");
const QString thumbnailRetryKey = QStringLiteral("thumbnailRetry");
constexpr int mostThumbnailRetries = 5;
constexpr double narrowestForReloadButton = 70;

// The still picture of a video that was just uploaded takes a while to appear. This is kept on the view, so that the
// waiting ends with the next load.
struct ThumbnailRetry : Counted {
    explicit ThumbnailRetry(int number) : number(number) {}

    const int number;
};

// Enters by the full overload, so a repeated load gets its own spinner and failure handling.
// retryFailed is set because the address may be one that has failed before.
void loadAgain(ImageView& view, const QString& url, ImageView::Completion completion = {}) {
    view.setImageWithURL(url, {}, {.retryFailed = true}, completion, SpinnerStyle::Gray);
}

void retryThumbnailLater(ImageView& view, const QString& url) {
    // The first failure finds no count and makes a 1. The fifth makes a 5 and still waits for
    // another try, the sixth makes a 6 and gives up.
    const auto last = view.value(thumbnailRetryKey).object<ThumbnailRetry>();
    const auto retry = make<ThumbnailRetry>(last ? last->number + 1 : 1);
    if (retry->number > mostThumbnailRetries) return;
    view.setValue(thumbnailRetryKey, retry);
    // The view holds the count and this callback has just a weak reference to it. Any load started
    // within the three seconds clears the value, so the callback finds nothing and stops.
    MainQueue::after(3, &view, [&view, url, waiting = weak(retry)] {
        const auto retry = waiting.ref();
        if (!retry || !view.window() || view.currentUrl() != url) return;
        IContext::debugLog(format("try auto reload youtube clip image:%@", url));
        view.tapReloadImageUIImageView();
        // The reload has cleared the count on its way through setImageWithURL(). Without putting
        // it back, each failure would count as the first and the retries would not end.
        view.setValue(thumbnailRetryKey, retry);
    });
}

void retryOnNextHost(ImageView& view, const QString& url, const QString& error) {
    const QString next = KQImgHandler::getNextImageServerURL(url);
    IContext::debugLog(format("errURL:%@ autoSwitchTo:%@ errMsg:%@", url, next, error));
    // An address that already has a non-empty "try" parameter is not moved on to another host,
    // which ends the chain.
    if (!HtmlUtil::getUrlParam(url, "try").isEmpty()) return;
    // This completion runs before the second load's own failure handling, which then judges the
    // new address.
    loadAgain(view, next, {&view, [&view](const Loaded& loaded) {
                               if (!loaded.image) view.setImage(Image::named("no-image"));
                           }});
}

// The host of the films' stills has a name like those of the shop's picture hosts, but no mirrors.
bool hasMirrors(const QString& url) {
    // The slash after the configured host makes the whole host name match, not just its beginning.
    return url.contains(u"://img") && !url.contains("://" + Settings::text("hosts.videoStills") + u'/');
}

// The first matching case decides. In the last one a view narrower than 70 passes false, which
// also takes away a button that is already there.
void handleFailure(ImageView& view, const QString& url, const QString& error) {
    if (url.contains(u"/mqdefault.jpg"))
        retryThumbnailLater(view, url);
    else if (hasMirrors(url))
        retryOnNextHost(view, url, error);
    else
        view.showReloadBtn(view.width() >= narrowestForReloadButton);
}

}  // namespace

void ImageView::setImageWithURL(const QString& url, SpinnerStyle style) {
    setImageWithURL(url, {}, {}, {}, style);
}

void ImageView::setImageWithURL(const QString& url, Completion completion, SpinnerStyle style) {
    setImageWithURL(url, {}, {}, completion, style);
}

void ImageView::setImageWithURL(const QString& url, const Image& placeholder, SpinnerStyle style) {
    setImageWithURL(url, placeholder, {}, {}, style);
}

void ImageView::setImageWithURL(const QString& url, const Image& placeholder, Completion completion,
                                SpinnerStyle style) {
    setImageWithURL(url, placeholder, {}, completion, style);
}

void ImageView::setImageWithURL(const QString& url, const Image& placeholder, const LoadOptions& options,
                                Completion completion, SpinnerStyle style) {
    // Ends a thumbnail retry that may still be waiting from an earlier load.
    setValue(thumbnailRetryKey, {});
    addActivityIndicatorWithStyle(style);
    const auto finish = [this, url, completion](const Loaded& loaded) {
        // First, so that a load which the completion starts keeps its own spinner.
        removeActivityIndicator();
        completion(loaded);
        // The completion may have asked for another picture by now, so a failure counts only while
        // the view still wants this address.
        if (loaded.image)
            showReloadBtn(false);
        else if (currentUrl() == url)
            handleFailure(*this, url, loaded.error);
    };
    load(url, placeholder, options, {this, finish});
}

Ref<Spinner> ImageView::activityIndicator() const {
    return value(spinnerKey).object<Spinner>();
}

void ImageView::setActivityIndicator(const Ref<Spinner>& spinner) {
    setValue(spinnerKey, spinner);
}

// A spinner that is already there is kept, and the style is then ignored.
void ImageView::addActivityIndicatorWithStyle(SpinnerStyle style) {
    if (!activityIndicator()) {
        setActivityIndicator(make<Spinner>(style));
        updateActivityIndicatorFrame();
    }
    // By the time this runs the load may be over and the spinner gone, or a second load may have
    // added the same spinner, so both are checked again.
    MainQueue::post(this, [this] {
        const auto spinner = activityIndicator();
        if (!spinner) return;
        if (!spinner->superview()) addSubview(spinner);
        spinner->start();
    });
}

void ImageView::updateActivityIndicatorFrame() {
    if (const auto spinner = activityIndicator()) spinner->setCenter(bounds().center());
}

void ImageView::removeActivityIndicator() {
    const auto spinner = activityIndicator();
    if (!spinner) return;
    spinner->removeFromSuperview();
    // Clearing the value also tells a start that is still queued to do nothing.
    setActivityIndicator(nullptr);
}

void ImageView::layoutSubviews() {
    View::layoutSubviews();
    // The view may have had no size yet when the spinner was made, so it is centred again at each
    // layout.
    updateActivityIndicatorFrame();
}

void ImageView::showReloadBtn(bool shown) {
    // The tag keeps the view to one button: a second request to show it changes nothing.
    if (const auto existing = childWithTag(ViewTag::reloadButton)) {
        if (!shown) existing->removeFromSuperview();
        return;
    }
    if (!shown) return;
    Decoration::addReloadButton(*this, {this, &ImageView::tapReloadImageUIImageView})->setTag(ViewTag::reloadButton);
    // A view that takes no touches would keep them from its button too.
    setUserInteraction(true);
}

// Serves both the button and the thumbnail retry. The address is read now, so what gets loaded is
// what the view wants at this moment.
void ImageView::tapReloadImageUIImageView() {
    showReloadBtn(false);
    IContext::debugLog(format("reload image:%@", currentUrl()));
    loadAgain(*this, currentUrl());
}

void ImageView::setImageWithURLUsingProgressView(const QString& url, const Ref<ProgressCircle>& circle,
                                                 const Image& placeholder, const LoadOptions& options,
                                                 Completion completion) {
    addProgressView(circle);
    // Drawing goes through the main queue, while the caller's own progress callback is told
    // directly, on whatever thread the load reports from.
    const auto advance = [this, tell = options.progress](qint64 received, qint64 expected) {
        MainQueue::post(this, [=, this] { updateProgress(expected, received); });
        tell(received, expected);
    };
    const auto finish = [this, completion](const Loaded& loaded) {
        removeProgressView();
        completion(loaded);
    };
    // The options are built anew: retryFailed is passed on, and advance takes the place of the
    // caller's progress callback, which it calls itself.
    load(url, placeholder, {options.retryFailed, {this, advance}}, {this, finish});
}

void ImageView::addProgressView(const Ref<ProgressCircle>& circle) {
    // A circle that is already shown stays, and the one passed in is not used.
    if (childWithTag(ViewTag::progressCircle)) return;
    const auto shown = addSubview(circle ? circle : make<ProgressCircle>(QRectF(0, 0, 30, 30)));
    shown->setTag(ViewTag::progressCircle);
    shown->setAutoresizing(FlexibleMargins);
    shown->alignCenter();
}

void ImageView::updateProgress(double progress) {
    // An update that was queued before the circle was removed finds none and does nothing.
    if (const auto circle = childWithTag(ViewTag::progressCircle).as<ProgressCircle>())
        circle->setProgress(progress, true);
}

void ImageView::removeProgressView() {
    if (const auto circle = childWithTag(ViewTag::progressCircle)) circle->removeFromSuperview();
}
