/*
 * Takes the home screen where the menu, a wish group or a deep link points, and carries out login
 * and logout. A menu key is looked up in menuScreens, then in a chain of special cases, and the
 * resulting screen goes onto the shared root navigation controller; afterwards the drawer is
 * closed. Logout does its work in the reply to the shop's request, and other parts learn of it
 * through a notification. The handlers for login and logout then bring the cart number, the
 * products and the float event up to date.
 */
#include <QUrl>

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/cookie_utils.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "home/home_view_controller.h"
#include "home/menu/menu_key.h"
#include "home/wishes/wish_group.h"
#include "home/wishes/wish_handler.h"
#include "home/wishes/wish_list_view_controller.h"
#include "platform/core/format.h"
#include "platform/core/notifications.h"
#include "platform/device/other_apps.h"
#include "platform/kits/facebook_kit.h"
#include "platform/store/settings.h"
#include "routing/one_signal_handler.h"
#include "routing/route_handler.h"
#include "routing/web/full_screen_web_view_controller.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/controls/progress_overlay.h"
#include "toolkit/view/navigation_controller.h"
#include "toolkit/view/screen_registry.h"
#include "ui/base/alert_utils.h"
#include "ui/drawer/drawer_controller.h"
#include "user/coupon_handler.h"
#include "user/kq_user.h"
#include "user/user_keys.h"

namespace {

constexpr auto logoutPath = "/index.php?com=login&t=logout";

// An entry of the menu that does nothing but open a screen.
struct MenuScreen {
    const char* key;
    const char* event;
    const char* className;
    // Such an entry goes through RouteHandler::loginThenGo instead of being pushed directly.
    bool needsLogin = false;
};

constexpr MenuScreen menuScreens[] = {
    {MenuKey::categories, "Category", "CategoryViewController"},
    {MenuKey::settings, "Settings", "SettingViewController"},
    {MenuKey::contact, "Contact_Us", "ContactUsViewController"},
    {MenuKey::account, "My_Account", "MyAccountViewController", true},
    {MenuKey::promotions, "Promotion_Wall", "PromoWallViewController"},
    {MenuKey::orders, "My_Orders", "MyOrdersViewController", true},
    {MenuKey::community, "Communtity", "CommunityViewController"},
    {MenuKey::wishList, "My_Wishlist", "MyWishlistViewController"},
    {MenuKey::history, "History", "HistoryViewController"},
    {MenuKey::hotCoupons, "Hot_Coupons", "HotCouponsViewController"},
    {MenuKey::newsletter, "EDM", "EDMViewController"},
};

Ref<ViewController> makeWhatsHotPage() {
    // The random r makes each address different, so that a cached copy of the page is not shown.
    const QString page = AppEnvs::hostServerFor(0) + "/index.php?com=index&t=whatshot";
    return make<WebViewController>(format("%@&r=%@", page, TextUtil::generateRandomStr()), KQLanguage::get("WHAT.HOT"));
}

// When the shop has not ended the session, its cookie would log the customer in again at the next start.
void dropSessionCookies(const AppEnvs& envs) {
    QUrl address(envs.hostServer.get() + logoutPath);
    // This address meets the secure cookies too.
    address.setScheme("https");
    CookieUtils::clearAllSiteCookies(address.toString());
    // This has to follow the clearing, which would otherwise take away the cookies it sets.
    envs.initAppCookies();
}

}  // namespace

void HomeViewController::onNotifyCenterNavTo(const MenuKeyOrWishGroup& target) {
    // The target carries either a wish group or a key, and the group is tried first. The drawer
    // closes in both cases, even if the key matches nothing.
    if (const Ref<WishGroup> group = target.object<WishGroup>())
        openWishGroup(group);
    else
        openMenuEntry(target.key());
    focusCenterArea();
}

