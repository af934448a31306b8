#include "home/home_session.h"

#include "account/address/address_modify_view_controller.h"
#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/cookie_utils.h"
#include "app/net/shop_change.h"
#include "app/store/cache_handler.h"
#include "app/util/ex_util.h"
#include "cart/cart_requests.h"
#include "cart/local/shopcart_handler.h"
#include "cart/saved/save_later_handler.h"
#include "home/wishes/wish_group_selector.h"
#include "home/wishes/wish_handler.h"
#include "payment/last_question.h"
#include "payment/payment_form.h"
#include "payment/web/pay_page_view_controller.h"
#include "platform/core/notifications.h"
#include "platform/core/visit.h"
#include "platform/net/cookies.h"
#include "platform/store/user_defaults.h"
#include "product/product_price_watcher.h"
#include "promotions/events/float_event_handler.h"
#include "promotions/events/pop_action_view_handler.h"
#include "reviews/write/review_order_overall_fit_handler.h"
#include "routing/push/one_signal_handler.h"
#include "routing/route_handler.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/web/web_view.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/kq_navigation_controller.h"
#include "user/coupon_handler.h"
#include "user/credentials/reset_password_view_controller.h"
#include "user/kq_user.h"
#include "user/login/login_handler.h"
#include "user/login/login_view_controller.h"
#include "user/session_renewal.h"
#include "user/social/social_login.h"
#include "user/user_keys.h"

namespace {

constexpr double longestLogout = 5;
constexpr auto logoutPath = "/index.php?com=login&t=logout";
constexpr auto floatEventPath = "/index.php?com=event&t=getFloatEvent";

// All that is the customer's and would outlive her screens: it goes when she logs out, and when somebody else logs in.
// She who logs in again after the shop has ended her session finds it as it was. Only once her screens have closed,
// since the older cart keeps what she has typed then.
void dropWhatIsHers(const IContext& ctx, const QString& loginInUse = {}, bool keepsWhatGuestsType = false) {
    SocialLogin::signOut(loginInUse);
    ReviewOrderOverallFitHandler::forgetMeasures();
    // A guest may have left the rest.
    if (keepsWhatGuestsType) return;
    ctx.session->payPhone = ctx.session->payComments = QString();
    ctx.session->orderWishes.clear();
    ProductPriceWatcher::forgetAll();
    ctx.user->shippingToCountryCode = QString();
    ShopcartHandler::setTempJsonData({});
    ctx.cacheHandler->save(AddressModifyViewController::localAddressKey, {});
    RouteHandler::closeFloatingViews();
}

// The screen on which a password was reset stays, to say that it has worked.
void leaveCustomersScreens(NavigationController& stack) {
    QList<Ref<ViewController>> screens{stack.screens().first()};
    if (stack.top().as<ResetPasswordViewController>()) screens.append(stack.top());
    stack.setScreens(screens);
    // Last: otherwise the checkout below would appear once more, and load.
    PaymentForm::close();
}

// What has been opened since her session ended stays, and so does the login, which leads on by itself.
void leaveSeenScreens(NavigationController& stack) {
    QList<Ref<ViewController>> screens = stack.screens();
    screens.removeIf([](const Ref<ViewController>& each) {
        const auto screen = each.as<KelbViewController>();
        return screen && screen->wasSeenByCustomer() && !screen->isHome() && !screen.as<LoginViewController>();
    });
    stack.setScreens(screens);
}

}  // namespace

// The screen keeps this object for life, so the completions of its requests may use it.
HomeSession::HomeSession(KelbViewController& home)
    : ctx(IContext::getCtx()), home_(&home), hasCustomerBeenHere_(ctx->user->isLogined) {
    Notifications::observe(Notify::userLogined, this, &HomeSession::onNotifyUserLogined);
    Notifications::observe(Notify::userLogout, this, &HomeSession::onNotifyUserLogouted);
    Notifications::observe(Notify::userLoginedByUserClick, this, &HomeSession::onNotifyUserLoginedByHand);
    Notifications::observe(Notify::customerChange, this, &HomeSession::onNotifyCustomerChange);
    Notifications::observe(Notify::forceLogout, this, &HomeSession::onNotifyForceLogout);
}

// A guest has nobody to log out, and keeps her cart and what she has typed.
void HomeSession::onNotifyForceLogout() {
    if (ctx->user->isGuest()) return;
    const auto stack = ctx->rootNavController.as<KQNavigationController>();
    stack->leaveFormsAbove(stack->screens().first(), {this, [this] { doLogout({}); }});
}

