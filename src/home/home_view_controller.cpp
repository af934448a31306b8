#include "home/home_view_controller.h"

#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "platform/core/notifications.h"
#include "platform/core/pending.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/drawer/rtl_helper.h"
#include "ui/view/button.h"
#include "ui/view/screen_registry.h"

SCREEN(HomeViewController);

void HomeViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    PENDING("HomeViewController::viewDidLoad");
    addLogoAndWish();
    addLeftMenu();
    Notifications::observe(Notify::leftMenuShowed, this, &HomeViewController::onNotifyLeftMenuShowed);
}

void HomeViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    lockMenuSide(false);
    ctx->state->setAppStarted();
    ctx->state->isFullyStarted = true;
}

void HomeViewController::viewDidDisappear(bool animated) {
    KelbViewController::viewDidDisappear(animated);
    lockMenuSide(true);
}

void HomeViewController::onNotifyLeftMenuShowed(const Payload& shown) {
    topNavBar()->leftMenuBtn()->setSelected(shown.json().toText() == "1");
}

void HomeViewController::lockMenuSide(bool locked) {
    (RTLHelper::isRTL() ? ctx->state->isDisableRightMenu : ctx->state->isDisableLeftMenu) = locked;
}
