#include "ui/base/kq_navigation_controller.h"

#include "payment/payment_form.h"
#include "platform/core/journal.h"
#include "ui/base/closing.h"
#include "ui/base/kelb_view_controller.h"

void KQNavigationController::push(const Ref<ViewController>& screen, bool animated) {
    // A pop that still runs ends first: its did-show step must not open the way behind this push.
    if (!shouldIgnorePushingViewControllers_) finishChange();
    if (std::exchange(shouldIgnorePushingViewControllers_, true)) return log("View Not Push Cause some push it runing");
    NavigationController::push(screen, animated);
}

Ref<KelbViewController> KQNavigationController::formAbove(const Ref<ViewController>& screen) const {
    const QList<Ref<ViewController>> all = screens();
    for (qsizetype place = all.size() - 1; all.contains(screen) && all[place] != screen; --place)
        if (const auto form = all[place].as<KelbViewController>(); form && !form->leaveQuestion().text.isEmpty())
            return form;
    return nullptr;
}

void KQNavigationController::leaveFormsAbove(const Ref<ViewController>& screen, const Callback<>& goOn) {
    const Ref<KelbViewController> form = formAbove(screen);
    if (!form) return goOn();
    form->askToLeave({this, [=, this, goal = Weak<ViewController>(screen)] { leaveFormsAbove(goal.ref(), goOn); }});
}

void KQNavigationController::popTo(const Ref<ViewController>& screen, bool animated) {
    // It pays the order on the screen below it.
    if (PaymentForm::isOpen()) return;
    if (!formAbove(screen)) return NavigationController::popTo(screen, animated);
    // While she is asked, such a form may open.
    leaveFormsAbove(screen, {this, [=, this, goal = Weak<ViewController>(screen)] { popTo(goal.ref(), animated); }});
}

void KQNavigationController::goHomeFrom(ViewController& screen) {
    formAbove(screens().first()) ? closeScreen(screen) : popToRoot();
}

void KQNavigationController::didShow(const Ref<ViewController>&) {
    shouldIgnorePushingViewControllers_ = false;
}
