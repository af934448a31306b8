#include "payment/pending_charge.h"

#include "payment/payment_in_doubt.h"
#include "platform/core/per_app.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kq_ui_handler.h"

namespace {

// Above the sheet from which an order is paid.
constexpr double frontmost = 999999999;

PerApp<Weak<PendingCharge>> current;

}  // namespace

bool PendingCharge::exists() {
    return bool(*current);
}

Ref<PendingCharge> PendingCharge::over(const Ref<ViewController>& screen, const QString& words) {
    const auto charge = make<PendingCharge>();
    if (!screen) return charge;
    screen->addChild(charge, screen->view());
    charge->view()->setFrame(screen->view()->bounds().adjusted(0, KelbNaviBar::barHeight, 0, 0));
    charge->view()->setZPosition(frontmost);
    KQUIHandler::showHUD(charge->view())->setText(words);
    return charge;
}

PendingCharge::PendingCharge() {
    *current = weak(this);
}

void PendingCharge::end() {
    if (current->ref().get() == this) *current = nullptr;
    removeFromParent();
    // Now there is an answer.
    if (wasLeft_) PaymentInDoubt::withdraw();
}

void PendingCharge::didLeave() {
    if (current->ref().get() != this) return;
    wasLeft_ = true;
    PaymentInDoubt::showOrders();
}
