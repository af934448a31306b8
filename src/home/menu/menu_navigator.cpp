/*
 * Listens for two notifications and turns them into screens. centerNavTo carries a wish group or a
 * menu key: a group goes to the wish list, a key is looked up in a table of plain screens and in a
 * chain of special cases. navDeepLink carries a menu entry whose link goes to the route handler.
 * Both first shrink the floating views and end by closing the open drawer, even when nothing was
 * opened.
 */
#include "home/menu/menu_navigator.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "home/menu/menu_key.h"
#include "home/wishes/wish_group.h"
#include "home/wishes/wish_list_view_controller.h"
#include "platform/core/notifications.h"
#include "platform/device/other_apps.h"
#include "platform/store/settings.h"
#include "platform/text/format.h"
#include "routing/route_handler.h"
#include "routing/web/full_screen_web_view_controller.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/drawer/drawer_controller.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"

namespace {

// An entry of the menu that does nothing but open a screen.
struct MenuScreen {
    const char* key;
    const char* event;
    const char* className;
    // Set for screens that show a customer's own data: the route handler then asks for the login
    // first.
    bool needsLogin = false;
};

// A screen that needs no more than its class name is added here; the name must be one that
// makeScreen() knows.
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
    const QString page = AppEnvs::hostServerFor(0) + "/index.php?com=index&t=whatshot";
    // The random r makes the address differ on each call, which keeps a cache from answering with
    // an older page.
    return make<WebViewController>(format("%@&r=%@", page, TextUtil::generateRandomStr()), KQLanguage::get("WHAT.HOT"));
}

}  // namespace

MenuNavigator::MenuNavigator(KelbViewController& home) : ctx(IContext::getCtx()), home_(&home) {
    Notifications::observe(Notify::centerNavTo, this, &MenuNavigator::onNotifyCenterNavTo);
    Notifications::observe(Notify::navDeepLink, this, &MenuNavigator::onNotifyNavDeepLink);
}

void MenuNavigator::onNotifyCenterNavTo(const MenuKeyOrWishGroup& target) {
    RouteHandler::shrinkFloatingViews();
    // The group is asked for first; the key counts when there is none.
    if (const Ref<WishGroup> group = target.object<WishGroup>())
        openWishGroup(group);
    else
        openMenuEntry(target.key());
    focusCenterArea();
}

void MenuNavigator::openMenuEntry(const QString& key) {
    for (const MenuScreen& entry : menuScreens) {
        if (key != entry.key) continue;
        KQAnalytics::logEvent("Menu", entry.event);
        // With needsLogin just the class name is passed on, so no screen is made before the login.
        entry.needsLogin ? RouteHandler::loginThenGo(entry.className) : push(makeScreen(entry.className));
    }

    if (key == MenuKey::login) {
        // The same key serves both ways: it logs out a customer who is logged in and offers the
        // login to a guest.
        ctx->user->isLogined ? Notifications::post(Notify::forceLogout) : push(make<LoginViewController>());
    } else if (key == MenuKey::barcode) {
        Notifications::post(Notify::scanBarCode);
    } else if (key == MenuKey::home) {
        KQAnalytics::logEvent("Menu", "Home");
        // Home is gone back to, not pushed as a new screen.
        home_->doBackPrev();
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

void MenuNavigator::openWishGroup(const Ref<WishGroup>& group) {
    // A wish list that is already on top changes its group, so that a second one is not stacked on
    // it.
    if (const auto shown = ctx->rootNavController->top().as<WishListViewController>()) return shown->navGroup(group);
    push(make<WishListViewController>(group));
}

void MenuNavigator::onNotifyNavDeepLink(const Json& entry) {
    // Before the link: it may open the chat.
    RouteHandler::shrinkFloatingViews();
    // An entry that fails this check opens nothing, yet the drawer still closes.
    if (TextUtil::isDictionaryNoNULL(entry))
        RouteHandler::canHandelURLByString(Link::ofShop(entry.safeString("deeplink")));
    focusCenterArea();
}

void MenuNavigator::push(const Ref<ViewController>& screen) {
    ctx->rootNavController->push(screen);
}

// Toggling the side that is open closes it. With no drawer, or none open, nothing happens, so it
// can be called at any time.
void MenuNavigator::focusCenterArea() {
    const Ref<DrawerController> drawer = home_->drawerController();
    if (drawer && drawer->openSide() != DrawerSide::None) drawer->toggleDrawerSide(drawer->openSide(), true);
}
