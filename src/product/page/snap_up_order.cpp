#include "product/page/snap_up_order.h"

#include "analytics/kq_analytics.h"
#include "analytics/parse_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "orders/order_detail_view_controller.h"
#include "payment/payment.h"
#include "payment/payment_in_doubt.h"
#include "payment/paypal/paypal_ec_view_controller.h"
#include "payment/pending_charge.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"

namespace {

using PaypalEnd = PaypalECViewController::End;

void onRudiroSuccess(const Weak<KelbViewController>& page, const Json& result) {
    KQAnalytics::logEvent("Rudiro", "Pay_Success");
    const Ref<NavigationController> stack = IContext::getCtx()->rootNavController;
    const QString orderId = orderNumbersOf(result);
    if (page && !page->isGone() && !orderId.isEmpty()) return stack->push(make<OrderDetailViewController>(orderId));
    AlertUtils::alert(KQLanguage::get("PAY.ARRIVED"));
}

void onRudiroFail(const Weak<KelbViewController>& page, PaypalEnd end) {
    KQAnalytics::logEvent("Rudiro", "Pay_Fail");
    if (end == PaypalEnd::NotPaid) return void(AlertUtils::error(KQLanguage::get("PAY.FAIL")));
    // The next tap on the product's page would buy another piece.
    page && !page->isGone() ? PaymentInDoubt::showOrders() : PaymentInDoubt::tell();
}

void payReserved(const Weak<KelbViewController>& page, const Json& product, Json reply) {
    Payment payment = Payment::ofCart({}, product);
    payment.isReserved = true;
    const auto paypal = make<PaypalECViewController>(reply.msg(), payment, Json{{"is_rudiro", "1"}});
    // Whoever has the token can pay with it, so the error log does not get it.
    reply.set("result", "•••");
    const Weak<PaypalECViewController> screen = paypal;
    paypal->setOnPayed([page, product, reply, screen](const PaypalECViewController::Outcome& outcome) {
        const Ref<NavigationController> stack = IContext::getCtx()->rootNavController;
        if (outcome.end != PaypalEnd::NotPaid) {
            if (stack->top() == screen.ref()) stack->pop(false);
            Notifications::post(Notify::rudiroRefresh);
            Notifications::post(Notify::orderListReload);
        }
        if (outcome.end == PaypalEnd::Paid) return onRudiroSuccess(page, outcome.result);
        onRudiroFail(page, outcome.end);
        ParseHandler::missPay(reply, product, outcome.errorPlace);
    });
    IContext::getCtx()->rootNavController->push(paypal);
}

}  // namespace

void SnapUpOrder::place(KelbViewController& page, const Json& product, const Choice& choice) {
    if (PendingCharge::exists()) return;
    const Json form{{"is_json", "1"},
                    {"products_id", product.kq_productId()},
                    {"sku", product.kq_productSku()},
                    {"warehouse", choice.warehouse},
                    {"shipping", choice.shipping},
                    {"opt_value", choice.options},
                    {"rudiroSerialId", product["rudiroInfo"]["snamup_serial_id"].toInt()}};
    page.change("/min_rudiro_buyProduct.php?com=rudiro&t=buyProduct", form,
                {.done =
                     [&page, product](const Json& reply) {
                         reply.msg().isEmpty() ? tellRefusal(reply) : payReserved(&page, product, reply);
                     },
                 .refused = tellRefusal,
                 // A piece that was only reserved costs her nothing, and the next tap reserves anew.
                 .unknown = [] { tellRefusal(KQCloud::errorHttpJson()); },
                 .always = [hud = page.showHUD()] { hud->hide(); }});
}
