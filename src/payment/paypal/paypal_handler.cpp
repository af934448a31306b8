/*
 * Has the payment confirmed, asks the shop for a token, and pushes PayPal's page with it. Each
 * step starts from the callback of the one before and carries its own copy of the payment. The
 * page's outcome comes back here, where it is logged and becomes success, doubt or failure of that
 * payment.
 */
#include "payment/paypal/paypal_handler.h"

#include "analytics/parse_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/collection_utils.h"
#include "payment/paypal/paypal_ec_view_controller.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kq_ui_handler.h"

namespace {

// A reply that is no error and yet brings no token gets the app's general text, and goes into the
// error log only for PopUp.
void reportNoToken(const Payment& payment, const Json& reply) {
    AlertUtils::error(reply.isError() ? reply.errorMsg() : KQLanguage::get("PAYPAL.CONNECT.FAIL"));
    if (payment.caller == Payment::Caller::PopUp) {
        payment.logEvent("Paypal", reply.isError() ? "Fail" : "NoToken");
        ParseHandler::missPay(reply, payment.record, reply.isError() ? "RePaypalSetCheckout" : "RePaypalNoEcToken");
    } else if (reply.isError()) {
        ParseHandler::missPay(reply, payment.record, "PaypalSetCheckout");
    }
}

void openPage(const Payment& payment, const Json& fields, Json tokenReply) {
    const auto page = make<PaypalECViewController>(tokenReply.safeString("result"), payment, fields);
    // The error log gets the reply without its token.
    tokenReply.set("result", "");
    page->setOnPayed([payment, tokenReply](const PaypalECViewController::Outcome& outcome) {
        using enum PaypalECViewController::End;
        // The statistics know two ends only, so a payment in doubt counts as Fail here, though it
        // is kept apart below.
        payment.logEvent("Paypal", outcome.end == Paid ? "Success" : "Fail");
        if (outcome.end == Paid) return payment.succeed(outcome.result);
        ParseHandler::missPay(tokenReply, payment.record, outcome.errorPlace);
        outcome.end == InDoubt ? payment.doubt() : payment.fail();
    });
    IContext::getCtx()->rootNavController->push(page);
}

void fetchToken(const Payment& payment) {
    Json fields = payment.payInfo;
    fields.set("paypalInputAddress", "0").set("UseHttps", "1");
    if (payment.caller != Payment::Caller::PopUp) CollectionUtils::populateAttributionToMap(fields);
    const QString path = payment.orderId().isEmpty() ? "/index.php?com=shopcart&t=setExpressCheckout"
                                                     : "/index.php?com=customer&t=setExpressCheckout";
    const Ref<ProgressOverlay> overlay = KQUIHandler::showHUDFullScreen();
    KQCloud::get(path, fields, [payment, fields, overlay](const Json& reply) {
        overlay->hide();
        if (!reply.isOK() || !reply["result"].isText() || reply.msg().isEmpty()) return reportNoToken(payment, reply);
        // She has gone on.
        if (!payment.isOpenerNext()) return;
        // For Sheet the attribution stays out of the completing request. The page adds the other
        // two fields again by itself.
        openPage(payment, payment.caller == Payment::Caller::Sheet ? payment.payInfo : fields, reply);
    });
}

}  // namespace

void PaypalHandler::pay(const Payment& payment) {
    payment.confirm([payment] { fetchToken(payment); });
}
