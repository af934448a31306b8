/*
 * Runs the life of a screen and ties its requests, loading box and failure page to it.
 * Asynchronous requests pass through a guard, which looks at isGone_ when the reply comes, and
 * through track(), which remembers them weakly so that didLeave() can cancel them. loadPage()
 * builds on both: it shows the box, asks, and then either draws or puts up a failure page whose
 * button leads back to it through onNetworkReload(). The flag isGone_ is raised in didLeave() and
 * lowered when the screen gets a parent or appears again.
 */
#include "ui/base/kelb_view_controller.h"

#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "platform/core/journal.h"
#include "platform/core/notifications.h"
#include "platform/device/device.h"
#include "platform/kits/web_analytics_kit.h"
#include "promotions/events/pop_action_view_handler.h"
#include "toolkit/controls/ring_spinner.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/overlays/touch_shield.h"
#include "toolkit/screens/navigation_bar.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/text/rich_text.h"
#include "toolkit/touch/recognizer.h"
#include "toolkit/touch/stray_taps.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/base/load_failed_view.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"

namespace {

// The failure page has no field of its own: isWaiting() and removeNoNetwork() find it by this tag.
constexpr int noNetworkTag = -74;
constexpr double loadingBoxSide = 80;

// These do nothing once the screen has gone.
template <class... Args>
Callback<void(Args...)> guarded(KelbViewController& screen, const Callback<void(Args...)>& end) {
    // The test is made when the reply arrives, not when the request goes out.
    return {&screen, [&screen, end](Args... args) {
                if (!screen.isGone()) end(args...);
            }};
}

// A change of her order or addresses goes on when she leaves the screen. What becomes of it she hears all the same.
ChangeEnds guarded(KelbViewController& screen, const ChangeEnds& ends) {
    // The strong reference taken from this one keeps the screen alive while its handler runs. A
    // destroyed screen and one that has merely left are treated alike.
    const auto orElse = [there = Weak<KelbViewController>(&screen)](const auto& end, const auto& whenGone) {
        return [=](const auto&... args) {
            const Ref<KelbViewController> here = there.ref();
            here && !here->isGone() ? end(args...) : whenGone(args...);
        };
    };
    // Takes whatever arguments the handler it replaces would get, and drops them.
    const auto showAnew = [](const auto&...) { Notifications::post(Notify::cartProdsDirty, Json()); };
    const auto tellAndShow = [showAnew] {
        tellAnswerLost();
        showAnew();
    };
    // Once the screen has gone, success only marks the cart as out of date, a refusal is told, and
    // an unknown outcome does both: it is told and the cart is marked. `always` is for the screen
    // itself and is dropped.
    return {.done = orElse(ends.done, showAnew),
            .refused = orElse(ends.refused, &tellRefusal),
            .unknown = orElse(ends.unknown, tellAndShow),
            .always = guarded(screen, ends.always),
            .onceFor = ends.onceFor};
}

KQCloud::Upload guarded(KelbViewController& screen, KQCloud::Upload upload) {
    // An empty callback stays empty. Wrapped, it would look as if somebody wanted to hear of the
    // progress.
    if (upload.onProgress) upload.onProgress = guarded(screen, upload.onProgress);
    return upload;
}

}  // namespace

// initListStyle reads ctx, so ctx has to stay declared before it in the class. The observer is
// registered before there is a bar, which is why its handler checks for one.
KelbViewController::KelbViewController()
    : ctx(IContext::sharedInstance()), bw(Device::current().hairline()), initListStyle(ctx->envs->prodListStyle) {
    setHidesSystemBar(true);
    Notifications::observe(Notify::rightWishShowed, this, &KelbViewController::onNotifyRightWishShowed);
}

void KelbViewController::init() {
    ViewController::init();
    // Kept here rather than in the constructor, where the derived class does not exist yet.
    ownClassName_ = className();
}

KelbViewController::~KelbViewController() {
    IContext::debugLog(format("VC--->/////%@ dealloc", ownClassName_));
}

