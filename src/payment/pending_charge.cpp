#include "payment/pending_charge.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/core/per_app.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/kq_ui_handler.h"

namespace {

PerApp<Weak<PendingCharge>> current;

}  // namespace

bool PendingCharge::exists() {
    return bool(*current);
}

PendingCharge::PendingCharge(Screen screen) {
    *current = weak(this);
    if (screen == Screen::Free) return;
    overlay_ = KQUIHandler::showHUD(IContext::getCtx()->rootNavController->view());
    overlay_->setText(KQLanguage::get("VERIFY.PAYMENT"));
}

void PendingCharge::end() {
    if (current->ref().get() == this) *current = nullptr;
    if (overlay_) overlay_->hide();
}
