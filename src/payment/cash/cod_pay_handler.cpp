#include "payment/cash/cod_pay_handler.h"

#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/net/shop_change.h"
#include "checkout/page/place_order_record.h"
#include "payment/cash/cod_message_handler.h"
#include "payment/pending_charge.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/errands.h"
#include "ui/base/kq_ui_handler.h"

namespace {

void submit(const Payment& payment) {
    const Json fields = payment.submitFields("cod_payment");
    const auto charge = PendingCharge::over(payment.opener.ref(), payment, "");
    charge->send("/index.php?com=shopcart&t=checkoutCodSubmit", fields,
                 {.done =
                      [payment](const Json& reply) {
                          payment.logEvent("Cod", "Success");
                          payment.succeed(reply);
                      },
                  .refused =
                      [payment](const Json& refusal) {
                          payment.logEvent("Cod", "Fail");
                          if (payment.isHeard()) tellRefusal(refusal);
                          payment.fail();
                      },
                  .unknown =
                      [payment] {
                          payment.logEvent("Cod", "Fail");
                          payment.doubt();
                      }});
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
    if (std::exchange(address_, address) != address && codMessageHandler_)
        std::exchange(codMessageHandler_, nullptr)->removeFromSuperview();
    if (!codMessageHandler_) codMessageHandler_ = make<CodMessageHandler>(record);
    std::exchange(payment.onStart, {})();
    codMessageHandler_->setSuccessStateBlock([payment](bool isConfirmed) {
        if (isConfirmed && payment.isOpenerThere()) payment.confirm([payment] { submit(payment); });
    });
    codMessageHandler_->showWin(IContext::getCtx()->state->getCurrentVC()->view());
}

void CodPayHandler::giveUp() {
    if (codMessageHandler_) codMessageHandler_->closeWin(false);
}