void HomeViewController::openMenuEntry(const QString& key) {
    for (const MenuScreen& entry : menuScreens) {
        // Nothing returns after a match, so a key from the table also runs through the chain
        // below. Keep that in mind when adding a key to both.
        if (key != entry.key) continue;
        KQAnalytics::logEvent("Menu", entry.event);
        entry.needsLogin ? RouteHandler::loginThenGo(entry.className) : push(makeScreen(entry.className));
    }

    if (key == MenuKey::login) {
        // One entry serves both ways: it logs out a customer who is logged in, and opens the login
        // screen for anyone else.
        ctx->user->isLogined ? doLogout() : push(makeScreen("LoginViewController"));
    } else if (key == MenuKey::barcode) {
        Notifications::post(Notify::scanBarCode);
    } else if (key == MenuKey::home) {
        KQAnalytics::logEvent("Menu", "Home");
        doBackPrev();
    } else if (key == MenuKey::cart) {
        RouteHandler::goShopcart();
    } else if (key == MenuKey::newsletter && IContext::debugLevel() > 10) {
        push(makeWhatsHotPage());
    } else if (key == MenuKey::blog) {
        KQAnalytics::logEvent("Blog");
        push(make<FullScreenWebViewController>(Settings::text("menu.blogPage")));
    } else if (key == MenuKey::tabletEdition) {
        OtherApps::open(Settings::text("menu.padAppInStore"));
    }
}

void HomeViewController::openWishGroup(const Ref<WishGroup>& group) {
    // A wish list that is already on top changes its group, so that tapping several groups does
    // not pile up screens.
    if (const auto shown = ctx->rootNavController->top().as<WishListViewController>()) return shown->navGroup(group);
    push(make<WishListViewController>(group));
}

void HomeViewController::onNotifyNavDeepLink(const Json& entry) {
    // The call is made for its effect, as it opens what it can handle; the answer is not needed.
    // An empty entry just closes the drawer.
    if (TextUtil::isDictionaryNoNULL(entry)) RouteHandler::canHandelURLByString(entry.safeString("deeplink"));
    focusCenterArea();
}

void HomeViewController::push(const Ref<ViewController>& screen) {
    ctx->rootNavController->push(screen);
}

void HomeViewController::doBackPrev() {
    ctx->rootNavController->popToRoot();
}

void HomeViewController::focusCenterArea() {
    const Ref<DrawerController> drawer = drawerController();
    // Toggling the side that is open closes it. With no side open there is nothing to toggle.
    if (drawer && drawer->openSide() != DrawerSide::None) drawer->toggleDrawerSide(drawer->openSide(), true);
}

void HomeViewController::doLogout(const Callback<>& done) {
    // The customer is logged out on the device whatever the shop answers. A reply that is not OK
    // additionally costs the session cookies, and an error is shown only after everything else is
    // done.
    httpGet(logoutPath, [this, done, overlay = showHUDFullScreen()](const Json& reply) {
        if (!FacebookKit::currentToken().isEmpty()) FacebookKit::logOut();
        overlay->hide();
        if (!reply.isOK()) dropSessionCookies(*ctx->envs);
        // The user is logged out before the float event is redrawn and the notification is posted,
        // so that whoever reacts to them already sees a customer without a login.
        ctx->user->logout();
        drawFloatEvent();
        Notifications::post(Notify::userLogout);
        ctx->rootNavController->popToRoot(false);
        if (reply.isError()) AlertUtils::error(reply.errorMsg());
        done();
    });
}

void HomeViewController::onNotifyUserLogined() {
    updateTopShopcartNum();
    EXUtil::setKey(UserKey::notAutoLogin, "0");
    CouponHandler::giveCouponFirstUse();
    OneSignalHandler::sendUserInfos();
    drawFloatEvent();
}

void HomeViewController::onNotifyUserLogouted() {
    updateTopShopcartNum();
    WishHandler::forgetOnLogout();
    // The recommendations start again from the first page, because the listed ones were chosen for
    // the customer who has left.
    reloadFlowDatas();
    if (collectionContainer_) collectionContainer_->scrollTo({}, false);
}

void HomeViewController::onNotifyDevPropsChange() {
    // The reload waits for the logout to finish, so that its request does not go out in the old
    // session. It also runs when the shop refused the logout, since doLogout calls back either
    // way.
    doLogout({this, [this] {
                  banners_.clear();
                  focusCenterArea();
                  addBetaIfNeeded();
                  reloadHome();
              }});
}
