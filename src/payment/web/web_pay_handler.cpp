#include "payment/web/web_pay_handler.h"

#include "app/core/i_context.h"
#include "app/util/collection_utils.h"
#include "payment/web/web_pay_method.h"
#include "payment/web/web_pay_view_controller.h"
#include "toolkit/view/navigation_controller.h"

bool WebPayHandler::handles(const QString& payCode) {
    return WebPayMethod::find(payCode);
}

void WebPayHandler::pay(const QString& payCode, const Payment& payment) {
    const WebPayMethod* method = WebPayMethod::find(payCode);
    if (!method || !payment.mayStart()) return;

    Json postInfo = payment.payInfo;
    postInfo.set("payCode", payCode).set("addressPhone", payment.payInfo.safeString("phone_info"));
    CollectionUtils::populateAttributionToMap(postInfo);

    const auto page = make<WebPayViewController>(*method, postInfo);
    page->setOnPayed([payment, method] { payment.succeed({{method->successKey, "1"}}); });
    IContext::getCtx()->rootNavController->push(page);
}
