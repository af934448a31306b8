/*
 * Pushes a placeholder onto the root stack and then closes a drawer that is open, so that the
 * screen comes into view; without a root stack it does nothing.
 */
#include "routing/open_pending_screen.h"

#include "app/core/i_context.h"
#include "toolkit/view/navigation_controller.h"
#include "toolkit/view/pending_screen.h"
#include "ui/drawer/drawer_controller.h"

void openPendingScreen(const QString& name) {
    const Ref<NavigationController> stack = IContext::getCtx()->rootNavController;
    if (!stack) return;
    stack->push(make<PendingScreen>(name));
    const Ref<DrawerController> drawer = stack->drawerController();
    if (drawer && drawer->openSide() != DrawerSide::None) drawer->closeDrawerAnimated(true);
}