void KelbViewController::viewDidLoad() {
    view()->setBackground(Qt::white);
    // The bar is added before the container and so lies beneath it at first; viewWillAppear()
    // raises it.
    drawTopNaviBar();
    containerView_ = view()->addSubview(
        make<View>(QRectF(0, KelbNaviBar::barHeight, ctx->envs->screenWidth, ctx->envs->screenHeightNoNavBar)));
}

void KelbViewController::viewWillAppear(bool) {
    isGone_ = false;
    // Set but not cleared here. That a customer was here has to outlast her session, or
    // awaitsLogin() could not tell her from a guest.
    if (ctx->user->isLogined) wasSeenByCustomer_ = true;
    ctx->vcName = className();
    CrashHandler::logFormat("[VC Appear] %@", className());
    if (!topNavBar_) return;
    const Ref<NavigationController> navigation = navigationController();
    // Where the stack's own bar has no height, this one turns transparent but stays in place.
    if (navigation && navigation->navigationBar()->height() == 0) topNavBar_->setAlpha(0);
    // Before the shields, since what is raised last lies on top.
    view()->bringToFront(topNavBar_);
    // An overlay that was shown while another screen covered this one locks the bar as well.
    for (const Ref<View>& child : view()->subviews())
        if (child.as<TouchShield>()) view()->bringToFront(child);
}

void KelbViewController::viewDidAppear(bool) {
    WebAnalyticsKit::setField("&cd", className());
    WebAnalyticsKit::screen();
    PopActionViewHandler::invoke();
}

// What opens over it comes between her and what she is asked about.
void KelbViewController::viewWillDisappear(bool) {
    withdrawQuestion();
}

void KelbViewController::didMoveToParent(const Ref<ViewController>& parent) {
    // Replies that come between being added and appearing are wanted already. A null parent
    // changes nothing here; leaving is the business of didLeave().
    if (parent) isGone_ = false;
}

void KelbViewController::didLeave() {
    // Before the cancel, so that a completion which runs during it already finds the screen gone.
    isGone_ = true;
    withdrawQuestion();
    IContext::debugLog(format("%@ Before remove so cancel all call", className()));
    clearAllFutures();
}

bool KelbViewController::isBackFrom(QStringView screen) {
    Shared<QString>& lastPopped = ctx->session->lastPopViewControllerClass;
    // A name that does not match is left for another question. After a login, asking for some
    // other screen gives no and keeps the name; isBackFromLogin() then gives yes and clears it,
    // and a second call gives no.
    if (lastPopped.get() != screen) return false;
    lastPopped = QString();
    return true;
}

bool KelbViewController::isBackFromLogin() {
    // The login is tested first, so that coming back without one does not use up the name.
    return ctx->user->isLogined && isBackFrom(u"LoginViewController");
}

bool KelbViewController::awaitsLogin() const {
    return wasSeenByCustomer_ && !ctx->user->isLogined;
}

void KelbViewController::forgetFormerCustomer() {
    // Takes the present state, not simply false: for a guest awaitsLogin() becomes false, while a
    // customer who is logged in counts as having seen the screen.
    wasSeenByCustomer_ = ctx->user->isLogined;
}

void KelbViewController::removeAllSubviewsExceptNavi() {
    for (const Ref<View>& child : view()->subviews())
        if (child != topNavBar_ && child != containerView_) child->removeFromSuperview();
}

Json KelbViewController::httpGet(const QString& path) {
    // The caller waits for the return value, so there is no completion to guard and no future to
    // cancel on leaving.
    return KQCloud::get(path);
}

Json KelbViewController::httpGet(const QString& path, const Json& params) {
    return KQCloud::get(path, params);
}

Ref<CloudFuture> KelbViewController::httpGet(const QString& path, const Finish& finish) {
    return httpGet(path, Json::dict(), finish);
}

Ref<CloudFuture> KelbViewController::httpGet(const QString& path, const Json& params, const Finish& finish) {
    return track(KQCloud::load(path, params, whileHere(finish)));
}

Ref<CloudFuture> KelbViewController::httpGet(const QString& path, const Json& params, bool sync, const Finish& finish) {
    return track(KQCloud::get(path, params, sync, whileHere(finish)));
}

Ref<CloudFuture> KelbViewController::httpGetProdJson(const QString& productId, const Finish& finish) {
    return track(KQCloud::getProdJson(productId, whileHere(finish)));
}

