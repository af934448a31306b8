/*
 * Reserves one piece at the shop and sends the customer straight on to PayPal. place() posts the
 * choice; a reply with a message leads to payReserved(), which opens the PayPal screen, and its
 * outcome ends in didLeavePaypal(), which settles the payment. Three outcomes run through the
 * code: paid, not paid and in doubt, and the last is treated neither as a success nor as a plain
 * failure.
 */
#include "product/page/snap_up_order.h"

#include "analytics/kq_analytics.h"
#include "analytics/parse_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "orders/order_detail_view_controller.h"
#include "payment/payment.h"
#include "payment/paypal/paypal_ec_view_controller.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/base/errands.h"

namespace {

using PaypalEnd = PaypalECViewController::End;

// Takes the payment by value, because it sets onPaid on its own copy. For the statistics an
// outcome in doubt counts as "Pay_Fail".
void didLeavePaypal(Payment payment, const PaypalECViewController::Outcome& outcome) {
    KQAnalytics::logEvent("Rudiro", outcome.end == PaypalEnd::Paid ? "Pay_Success" : "Pay_Fail");
    if (outcome.end == PaypalEnd::NotPaid) {
        if (payment.isHeard()) AlertUtils::error(KQLanguage::get("PAY.FAIL"));
        return;
    }
    // Posted before the branch for the doubtful case, so that pages refresh after that one as well
    // as after a payment.
    Notifications::post(Notify::rudiroRefresh);
    // The next tap on the product's page would buy another piece.
    if (outcome.end == PaypalEnd::InDoubt) return payment.doubt();
    const QString orderId = orderNumbersOf(outcome.result);
    // The order's page becomes the next step only if the result names an order. This has to be set
    // before succeed() gets the result.
    if (payment.isOpenerNext() && !orderId.isEmpty())
        payment.onPaid = [orderId] {
            IContext::getCtx()->rootNavController->push(make<OrderDetailViewController>(orderId));
        };
    payment.succeed(outcome.result);
}

void payReserved(const Json& product, Json reply) {
    Payment payment = Payment::ofCart({}, product);
    payment.isReserved = true;
    // The screen is built from the untouched reply; the callback below captures the copy whose
    // result has been masked.
    const auto paypal = make<PaypalECViewController>(reply.msg(), payment, Json{{"is_rudiro", "1"}});
    // Whoever has the token can pay with it, so the error log does not get it.
    reply.set("result", "•••");
    // The screen is held weakly, since it stores this callback and would otherwise keep itself
    // alive.
    paypal->setOnPayed([=, screen = weak(paypal)](const PaypalECViewController::Outcome& outcome) {
        const Ref<NavigationController> stack = IContext::getCtx()->rootNavController;
        // Pops only while the PayPal screen is on top, so that no other screen is removed in its
        // place. This comes before didLeavePaypal(), which may lead on to the order's page.
        if (outcome.end != PaypalEnd::NotPaid && stack->top() == screen.ref()) stack->pop(false);
        didLeavePaypal(payment, outcome);
        if (outcome.end != PaypalEnd::Paid) ParseHandler::missPay(reply, product, outcome.errorPlace);
    });
    IContext::getCtx()->rootNavController->push(paypal);
}

}  // namespace

void SnapUpOrder::place(KelbViewController& page, const Json& product, const Choice& choice) {
    // Asked before the request, so that no piece is reserved for a payment that may not start.
    if (!Payment::ofCart({}, product).mayStart()) return;
    const Json form{{"is_json", "1"},
                    {"products_id", product.kq_productId()},
                    {"sku", product.kq_productSku()},
                    {"warehouse", choice.warehouse},
                    {"shipping", choice.shipping},
                    {"opt_value", choice.options},
                    {"rudiroSerialId", product["rudiroInfo"]["snamup_serial_id"].toInt()}};
    // The product is copied into the callback, because the caller's reference need not last until
    // the reply.
    page.change("/min_rudiro_buyProduct.php?com=rudiro&t=buyProduct", form,
                {.done =
                     [&page, product](const Json& reply) {
                         // Without a message there is nothing to open PayPal with, so even an
                         // accepted request counts as a refusal.
                         if (reply.msg().isEmpty()) return tellRefusal(reply);
                         // Otherwise she has gone on.
                         if (isBare(&page)) payReserved(product, reply);
                     },
                 .refused = tellRefusal,
                 // A piece that was only reserved costs her nothing, and the next tap reserves anew.
                 .unknown = [] { tellRefusal(KQCloud::errorHttpJson()); },
                 .always = [hud = page.showHUD()] { hud->hide(); }});
}
