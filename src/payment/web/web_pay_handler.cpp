/*
 * Finds the web method for a pay code, has the payment confirmed, then pushes a page that submits
 * the order. The page's two callbacks carry its outcome back to the payment.
 */
#include "payment/web/web_pay_handler.h"

#include "app/core/i_context.h"
#include "payment/payment_in_doubt.h"
#include "payment/web/web_pay_method.h"
#include "payment/web/web_pay_view_controller.h"
#include "toolkit/screens/navigation_controller.h"

bool WebPayHandler::handles(const QString& payCode) {
    return WebPayMethod::find(payCode);
}

void WebPayHandler::pay(const QString& payCode, const Payment& payment) {
    const WebPayMethod* method = WebPayMethod::find(payCode);
    if (!method) return;
    // The lambdas may keep `method`, since it points into a table with static storage. Everything
    // else they need is captured by value.
    payment.confirm([payment, method, payCode] {
        if (!payment.isOpenerNext()) return;
        // The page may be left, or its way back lost, after the shop has been paid.
        if (payment.isOfCart()) PaymentInDoubt::beginForCart();
        const auto page = make<WebPayViewController>(*method, payment.submitFields(payCode), payment.unseen);
        page->setOnPayed([payment, method] { payment.succeed({{method->successKey, "1"}}); });
        page->setOnDoubt([payment] { payment.doubt(); });
        IContext::getCtx()->rootNavController->push(page);
    });
}
