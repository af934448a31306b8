/*
 * Shows the product's pictures in a carousel that wraps around, and hands the same list to the
 * full screen browser. The list is fixed at construction, with the picture from the card in front,
 * and changes later only when a notification brings a picture that is not in it. Two timers share
 * the work: one moves the carousel on, the other merely marks the rest after a drag, during which
 * the first skips its turn. `clearVars` ends both and the observation.
 */
#include "product/page/detail_top_prod_imgs_banner.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/core/remote_config.h"
#include "app/net/kq_img_handler.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "platform/core/random.h"
#include "platform/core/ratio.h"
#include "platform/device/device.h"
#include "product/page/detail_flow.h"
#include "routing/links/app_indexing_handler.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

namespace {

constexpr double secondsPerPicture = 15;
constexpr double secondsOfRestAfterDrag = 5;

// Puts the card's picture first without showing it twice. With a, b, c in the list, a card showing
// c gives c, a, b, and one showing an unknown x gives x, a, b, c. If it equals a, the list stays
// as it is. An empty list stays empty whatever the card showed.
QStringList picturesOf(const Json& product, const QString& jumpUrl) {
    QStringList urls = product["image_list"].toTexts();
    if (urls.isEmpty() || jumpUrl.isEmpty()) return urls;
    const auto same =
        std::ranges::find_if(urls, [&](const QString& url) { return KQImgHandler::isImgURLEqual(url, jumpUrl); });
    if (same == urls.begin()) return urls;
    if (same != urls.end()) urls.erase(same);
    urls.prepend(jumpUrl);
    return urls;
}

int picturesAcrossPad() {
    return IContext::getCtx()->envs->isLandscape ? 3 : 2;
}

// Without a usable size the banner is square. On a phone it is at most as high as wide: on a width
// of 375, a slimness of 1.3 gives 375 and one of 0.5 gives 187. On a pad the width of one place
// counts, rounded down by the integer division: 1024 across 3 gives 341.
int bannerHeight(const Json& product, int screenWidth) {
    const int width = product.intValueForKey("image_width"), height = product.intValueForKey("image_height");
    if (width < 1 || height < 1) return screenWidth;
    const float slimness = KQUIHandler::pictureSlimness(product);
    if (Device::current().isPad()) return int(slimness * float(screenWidth / picturesAcrossPad()));
    return int(std::min(slimness, 1.0f) * float(screenWidth));
}

// The switch must be on. Then no words, or "*", mean every product, and otherwise the product's
// name has to match the words.
bool wantsLargePictures(const Json& product) {
    const RemoteConfig& config = *IContext::getCtx()->remoteConfig;
    const QString words = config.remoteConfigLargeProdNameKeys.get();
    return config.remoteConfigIsUseProdLargeImgs &&
           (words.isEmpty() || words == u"*" || KelbString::containInArrayStr(product.kq_productName(), words));
}

QString largeForm(const QString& url) {
    return KQImgHandler::changeImgSizeKey(url, "large");
}

}  // namespace

// One place of the carousel, with its picture in the middle.
class DetailTopProdImgsBanner::Item : public View {
public:
    using Done = Callback<void(const ImageView&)>;

    // The base is built before the members, so `bounds()` already has the item's size when the
    // picture is made.
    explicit Item(QSizeF size) : View(QRectF({0, 0}, size)), picture(addSubview(make<ImageView>(bounds()))) {
        setClips(true);
        picture->setIdentifier("ProdPicture");
    }

    // `sharperUrl`, unless empty, is fetched once the first picture is on the screen.
    void show(const QString& url, const QString& sharperUrl, const Image& placeholder, const Done& done) {
        // A reused item still has the size that `fit` gave its former picture.
        picture->setFrame(bounds());
        // After a failure the placeholder stays and `done` is not called. The sharper picture
        // takes the first as its placeholder and has no completion, so `done` runs for the first
        // one only, and the frame fitted to that one remains.
        const auto arrive = [=, this](const ImageView::Loaded& loaded) {
            showLoadingSpin(false);
            if (!loaded.image) return;
            fit(loaded.image);
            done(*picture);
            if (!sharperUrl.isEmpty()) load(sharperUrl, loaded.image, {});
        };
        load(url, placeholder, {this, arrive});
        showLoadingSpin(!placeholder);
        if (placeholder) fit(placeholder);
    }

    const Ref<ImageView> picture;

private:
    void load(const QString& url, const Image& placeholder, const ImageView::Completion& completion) {
        picture->load(TextUtil::fixUrlEncode4ImageUrl(url), placeholder, {.retryFailed = true}, completion);
    }