Ref<CloudFuture> KelbViewController::httpPost(const QString& path, const Json& params, const Finish& finish,
                                              const KQCloud::Upload& upload) {
    return track(KQCloud::post(path, params, whileHere(finish), guarded(*this, upload)));
}

Ref<CloudFuture> KelbViewController::httpPost(const QString& path, const Json& params, bool sync,
                                              const Finish& finish) {
    return track(KQCloud::post(path, params, sync, whileHere(finish)));
}

Ref<CloudFuture> KelbViewController::change(const QString& path, const Json& params, const ChangeEnds& ends,
                                            const KQCloud::Upload& upload) {
    // Not through whileHere(), which would swallow the outcome after she has left; the guard for
    // ChangeEnds still reports it.
    return track(KQCloud::change(path, params, guarded(*this, ends), guarded(*this, upload)));
}

Ref<CloudFuture> KelbViewController::changeByGet(const QString& path, const Json& params, const ChangeEnds& ends) {
    return track(KQCloud::changeByGet(path, params, guarded(*this, ends)));
}

void KelbViewController::loadPage(const QString& path, const Json& params, const Finish& draw) {
    loadPage([=, this](const Finish& finish) { httpGet(path, params, finish); }, draw);
}

void KelbViewController::loadPage(const Callback<void(const Finish&)>& ask, const Finish& draw) {
    // Kept before the request goes out, with all it needs to be repeated. A newer call replaces
    // it, so the button repeats the latest one.
    loadPageAgain_ = {this, [=, this] { loadPage(ask, draw); }};
    removeNoNetwork();
    // When something has been drawn before, the reload runs without a box and leaves it in view.
    if (!hasPage_) showPageLoading();
    // The number is taken as the request is made. With two loads under way, the reply to load 1
    // finds pageLoads_ at 2 and returns, also leaving the box alone, which now belongs to load 2.
    ask(whileHere([this, draw, number = ++pageLoads_](const Json& reply) {
        if (number != pageLoads_) return;
        removePageLoading();
        if (!reply.isOK()) return hasPage_ ? void(AlertUtils::error(reply.errorMsg())) : drawNoNetwork(reply);
        // Before the drawing, so that a loadPage() called from within `draw` already counts as a
        // reload.
        hasPage_ = true;
        draw(reply);
    }));
}

// A cancel comes too late for a cached answer and for one that is already queued.
KelbViewController::Finish KelbViewController::whileHere(const Finish& finish) {
    return guarded(*this, finish);
}

Ref<CloudFuture> KelbViewController::track(const Ref<CloudFuture>& future) {
    addFuture(future);
    return future;
}

void KelbViewController::addFuture(const Ref<Counted>& future) {
    if (!future) return;
    netFutures_.change([&](QList<Weak<Counted>>& futures) {
        // Drops ended requests and an earlier entry for the same one, so the list does not grow
        // with a long-lived screen and holds no future twice.
        futures.removeIf([&](const Weak<Counted>& other) { return !other || other == future.get(); });
        futures.append(future);
    });
}

void KelbViewController::clearAllFutures() {
    QList<Ref<Counted>> futures;
    // Strong references keep the futures alive through the cancel. One that has already been
    // destroyed goes in as null.
    for (const Weak<Counted>& future : netFutures_.get()) futures.append(future.ref());
    KQCloud::cancelFutures(futures);
}

void KelbViewController::showPageLoading(double offset) {
    showPageLoading(offset, QColor(0xa3, 0xb0, 0xb6));
}

void KelbViewController::showPageLoading(double offset, QColor color) {
    const bool isOldPad = Device::current().isPad() && !Device::current().isSystemAtLeast("8.0");
    const QSizeF page = isOldPad ? QSizeF(ctx->envs->screenWidth, ctx->envs->screenHeight) : view()->size();
    // There is one box at most, so a single removal is enough however often it was shown.
    if (loadingContainer) loadingContainer->removeFromSuperview();
    // Cut to whole points: on a page of 375 by 667 the box lies at 147, 293 instead of 147.5,
    // 293.5.
    loadingContainer = view()->addSubview(
        make<View>(QRectF(std::trunc((page.width() - loadingBoxSide) / 2),
                          std::trunc((page.height() - loadingBoxSide) / 2), loadingBoxSide, loadingBoxSide)));
    loadingContainer->setIdentifier("PageLoading");
    loadingContainer->setZPosition(9999999);

    const auto ring = loadingContainer->addSubview(make<RingSpinner>());
    ring->setStroke(1.5);
    ring->setColor(color);
    ring->setRadius(24);
    ring->sizeToFit();
    // The offset moves the ring, not the box: with 20 its centre is at 40, 60 within the box.
    ring->setCenter({loadingBoxSide / 2, offset + loadingBoxSide / 2});
    ring->start();
}

