#include "payment/brazil/brazil_handler.h"

#include "app/core/i_context.h"
#include "app/net/shop_change.h"
#include "payment/brazil/brazil_pay_view_controller.h"
#include "payment/pending_charge.h"
#include "platform/core/per_app.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/errands.h"
#include "ui/base/kq_navigation_controller.h"
#include "ui/base/kq_ui_handler.h"

namespace {

PerApp<Weak<BrazilPayViewController>> openPage;

void fetchPage(const Payment& payment, const Json& checkout, const Callback<>& endWait) {
    const QString address = checkout.safeString("post_url");
    KQCloud::post(address, {{"token", checkout.safeString("token")}}, [payment, address, endWait](const Json& reply) {
        endWait();
        if (!reply.isOK()) return tellRefusal(reply);
        if (!payment.isOpenerThere()) return;
        const auto page = make<BrazilPayViewController>(payment, address, reply.safeDict("data"));
        *openPage = page;
        IContext::getCtx()->rootNavController->present(make<KQNavigationController>(page));
    });
}

void start(const Payment& payment) {
    const Json params = payment.submitFields("ocean_installment").set("UseHttps", "1");

    // The shop numbers an order as early as this, so no other payment may start meanwhile.
    const auto charge = make<PendingCharge>();
    const auto hud = KQUIHandler::showHUD(IContext::getCtx()->rootNavController->view());
    const Callback<> endWait = [charge, hud] {
        charge->end();
        hud->hide();
    };
    KQCloud::changeByGet(
        "/index.php?com=shopcart&t=checkoutInstallment", params,
        {.done = [payment, endWait](const Json& reply) { fetchPage(payment, reply.result(), endWait); },
         .refused =
             [endWait](const Json& refusal) {
                 endWait();
                 tellRefusal(refusal);
             },
         // A number without a payment costs nobody anything, and the next try gets another.
         .unknown =
             [endWait] {
                 endWait();
                 tellRefusal(KQCloud::errorHttpJson());
             }});
}

}  // namespace

void BrazilHandler::pay(const Payment& payment) {
    if (*openPage && !(*openPage)->isGone()) return;
    payment.confirm([payment] { start(payment); });
}
