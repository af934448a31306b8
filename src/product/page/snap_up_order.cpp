#include "product/page/snap_up_order.h"

#include "analytics/kq_analytics.h"
#include "analytics/parse_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "orders/order_detail_view_controller.h"
#include "payment/payment.h"
#include "payment/paypal/paypal_ec_view_controller.h"
#include "payment/pending_charge.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"

namespace {

void onRudiroSuccess(const Weak<KelbViewController>& page, const Weak<PaypalECViewController>& paypal,
                     const Json& result) {
    KQAnalytics::logEvent("Rudiro", "Pay_Success");
    const Ref<NavigationController> stack = IContext::getCtx()->rootNavController;
    if (stack->top() == paypal.ref()) stack->pop(false);
    Notifications::post(Notify::rudiroRefresh);
    Notifications::post(Notify::orderListReload);
    if (page && !page->isGone()) return stack->push(make<OrderDetailViewController>(orderNumbersOf(result)));
    AlertUtils::alert(KQLanguage::get("PAY.ARRIVED"));
}

void payReserved(const Weak<KelbViewController>& page, const Json& product, Json reply) {
    const auto paypal = make<PaypalECViewController>(reply.msg(), product, Json{{"is_rudiro", "1"}});
    // Whoever has the token can pay with it, so the error log does not get it.
    reply.set("result", "•••");
    const Weak<PaypalECViewController> screen = paypal;
    paypal->setOnPayed([page, product, reply, screen](const PaypalECViewController::Outcome& outcome) {
        if (outcome.isPaid) return onRudiroSuccess(page, screen, outcome.result);
        AlertUtils::error(KQLanguage::get("PAY.FAIL"));
        KQAnalytics::logEvent("Rudiro", "Pay_Fail");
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
    page.httpPost("/min_rudiro_buyProduct.php?com=rudiro&t=buyProduct", form,
                  [&page, product, hud = page.showHUD()](const Json& reply) {
                      hud->hide();
                      if (reply.isOK() && !reply.msg().isEmpty()) return payReserved(&page, product, reply);
                      AlertUtils::error(reply.errorMsg());
                  });
}
