/*
 * Carries out the payment chosen on the sheet and brings its outcome back to the host screen.
 * `start()` asks the delegate for leave, builds the payment and passes it to the card token,
 * PayPal or the web page handler. The callbacks hold copies of what they need with a weak
 * delegate, so they work without the sheet and do nothing to a host that has gone.
 */
#include "payment/again/sheet_flows.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_session.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "checkout/methods/pay_method.h"
#include "payment/again/client_token.h"
#include "payment/again/payment_view.h"
#include "payment/again/sheet_method.h"
#include "payment/paypal/paypal_handler.h"
#include "payment/web/web_pay_handler.h"

void SheetFlows::start(const SheetMethod& method, ClientToken& token) const {
    CrashHandler::log("Tap Payment " + method.name);
    // Asked with the gate code, so "adyen_sofort" is let through or refused as "sofort".
    if (!delegate || !delegate->isPaymentViewCanShow(method.gateCode)) return;

    Payment payment = paymentBy(method);
    if (PayMethod::usesCardService(method.code)) {
        if (isOrderMode) CrashHandler::log("Tap Payment " + method.name + " Repay");
        // Card payments count as begun at the nonce, the others at `onStart`. `method` is captured
        // by reference and must outlive the payment, as the entries of `SheetMethod::all()` do.
        payment.onNonce = [*this, &method] { saveToAnalyticsInitiatedCheckout(method.gateCode); };
        return token.pay(method.code, payment);
    }
    payment.onStart = [*this, &method] { saveToAnalyticsInitiatedCheckout(method.gateCode); };
    if (method.code == PayMethod::paypal) return PaypalHandler::pay(payment);
    WebPayHandler::pay(method.code, payment);
}

Payment SheetFlows::paymentBy(const SheetMethod& method) const {
    const Json payInfo = delegate->getPaymentAppendInfo();
    // Mind the arguments: `ofOrder()` takes the record first, `ofCart()` takes it last.
    Payment payment = isOrderMode ? Payment::ofOrder(record, payInfo) : Payment::ofCart(payInfo, record);
    payment.caller = Payment::Caller::Sheet;
    if (!isOrderMode && method.code == PayMethod::applePay) payment.typedPhone = delegate->getPaymentPhoneNum();
    payment.onPaid = [*this, &method](const Json& payResult) {
        // Sofort reports {"sofort": "1"} in place of the handler's result; PayPal and the card
        // methods have no key and pass the result on.
        reportSuccess(method.successKey.isEmpty() ? payResult : Json::dict().set(method.successKey, "1"));
    };
    payment.onFailed = [delegate = delegate] {
        if (delegate) delegate->onPaymentFail();
    };
    return payment;
}

void SheetFlows::saveToAnalyticsInitiatedCheckout(const QString& payCode) const {
    KQAnalytics::logEvent("Place_OrderV5", Json{{"paymethod", payCode}});
    KQAnalytics::shopcartInitiatedCheckout(record, payCode);
    IContext::getCtx()->session->lastUsePayment = payCode;
}

void SheetFlows::reportSuccess(const Json& payResult) const {
    // Holds the host until the end of the method, through its own callback and the closing of the
    // sheets.
    const auto host = delegate.hold();
    if (!host) return;
    host->onPaymentSuccess(payResult);
    // A cart that was drawn anew meanwhile has another sheet than the one that began the payment.
    for (const Ref<View>& view : host->getPaymentControllerView()->subviews())
        if (const auto sheet = view.as<PaymentView>()) sheet->closePaymentView();
}
