/*
 * Posts leftMenuShowed with "1" when the left menu appears and "0" once it has gone, by which the
 * home screen marks its menu button.
 */
#include "home/left_menu_view_controller.h"

#include "app/core/notify.h"
#include "platform/core/notifications.h"
#include "platform/core/pending.h"

void LeftMenuViewController::viewWillAppear(bool animated) {
    PendingScreen::viewWillAppear(animated);
    PENDING("LeftMenuViewController::viewWillAppear");
    Notifications::post(Notify::leftMenuShowed, Json("1"));
}

void LeftMenuViewController::viewDidDisappear(bool) {
    Notifications::post(Notify::leftMenuShowed, Json("0"));
}
