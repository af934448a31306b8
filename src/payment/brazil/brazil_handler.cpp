#include "payment/brazil/brazil_handler.h"

#include "app/core/i_context.h"
#include "payment/brazil/brazil_pay_view_controller.h"
#include "payment/pending_charge.h"
#include "platform/core/per_app.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kq_navigation_controller.h"
#include "ui/base/kq_ui_handler.h"

namespace {

PerApp<Weak<BrazilPayViewController>> openPage;

void fetchPage(const Payment& payment, const Json& checkout, const Callback<>& endWait) {
    const QString address = checkout.safeString("post_url");
    KQCloud::post(address, {{"token", checkout.safeString("token")}}, [payment, address, endWait](const Json& reply) {
        endWait();
        if (!reply.isOK()) return void(AlertUtils::error(reply.errorMsg()));
        if (!payment.isOpenerThere()) return;
        const auto page = make<BrazilPayViewController>(payment, address, reply.safeDict("data"));
        *openPage = page;
        IContext::getCtx()->rootNavController->present(make<KQNavigationController>(page));
    });
}

}  // namespace

void BrazilHandler::pay(const Payment& payment) {
    if ((*openPage && !(*openPage)->isGone()) || !payment.mayStart()) return;
    const Json params = payment.submitFields("ocean_installment").set("UseHttps", "1");

    // The shop numbers an order as early as this, so no other payment may start meanwhile.
    const auto start = make<PendingCharge>(PendingCharge::Screen::Free);
    const auto hud = KQUIHandler::showHUD(IContext::getCtx()->rootNavController->view());
    const Callback<> endWait = [start, hud] {
        start->end();
        hud->hide();
    };
    KQCloud::get("/index.php?com=shopcart&t=checkoutInstallment", params, [payment, endWait](const Json& reply) {
        if (reply.isOK()) return fetchPage(payment, reply.result(), endWait);
        endWait();
        AlertUtils::error(reply.errorMsg());
    });
}
