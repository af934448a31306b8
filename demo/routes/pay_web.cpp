// The methods that are paid in a web page. The shop sends the customer to a provider: a bank that returns by a
// redirect, or a gateway that goes on in a second window and returns by a POST from its own site.

#include "demo/records/language.h"
#include "demo/records/provider_payments.h"
#include "demo/records/titled_page.h"
#include "demo/routes.h"
#include "platform/text/html.h"

namespace {

using Answer = DemoProviderPayment::Answer;

// The first marker takes the form's target and the second the token. Both stand inside attributes,
// so gatewayAnswer escapes them first. The script sends the form without a click.
constexpr auto postBack = R"(<p>Taking you back to the shop…</p>
<form method="post" action="%1"><input type="hidden" name="token" value="%2"></form>
<script>document.forms[0].submit()</script>)";

// The action may bring further parameters along: "providerReturn&token=abc" ends the address in
// "&t=providerReturn&token=abc".
QString shopAddress(const DemoCall& request, const QString& action) {
    return request.address("api", "/index.php?com=shopcart&t=" + action);
}

// The reason is translated first and escaped afterwards, since it may come from a bill or a
// settlement and not only from the fixed texts here. With dir="auto" the browser takes the writing
// direction from the translated text.
DemoReply notPaid(const DemoCall& request, const QString& why) {
    return titledPage(translated("Not paid", request),
                      "<p dir=\"auto\">" + Html::escape(translated(why, request)) + "</p>");
}

// The common start for the four providers. payCodes lists what a provider offers, and the
// request's payCode must be in it. An empty list stands for PayPal: the request's payCode is then
// ignored and "paypal" is used. On success the customer is sent to the provider's host with the
// token of a newly opened payment.
DemoReply submit(DemoCall& request, const QStringList& payCodes, const QString& providerHost) {
    const QString payCode = payCodes.isEmpty() ? "paypal" : request.param("payCode");
    if (!payCodes.isEmpty() && !payCodes.contains(payCode))
        return notPaid(request, "This provider does not offer that method.");
    // providerReturn demands a customer as well, so a payment opened without a login could not be
    // finished.
    if (!customerOf(request)) return notPaid(request, "Please log in first.");
    const DemoBill bill = DemoBill::of(request);
    if (!bill.obstacle.isEmpty()) return notPaid(request, bill.obstacle);
    return DemoReply::redirect(
        request.address(providerHost, "/checkout?token=" + DemoProviderPayment::open(request, bill, payCode)));
}

DemoReply submitToGlobebill(DemoCall& request) {
    return submit(request, {"sofort", "webmoney", "ocean_boleto"}, "demoBank");
}

// The host decides the way back: demoGateway returns by a posted form, while demoBank, which the
// other three use, returns by a redirect.
DemoReply submitToOcean(DemoCall& request) {
    return submit(request, {"ocean_webmoney", "ocean_yandex", "ocean_ideal"}, "demoGateway");
}

DemoReply submitToAdyen(DemoCall& request) {
    return submit(request, {"adyen_sofort", "adyen_ideal"}, "demoBank");
}

DemoReply submitToPaypal(DemoCall& request) {
    return submit(request, {}, "demoBank");
}

DemoReply bankPage(DemoCall& request) {
    const DemoProviderPayment* payment = DemoProviderPayment::find(request);
    return payment ? payment->page(request, "Demo Bank", "/answer") : expiredPaymentPage(request);
}

// Takes down the choice without judging it. Cancelled and declined payments go back to the shop
// too, and providerReturn tells them apart.
DemoReply bankAnswer(DemoCall& request) {
    DemoProviderPayment* payment = DemoProviderPayment::find(request);
    if (!payment) return expiredPaymentPage(request);
    payment->takeChoice(request);
    return DemoReply::redirect(shopAddress(request, "providerReturn&token=" + request.param("token")));
}

DemoReply gatewayPage(DemoCall& request) {
    const DemoProviderPayment* payment = DemoProviderPayment::find(request);
    return payment ? payment->page(request, "Demo Gateway", "/answer", true) : expiredPaymentPage(request);
}

// The counterpart of bankAnswer. Here the token travels as a field of the posted form and not in
// the address, but providerReturn reads it as the same parameter.
DemoReply gatewayAnswer(DemoCall& request) {
    DemoProviderPayment* payment = DemoProviderPayment::find(request);
    if (!payment) return expiredPaymentPage(request);
    payment->takeChoice(request);
    return titledPage("Demo Gateway", QString(postBack).arg(Html::escape(shopAddress(request, "providerReturn")),
                                                            Html::escape(request.param("token"))));
}

// Without the login cookie the shop does not know whose payment has come back.
DemoReply providerReturn(DemoCall& request) {
    // Tested before the payment is spent, so a return without a login does not use it up.
    if (!customerOf(request)) return notPaid(request, "Your session has ended. Please log in again.");
    // Spent whatever the answer was, so the cancelled and declined cases below do not leave a
    // payment waiting.
    const auto payment = DemoProviderPayment::spend(request);
    if (!payment) return expiredPaymentPage(request);
    if (payment->answer == Answer::None) return notPaid(request, "You have cancelled the payment.");
    if (payment->answer == Answer::Declined) return notPaid(request, "Your bank has declined the payment.");

    // The payCode was stored when the payment was opened, so the bill is settled with the method
    // checked in submit and not with one named by this request.
    const Json reply = payment->bill.settle(request, payment->payCode);
    // A reply without orderIds means that the bill was not settled; its "result" is then shown as
    // the reason.
    if (!reply.has("orderIds")) return notPaid(request, reply["result"].toText());
    return DemoReply::redirect(shopAddress(request, "checkoutSuccess&orderId=" + reply["orderIds"].toText()));
}

const ComRoutes routes("shopcart", {{"checkoutGlobebillSubmit", submitToGlobebill},
                                    {"checkoutOceanSubmit", submitToOcean},
                                    {"checkoutAdyenSubmit", submitToAdyen},
                                    {"paypalCheckout", submitToPaypal},
                                    {"providerReturn", providerReturn}});
// Bank and gateway use the same two paths, so only the host tells their pages apart.
const PathRoute bankRoute("demoBank", "/checkout", bankPage);
const PathRoute bankAnswerRoute("demoBank", "/answer", bankAnswer);
const PathRoute gatewayRoute("demoGateway", "/checkout", gatewayPage);
const PathRoute gatewayAnswerRoute("demoGateway", "/answer", gatewayAnswer);

}  // namespace
