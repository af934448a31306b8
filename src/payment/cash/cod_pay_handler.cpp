/*
 * Submits the order at once when its record says that the phone is verified, and otherwise after
 * the sheet has confirmed it. On both ways Payment::confirm decides last whether anything is sent.
 * The sheet is reused from tap to tap as long as the address stays equal.
 */
#include "payment/cash/cod_pay_handler.h"

#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "checkout/page/place_order_record.h"
#include "payment/cash/cod_message_handler.h"
#include "payment/pending_charge.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/kq_ui_handler.h"

namespace {

void submit(const Payment& payment) {
    PendingCharge::over(payment.opener.ref(), payment, "")
        ->send("/index.php?com=shopcart&t=checkoutCodSubmit", payment.submitFields("cod_payment"), "Cod");
}

}  // namespace

CodPayHandler::~CodPayHandler() {
    if (codMessageHandler_) codMessageHandler_->removeFromSuperview();
}

void CodPayHandler::requestPay(Payment payment) {
    if (!payment.mayStart()) return;
    const PlaceOrderRecord record{payment.record};
    if (record.isCodPhoneVerified()) return payment.confirm([payment] { submit(payment); });

    const Json address = record.address();
    // The new address is stored in any case; a sheet drawn with the old one is taken down and made
    // anew below.
    if (std::exchange(address_, address) != address && codMessageHandler_)
        std::exchange(codMessageHandler_, nullptr)->removeFromSuperview();
    if (!codMessageHandler_) codMessageHandler_ = make<CodMessageHandler>(record);
    // Emptied before the block copies the payment: LastQuestion calls onStart too and would
    // otherwise run it a second time.
    std::exchange(payment.onStart, {})();
    codMessageHandler_->setSuccessStateBlock([payment](bool isConfirmed) {
        if (isConfirmed && payment.isOpenerThere()) payment.confirm([payment] { submit(payment); });
    });
    codMessageHandler_->showWin(IContext::getCtx()->state->getCurrentVC()->view());
}

void CodPayHandler::giveUp() {
    if (codMessageHandler_) codMessageHandler_->closeWin(false);
}
