#include "payment/brazil/brazil_handler.h"

#include "app/core/i_context.h"
#include "app/util/collection_utils.h"
#include "payment/brazil/brazil_pay_view_controller.h"
#include "toolkit/controls/progress_overlay.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kq_navigation_controller.h"
#include "ui/base/kq_ui_handler.h"

namespace {

void fetchPage(const Payment& payment, const Json& checkout, const Ref<ProgressOverlay>& hud) {
    const QString address = checkout.safeString("post_url");
    KQCloud::post(address, {{"token", checkout.safeString("token")}}, [payment, address, hud](const Json& reply) {
        hud->hide();
        if (!reply.isOK()) return void(AlertUtils::error(reply.errorMsg()));
        if (!payment.isOpenerThere()) return;
        const auto page = make<BrazilPayViewController>(payment, address, reply.safeDict("data"));
        IContext::getCtx()->rootNavController->present(make<KQNavigationController>(page));
    });
}

}  // namespace

void BrazilHandler::pay(const Payment& payment) {
    if (!payment.mayStart()) return;
    Json params = payment.payInfo;
    params.set("UseHttps", "1").set("payCode", "ocean_installment").set("addressPhone", params.safeString("phone_info"));
    CollectionUtils::populateAttributionToMap(params);

    const auto hud = KQUIHandler::showHUD(IContext::getCtx()->rootNavController->view());
    KQCloud::get("/index.php?com=shopcart&t=checkoutInstallment", params, [payment, hud](const Json& reply) {
        if (reply.isOK()) return fetchPage(payment, reply.result(), hud);
        hud->hide();
        AlertUtils::error(reply.errorMsg());
    });
}
