#include "ui/base/kq_navigation_controller.h"

#include "platform/core/journal.h"
#include "ui/base/kelb_view_controller.h"

void KQNavigationController::push(const Ref<ViewController>& screen, bool animated) {
    // A pop that still runs ends first: its did-show step must not open the way behind this push.
    if (!shouldIgnorePushingViewControllers_) finishChange();
    if (std::exchange(shouldIgnorePushingViewControllers_, true)) return log("View Not Push Cause some push it runing");
    NavigationController::push(screen, animated);
}

void KQNavigationController::popTo(const Ref<ViewController>& screen, bool animated) {
    // A card's form, for one, pays the order on the screen below it.
    if (presented()) return;
    const QList<Ref<ViewController>> all = screens();
    const qsizetype target = all.indexOf(screen);
    for (qsizetype place = all.size() - 1; target >= 0 && place > target; --place) {
        const auto form = all[place].as<KelbViewController>();
        if (!form || form->leaveQuestion().text.isEmpty()) continue;
        NavigationController::popTo(form, animated);
        return form->askToLeave({this, [this, goal = Weak<ViewController>(screen)] { popTo(goal.ref()); }});
    }
    NavigationController::popTo(screen, animated);
}

void KQNavigationController::didShow(const Ref<ViewController>&) {
    shouldIgnorePushingViewControllers_ = false;
}
