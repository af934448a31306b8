/*
 * Announces the pane's coming and going through rightWishShowed: "1" when it is about to appear,
 * after the base class has run, and "0" once it is gone.
 */
#include "home/right_wish_new_view_controller.h"

#include "app/core/notify.h"
#include "platform/core/notifications.h"
#include "platform/core/pending.h"

void RightWishNewViewController::viewWillAppear(bool animated) {
    PendingScreen::viewWillAppear(animated);
    PENDING("RightWishNewViewController::viewWillAppear");
    Notifications::post(Notify::rightWishShowed, Json("1"));
}

void RightWishNewViewController::viewDidDisappear(bool) {
    Notifications::post(Notify::rightWishShowed, Json("0"));
}
