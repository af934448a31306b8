#include "checkout/page/automatic_reorder.h"

#include "app/core/i_context.h"
#include "toolkit/overlays/progress_overlay.h"
#include "user/kq_user.h"

void AutomaticReorder::begin(const QString& method) {
    end();
    beforeChangePaymentMethod_ = method;
    enter(State::Switching);
}

void AutomaticReorder::didSwitchCurrency() {
    if (state_ == State::Switching) enter(State::Reloading);
}

bool AutomaticReorder::didReload(const Ref<ProgressOverlay>& overlay) {
    if (state_ != State::Reloading) return false;
    overlay_ = overlay;
    enter(State::Reloaded);
    return true;
}

bool AutomaticReorder::finish(const QString& chosenMethod) {
    const bool isDue = hasReloaded() && chosenMethod == beforeChangePaymentMethod_;
    end();
    return isDue;
}

bool AutomaticReorder::end() {
    if (state_ == State::Idle) return false;
    if (overlay_) std::exchange(overlay_, nullptr)->hide();
    enter(State::Idle);
    return true;
}

void AutomaticReorder::enter(State state) {
    state_ = state;
    IContext::getCtx()->user->automaticPayments = state != State::Idle;
}
