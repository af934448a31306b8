#include "ui/drawer/app_drawer.h"

#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "home/menu/left_menu_view_controller.h"
#include "home/wishes/right_wish_new_view_controller.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/window/window.h"
#include "ui/drawer/drawer_controller.h"
#include "ui/drawer/rtl_helper.h"
#include "user/kq_user.h"

Ref<DrawerController> makeAppDrawer() {
    const IContext* ctx = IContext::getCtx();
    const bool isRTL = RTLHelper::isRTL();
    const Ref<ViewController> wishes = make<RightWishNewViewController>();
    const Ref<ViewController> menu = make<LeftMenuViewController>();
    const auto drawer = make<DrawerController>(ctx->rootNavController, isRTL ? wishes : menu, isRTL ? menu : wishes);
    drawer->setMaximumLeftDrawerWidth(ctx->envs->leftMenuWidth);
    drawer->setMaximumRightDrawerWidth(ctx->envs->rightWishWidth);
    drawer->setOpenDrawerGestureModeMask(DrawerController::OpenByPanOnCenter);
    drawer->setCloseDrawerGestureModeMask(DrawerController::CloseByAnyGesture);
    drawer->drawerVisualState = DrawerController::parallaxVisualState(2);
    drawer->setRestorationIdentifier("Rest_MainVC");
    ctx->rootNavController->setFullScreenBack(!isRTL);
    return drawer;
}

void RTLHelper::setController() {
    const IContext* ctx = IContext::getCtx();
    const Ref<Window> window = ctx->rootWindow;
    if (!window) return;
    window->removeAllSubviews();
    const Ref<DrawerController> drawer = makeAppDrawer();
    // Made at the start, it would go on in the direction of that time.
    ctx->rootNavController->view()->setDirection(View::defaultDirection());

    // Before the screens appear again: the home screen unlocks the menu's side when it does.
    ctx->user->isLastLanguageAR = isRTL();
    ctx->state->isDisableLeftMenu = !isRTL();
    ctx->state->isDisableRightMenu = isRTL();

    window->setBackground(Qt::white);
    window->setRoot(drawer);
    // Shown once more, it would lie over a sheet that is open.
    if (!window->isShown()) window->makeKeyAndVisible();
}