// The shop hears first what she has done so far. When it takes too long, the app forgets her without it, and what is
// still on its way reaches nobody who uses the app afterwards.
void HomeSession::doLogout(const Callback<>& done) {
    onLeaving();
    UserDefaults::set(UserKey::isLeaving, true);
    // At once: otherwise something that the shop refuses meanwhile would log her in again.
    ctx->user->logout();
    // Some of it is on disk, and the app may be closed before it forgets the rest.
    dropWhatIsHers(*ctx);
    const Ref<ProgressOverlay> wait = home_->showHUDFullScreen();
    const auto leave = [=, this](const Json& reply) {
        if (!wait->isShown()) return;
        wait->hide();
        forget(reply.isOK());
        done();
    };
    const auto giveUp = [leave] { leave(KQCloud::errorHttpJson()); };
    const auto send = [=, this] {
        if (wait->isShown()) home_->changeByGet(logoutPath, {}, {.done = leave, .refused = leave, .unknown = giveUp});
    };
    MainQueue::after(longestLogout, this, giveUp);
    afterChanges({this, [=, this] { SessionRenewal::afterwards({this, send}); }});
}

void HomeSession::beginNextVisit(bool hasEndedSession) {
    Visit::beginNext();
    // The shop's own stay, with the visitor's cart. But while it has not ended the session, they would log her in
    // again.
    hasEndedSession ? CookieUtils::clearCookiesOfOtherSites() : Cookies::clear();
    ctx->envs->initAppCookies();
    CartRequests::forget();
    PopActionViewHandler::forget();
    FloatEventHandler::processStartupEvent({}, home_.ref());
}

void HomeSession::forget(bool hasEndedSession) {
    beginNextVisit(hasEndedSession);
    UserDefaults::remove(UserKey::isLeaving);
    // The shop may have named her once more meanwhile, or be about to.
    ctx->user->logout();
    drawFloatEvent();
    Notifications::post(Notify::userLogout);
    leaveCustomersScreens(*ctx->rootNavController);
    dropWhatIsHers(*ctx);
    WebView::beginAnew();
    // Whatever the shop has answered, if anything.
    if (!hasEndedSession) AlertUtils::ok(KQLanguage::get("LOGGED.OUT"));
}

void HomeSession::onNotifyUserLogined() {
    hasCustomerBeenHere_ = true;
    home_->updateTopShopcartNum();
    EXUtil::setKey(UserKey::notAutoLogin, "0");
    CouponHandler::giveCouponFirstUse();
    OneSignalHandler::sendUserInfos();
    drawFloatEvent();
}

void HomeSession::onNotifyUserLogouted() {
    home_->updateTopShopcartNum();
    // It was made for her account.
    ctx->user->brainTreeClientToken = QString();
    SaveLaterHandler::tapCloseLater();
    onLoggedOut();
}

// The last one is still logged in, or the shop has ended her session.
void HomeSession::onNotifyCustomerChange() {
    // A payment that finds this out says on its own page that the order has changed.
    if (!LastQuestion::isOpen()) leaveSeenScreens(*ctx->rootNavController);
    // The page on which a guest pays keeps its cookies, and is not loaded a second time.
    const bool isPaying = std::ranges::any_of(ctx->rootNavController->screens(), [](const Ref<ViewController>& each) {
        return bool(each.as<PayPageViewController>());
    });
    if (!isPaying) beginNextVisit(true);
    // What a guest has typed before the login stays, though she was here in an earlier run.
    dropWhatIsHers(*ctx, LoginHandler::getLastLoginType(), !hasCustomerBeenHere_);
    if (!ctx->user->isGuest()) {
        ctx->user->becomeGuest();
        Notifications::post(Notify::userLogout);
    }
    if (!isPaying) WebView::beginAnew();
}

// Being asked for the groups makes the shop join the device's wishes to the account's.
void HomeSession::onNotifyUserLoginedByHand() {
    KQCloud::get(WishGroupSelector::groupsPath, WishHandler::deviceParams(),
                 [](const Json& reply) { IContext::debugLog("combine data:" + reply.serialize()); });
}

void HomeSession::drawFloatEvent() {
    const auto draw = [this](const Json& reply) {
        if (reply.isOK()) FloatEventHandler::processStartupEvent(reply["float_event"], home_.ref());
    };
    home_->httpGet(floatEventPath, {Visit::now(), draw});
}
