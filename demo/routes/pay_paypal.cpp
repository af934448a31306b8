// PayPal: the shop's token and completion, and the wallet's page between them.

#include "demo/records/addresses.h"
#include "demo/records/language.h"
#include "demo/records/provider_payments.h"
#include "demo/records/titled_page.h"
#include "demo/routes.h"

namespace {

using Answer = DemoProviderPayment::Answer;

// returnToShop sends it out in the address and complete demands it back, so both have to use the
// same constant.
constexpr auto payerId = "DEMOPAYER42";
constexpr auto payerEmail = "payer@mail.example";
// With these the shop completes the payment by itself, and tells the app by the address to which it leads on.
constexpr auto atTheShop = R"(
<button id="payAtShop" name="choice" value="pay" formaction="/cgi-bin/answer?shop=redirects" class="quiet">
Pay at the shop</button>
<button id="payAndWait" name="choice" value="pay" formaction="/cgi-bin/answer?shop=waits" class="quiet">
Pay at the shop, and wait</button>)";
// The place marker takes the address of the success page, which the script opens after 1000 ms.
constexpr auto waitPage = R"(<p>We complete your payment.</p><script>setTimeout(() => location = '%1', 1000)</script>)";

// The wallet's, for a customer who has told the shop no address.
Json payerAddress() {
    return DemoAddress{.firstName = "Jonas",
                       .lastName = "Whitfield",
                       .street = "5 Juniper Street",
                       .city = "Denver",
                       .postcode = "80203",
                       .countryId = "840",
                       .zoneId = "1979",
                       .zoneName = "Colorado",
                       .telephone = "3035550168"}
        .record();
}

// Both setExpressCheckout routes lead here. Whether the bill belongs to a cart or to an order that
// already has an id matters only later, in complete.
DemoReply issueToken(DemoCall& request) {
    const DemoBill bill = DemoBill::of(request);
    if (!bill.obstacle.isEmpty()) return refusal(bill.obstacle);
    return success(DemoProviderPayment::open(request, bill, "paypal"));
}

// Hands the page the two extra buttons. Their formaction adds shop=redirects or shop=waits to the
// answer's address, and returnToShop reads it there.
DemoReply walletPage(DemoCall& request) {
    const DemoProviderPayment* payment = DemoProviderPayment::find(request);
    return payment ? payment->page(request, "Demo Wallet", "/cgi-bin/answer", false, atTheShop)
                   : expiredPaymentPage(request);
}

// A wallet without funds returns like any other: only the completion fails.
DemoReply returnToShop(DemoCall& request) {
    // The payment is looked up and not spent, because complete still has to spend it after the
    // redirect.
    DemoProviderPayment* payment = DemoProviderPayment::find(request);
    if (!payment) return expiredPaymentPage(request);
    // Has to run before the answer is read below.
    payment->takeChoice(request);
    const QString shop = request.param("shop");
    // Answer::None leads to authcancel. Any other answer goes to authsuccess, or to checkoutReturn
    // when a shop button was used, as in "checkoutReturn?PayerID=DEMOPAYER42&shop=waits&". Each
    // end closes with "?" or "&", so that the token can be appended directly.
    const QString end = payment->answer == Answer::None ? "authcancel?"
                        : shop.isEmpty()                ? QString("authsuccess?PayerID=%1&").arg(payerId)
                                         : QString("checkoutReturn?PayerID=%1&shop=%2&").arg(payerId, shop);
    return DemoReply::redirect(request.address("web", "/paypal/" + end + "token=" + request.param("token")));
}

// The common end of both completions. A bill without an order id belongs to a cart and passes only
// when ofOrder is false; one with an id passes only when it is true. A payment brought to the
// wrong one of the two calls is refused like an expired one.
Json complete(DemoCall& request, bool ofOrder) {
    auto payment = DemoProviderPayment::spend(request);
    if (!payment || payment->bill.order.id.isEmpty() == ofOrder)
        return refusal(translated("This PayPal session has expired.", request));
    if (payment->answer != Answer::Approved || request.param("PayerID") != payerId)
        return refusal(translated("PayPal has declined the payment.", request));
    // An address that is already a dict is kept. Anything else gives way to the wallet's address
    // before the bill is settled.
    if (Json& address = payment->bill.order.address; !address.isDict()) address = payerAddress();
    return payment->bill.settle(request, "paypal", payerEmail);
}

DemoReply completeCart(DemoCall& request) {
    return complete(request, false);
}

DemoReply completeOrder(DemoCall& request) {
    return complete(request, true);
}

DemoReply completeByItself(DemoCall& request) {
    const DemoProviderPayment* payment = DemoProviderPayment::find(request);
    // The payment itself says which kind it is, so the check in complete passes for carts and
    // orders alike. This has to be worked out before complete spends the payment. Without a
    // payment the argument is false, and complete refuses.
    const Json reply = complete(request, payment && !payment->bill.order.id.isEmpty());
    // Only a settled bill brings orderIds. Whatever else went wrong, the customer sees the page
    // for an expired payment.
    if (!reply.has("orderIds")) return expiredPaymentPage(request);
    const QString success = request.address("web", "/paypal/checkOutSuccess?orderId=" + reply["orderIds"].toText());
    return request.param("shop") == u"waits" ? titledPage("Demo Shop", QString(waitPage).arg(success))
                                             : DemoReply::redirect(success);
}

const ComRoutes cartRoutes("shopcart",
                           {{"setExpressCheckout", issueToken}, {"doExpressCheckoutPayment", completeCart}});
const ComRoutes orderRoutes("customer", {{"setExpressCheckout", issueToken}, {"doExpressCheckout", completeOrder}});
const PathRoute pageRoute("/cgi-bin/webscr", walletPage);
const PathRoute answerRoute("/cgi-bin/answer", returnToShop);
// returnToShop redirects here when the answer's address carried a shop value.
const PathRoute completionRoute("web", "/paypal/checkoutReturn", completeByItself);

}  // namespace