    // On a phone the picture fills the height, with bands at the sides, unless these add up to 9
    // or less or the picture is wider than high. Then it fills the width and the item clips the
    // rest. In a place of 375 by 375, a picture of shape 0.8 becomes 300 by 375, while one 370
    // wide at full height is widened to 375 and cut at top and bottom.
    void fit(const Image& image) {
        if (Device::current().isPad()) return picture->setMode(ContentMode::Fit);
        const double shape = ratio(image.width(), image.height(), 1);
        QSizeF size(std::trunc(shape * height()), height());
        if (width() - size.width() <= 9 || size.width() > height()) size = {width(), width() / shape};
        picture->setSize(size);
        picture->alignCenter();
    }
};

// The base and `thumbImgs_` are computed from the parameters, not from the members.
DetailTopProdImgsBanner::DetailTopProdImgsBanner(const Json& product, const Weak<KelbViewController>& page,
                                                 const QString& uuid, const Jump& jump)
    : View(QRectF(0, 0, Decoration::screenWidth(), bannerHeight(product, Decoration::screenWidth()))),
      product_(product),
      page_(page),
      jump_(jump),
      thumbImgs_(picturesOf(product, jump.url)) {
    setIdentifier("ProdSlideShow");
    setClips(true);
    thumbView_ = addSubview(make<Carousel>(bounds()));
    thumbView_->setWraps(true);
    if (Device::current().isPad()) thumbView_->setItemsPerPage(2);
    thumbView_->setDelegate(this);
    addCounter();
    addActivityBadge(*this, product);
    rtlChilds();
    // The name carries the page's `uuid`, so that a choice on another open product page does not
    // move these pictures.
    Notifications::observe(Notify::productSwipeImgChange + uuid, this,
                           &DetailTopProdImgsBanner::onNotifyProductSwipeImgChange);
}

void DetailTopProdImgsBanner::addCounter() {
    // The area that takes the tap is 70 by 70, larger than the box drawn in its corner.
    const auto area = addSubview(make<View>(QRectF(width() - 70, height() - 70, 70, 70)));
    area->setIdentifier("ProdPictureCount");
    area->onTap(this, &DetailTopProdImgsBanner::tapThumbCounterView);

    const auto box = area->addSubview(make<View>(QRectF(0, 0, 50, 24)));
    box->setBackground(QColor::fromRgbF(0, 0, 0, 0.6f));
    box->border(2, ShopLook::faint, 12);
    Decoration::addGlyph(*box, {8, 0, 20, 24}, Glyph::picture, 14, ShopLook::faint)->setAlignment(Alignment::Center);
    const auto count = box->addLabel({30, 0, 0, 24}, "b12,#faint", QString::number(thumbImgs_.size()));
    count->autoMaxWidth(30);
    // The width follows the number, and must be set before the right edge is aligned.
    box->setWidth(count->right() + 10);
    box->setRight(area->width() - 8);
    box->setBottom(area->height() - 8);
    box->rtlChildsThenSelfRtlToParent();
}

void DetailTopProdImgsBanner::addActivityBadge(View& parent, const Json& product) {
    const QString logo = product["activity_label"]["logo"].toText();
    if (logo.isEmpty()) return;
    const auto badge = parent.addSubview(make<ImageView>(QRectF(parent.width() - 60, 2.5, 50, 50)));
    badge->setMode(ContentMode::Fit);
    badge->setImageWithURL(TextUtil::fixUrlEncode4ImageUrl(logo), SpinnerStyle::Gray);
}

QSizeF DetailTopProdImgsBanner::carouselItemSize(Carousel& carousel) {
    // The same integer division as in `bannerHeight`, so width and height of a place belong
    // together.
    return Device::current().isPad() ? QSizeF(int(width()) / picturesAcrossPad(), height()) : carousel.size();
}

Ref<View> DetailTopProdImgsBanner::carouselView(Carousel& carousel, int index, const Ref<View>& reusable) {
    const Ref<Item> item = reusable ? reusable.as<Item>() : make<Item>(carouselItemSize(carousel));
    const QString url = thumbImgs_.value(index);
    const bool isLarge = wantsLargePictures(product_);
    const Item::Done done(this, &DetailTopProdImgsBanner::didLoadImage);
    // The card's image serves once as placeholder, while the plain address loads and then the
    // large one. The exchange empties `jump_` and lets go of the image. Other places load the
    // large form at once if it is wanted.
    if (index == 0 && KQImgHandler::isImgURLEqual(url, jump_.url))
        item->show(url, isLarge ? largeForm(url) : QString(), std::exchange(jump_, {}).image, done);
    else
        item->show(isLarge ? largeForm(url) : url, {}, {}, done);
    if (page_) page_->addFuture(item->picture);
    return item;
}