void KelbViewController::removePageLoading() {
    // The field is emptied first, so a second call ends at the next line.
    const Ref<View> box = std::exchange(loadingContainer, nullptr);
    if (!box) return;
    box->removeFromSuperview();
    // The end of waiting is reported for the first box, and again for the first one after a
    // failure page, which resets isFilled_. Boxes over a page that is already filled come and go
    // without it.
    if (!std::exchange(isFilled_, true)) StrayTaps::waitEnds(*this);
}

bool KelbViewController::isWaiting() {
    // A box over a filled page does not count as waiting.
    return !isFilled_ && (loadingContainer || view()->childWithTag(noNetworkTag));
}

void KelbViewController::removeFailure(const Ref<View>& page) {
    // Without a failure page there was no wait to end, as on the first loadPage().
    if (!page) return;
    page->removeFromSuperview();
    StrayTaps::waitEnds(*this);
}

void KelbViewController::drawNoNetwork(const Json& failure) {
    // onNetworkReload() is virtual, so the button runs the replacement where a screen has one.
    const Callback<> reload(this, &KelbViewController::onNetworkReload);
    const auto page = view()->addSubview(make<LoadFailedView>(view()->bounds(), reload, failure));
    page->setTag(noNetworkTag);
    isFilled_ = false;

    // The bar is drawn above the page in any case; this way its back button is reached too.
    if (topNavBar_) view()->bringToFront(topNavBar_);
}

void KelbViewController::removeNoNetwork() {
    removeFailure(view()->childWithTag(noNetworkTag));
}

void KelbViewController::onNetworkReload() {
    // Filled by loadPage() alone. A screen that draws the failure page without having called it
    // needs its own version of this method.
    loadPageAgain_();
}

Ref<ProgressOverlay> KelbViewController::showHUD() {
    return showHUD(view());
}

Ref<ProgressOverlay> KelbViewController::showHUDContainer() {
    return showHUD(containerView_);
}

Ref<ProgressOverlay> KelbViewController::showHUDFullScreen() {
    const Ref<NavigationController> navigation = navigationController();
    // Without a stack the host is null and is passed on as such.
    return showHUD(navigation ? navigation->view() : nullptr);
}

Ref<ProgressOverlay> KelbViewController::showHUD(const Ref<View>& host) {
    return KQUIHandler::showHUD(host);
}

Ref<ProgressOverlay> KelbViewController::showSending(const Ref<View>& host) {
    const Ref<ProgressOverlay> hud = showHUD(host ? host : view());
    // Held weakly, for leaveQuestion(): while this overlay is shown it asks about leaving rather
    // than discarding.
    sending_ = hud;
    return hud;
}

RichText KelbViewController::emptyTitle(ListView&) {
    return emptyTitleWith(KQLanguage::get("NO.DATA"));
}

RichText KelbViewController::emptyTitleWith(const QString& text) {
    return RichText(text, {.font = Font::bold(14), .color = ShopLook::quiet});
}

Image KelbViewController::emptyImage(ListView&) {
    return Image::named("ico_questions_noData");
}

void KelbViewController::activeCateSelectorByListMode() {
    // The base class has no header, so by default nothing happens.
    if (const Weak<CateSelectorHeader> header = getCateHeaderView()) header->activeCateSelector();
}

void KelbViewController::backToTop() {
    log("implement me when use listStickBar with goTop");
}

void KelbViewController::lockContainer() {
    log("need to be implement in sub");
}

void KelbViewController::unlockContainer() {
    log("need to be implement in sub");
}
