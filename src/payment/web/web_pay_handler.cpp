#include "payment/web/web_pay_handler.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "payment/web/web_pay_method.h"
#include "payment/web/web_pay_view_controller.h"
#include "platform/core/notifications.h"
#include "toolkit/screens/navigation_controller.h"

bool WebPayHandler::handles(const QString& payCode) {
    return WebPayMethod::find(payCode);
}

void WebPayHandler::pay(const QString& payCode, const Payment& payment) {
    const WebPayMethod* method = WebPayMethod::find(payCode);
    if (!method) return;
    payment.confirm([payment, method, payCode] {
        // The page may be left, or its way back lost, after the shop has been paid.
        if (payment.orderId().isEmpty()) Notifications::post(Notify::cartMayBePaid);
        const auto page = make<WebPayViewController>(*method, payment.submitFields(payCode));
        page->setOnPayed([payment, method] { payment.succeed({{method->successKey, "1"}}); });
        IContext::getCtx()->rootNavController->push(page);
    });
}