void DetailTopProdImgsBanner::didLoadImage(const ImageView& picture) {
    // The first picture to arrive is kept, which need not be the first in the list. It is also the
    // one offered for sharing.
    if (firstThumbImage_ || IContext::debugLevel() <= 10) return;
    picture.wholeImage({this, [this](const Image& whole) {
                            // Asked again, since another picture may have delivered its whole
                            // image in the meantime.
                            if (firstThumbImage_) return;
                            firstThumbImage_ = whole;
                            AppIndexingHandler::addProdToAppIndexing(product_, whole);
                        }});
}

void DetailTopProdImgsBanner::startAutoSwipe() {
    // Drawing and reappearing both come here, and a running timer must not be doubled.
    if (!timer_.isActive()) timer_ = MainQueue::every(secondsPerPicture, this, &DetailTopProdImgsBanner::step);
}

void DetailTopProdImgsBanner::step() {
    // The timer goes on during the rest, so a drag 2 seconds before a turn drops that turn, and
    // the next comes 15 seconds later. Past the last picture the wrapping of the carousel takes
    // over.
    if (!pendingSwipeTimer_.isActive() && !thumbImgs_.isEmpty()) thumbView_->scrollTo(current() + 1, 1.1);
}

void DetailTopProdImgsBanner::carouselWillBeginDragging(Carousel&) {
    pendingSwipeTimer_.cancel();
    // Nothing is to be done at the end: `step` only asks whether this timer is active. Cancelling
    // first gives a second drag its full 5 seconds.
    pendingSwipeTimer_ = MainQueue::after(secondsOfRestAfterDrag, this, [] {});
}

void DetailTopProdImgsBanner::autoSwipeThumbNext() {
    pendingSwipeTimer_.cancel();
    if (thumbImgs_.isEmpty()) return;
    // One time in five it goes back. From the first picture that is |0 - 1| = 1, so it goes
    // forward instead. Of 4 pictures, the last leads to 4, which is out of range and becomes 0.
    const int target = std::abs(current() + (Random::below(5) == 0 ? -1 : 1));
    thumbView_->scrollTo(target < thumbImgs_.size() ? target : 0, 0.8);
}

void DetailTopProdImgsBanner::onNotifyProductSwipeImgChange(const QString& imagePath) {
    if (thumbImgs_.isEmpty()) return;
    const auto found = std::ranges::find_if(thumbImgs_, [&](const QString& url) { return url.contains(imagePath); });
    if (found != thumbImgs_.end()) return thumbView_->scrollTo(int(found - thumbImgs_.begin()), 0);
    // An unknown picture takes the place of the one on the screen. The number of pictures stays
    // the same, and the browser shows the new one too.
    thumbImgs_[current()] = KQImgHandler::getImgWebURL(imagePath, "view");
    thumbView_->reloadItem(current());
}

void DetailTopProdImgsBanner::scrollViewDidScroll(double offset, View& titleShadow) {
    // With the banner out of sight there is nothing to move. Otherwise, at an offset of 100 and a
    // height of 400, the shadow has alpha 0.25 and the carousel is 50 lower, so that it leaves at
    // half the speed of the page.
    if (offset >= height()) return;
    offset = std::max(offset, 0.0);
    titleShadow.setAlpha(offset / height());
    if (!Device::current().isPad()) thumbView_->setY(offset / 2);
}

void DetailTopProdImgsBanner::clearVars() {
    thumbView_->stop();
    timer_.stop();
    pendingSwipeTimer_.cancel();
    Notifications::remove(this);
}

void DetailTopProdImgsBanner::openBrowser(const char* event, int firstIndex, bool startsOnGrid) {
    // The tap is logged even when no browser can open.
    KQAnalytics::logEvent(DetailFlow::analyPage, event);
    if (!page_ || thumbImgs_.isEmpty()) return;
    const PhotoBrowser::Options options{.firstIndex = firstIndex, .showsArrows = true, .startsOnGrid = startsOnGrid};
    const auto browser = make<PhotoBrowser>(this, options);
    browser->setTransition(ViewController::Transition::CrossDissolve);
    page_->present(browser, true);
}

PhotoBrowserDelegate::Photo DetailTopProdImgsBanner::photoAt(PhotoBrowser&, int index) {
    QString url = largeForm(thumbImgs_.value(index));
    // Customers' pictures have "thumb" replaced by "large" in a second step of their own.
    if (url.contains(u"customers_images")) url = KQImgHandler::changeImgSizeKey(url, "thumb", "large");
    return {.address = TextUtil::fixUrlEncode4ImageUrl(url)};
}

PhotoBrowserDelegate::Photo DetailTopProdImgsBanner::thumbnailAt(PhotoBrowser&, int index) {
    return {.address = TextUtil::fixUrlEncode4ImageUrl(thumbImgs_.value(index))};
}
