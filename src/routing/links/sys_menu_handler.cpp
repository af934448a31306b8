/*
 * Fills the icon's quick-action menu and opens the entry that was tapped. The two halves meet in
 * the type strings: a type that setShortcutMenus registers needs a key in the route table of open,
 * or the tap does nothing. Which entries are offered depends on whether the customer is logged in
 * when the list is built, so a login or logout shows only after setShortcutMenus has run again.
 */
#include "routing/links/sys_menu_handler.h"

#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/startup_params.h"
#include "app/core/startup_serial_tasks.h"
#include "platform/device/application.h"
#include "platform/device/device.h"
#include "routing/links/app_routes.h"
#include "routing/links/link_action.h"
#include "routing/route_handler.h"
#include "user/kq_user.h"

namespace {

// The numbers by which the system knows the icons of quick actions.
enum Icon { SearchIcon = 5, LoveIcon = 12, DateIcon = 18, TimeIcon = 19, BookmarkIcon = 25 };

}  // namespace

void SysMenuHandler::setShortcutMenus() {
    if (!Device::current().isSystemAtLeast("9.1")) return;
    QList<QuickAction> actions{{"search", "Search", SearchIcon}};
    if (IContext::getCtx()->user->isLogined) {
        actions.append({"wishlist", KQLanguage::get("MY.WISHLIST"), LoveIcon});
        actions.append({"order", KQLanguage::get("MENU.ORDER"), BookmarkIcon});
    } else {
        actions.append({"history", KQLanguage::get("MENU.HISTORY"), TimeIcon});
    }
    actions.append({"whatshot", KQLanguage::get("MENU.HOT"), DateIcon});
    Application::setQuickActions(actions);
}

void SysMenuHandler::open(const QuickAction& action) {
    static const QHash<QString, QString> routes = {{"wishlist", "wishlist"},
                                                   {"search", "fireSearch"},
                                                   {"order", "myorder"},
                                                   {"history", "history"},
                                                   {"whatshot", "whatshot"}};
    if (!routes.contains(action.type)) return;
    const Link link(Link::ofRoute(routes[action.type]));
    const IContext* ctx = IContext::getCtx();
    // Raised before the check for a finished start, so the flag is already set when the link is
    // queued among the start tasks.
    if (AppRoutes::needsCustomer(link)) ctx->startupParams->isStartMustLogined = true;
    if (!ctx->state->isFullyStarted || !ctx->state->isAppStarted())
        return StartupSerialTasks::instance()->addStartedTaskDeepLink(link);

    LinkSteps::uncoverStack();
    // The wishlist goes through the login instead of its route; its link above still serves the
    // login flag and the queue.
    action.type == u"wishlist" ? RouteHandler::loginThenGo("MyWishlistViewController") : AppRoutes::open(link);
}
