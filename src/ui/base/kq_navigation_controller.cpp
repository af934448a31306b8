#include "ui/base/kq_navigation_controller.h"

#include "platform/core/journal.h"

void KQNavigationController::push(const Ref<ViewController>& screen, bool animated) {
    // A pop that still runs ends first: its did-show step must not open the way behind this push.
    if (!shouldIgnorePushingViewControllers_) finishChange();
    if (std::exchange(shouldIgnorePushingViewControllers_, true)) return log("View Not Push Cause some push it runing");
    NavigationController::push(screen, animated);
}

void KQNavigationController::didShow(const Ref<ViewController>&) {
    shouldIgnorePushingViewControllers_ = false;
}
