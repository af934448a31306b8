#include "ui/base/kq_navigation_controller.h"

#include "platform/core/journal.h"

void KQNavigationController::push(const Ref<ViewController>& screen, bool animated) {
    if (shouldIgnorePushingViewControllers_) return log("View Not Push Cause some push it runing");
    // A pop that is still running ends first; its did-show step must not open the way behind this push.
    finishChange();
    if (std::exchange(shouldIgnorePushingViewControllers_, true)) return push(screen, animated);
    NavigationController::push(screen, animated);
}

void KQNavigationController::didShow(const Ref<ViewController>&) {
    shouldIgnorePushingViewControllers_ = false;
}
