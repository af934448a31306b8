// Card and device payments: client tokens, and the charge of a nonce.

#include "demo/records/language.h"
#include "demo/records/ledger.h"
#include "demo/records/money.h"
#include "demo/routes.h"

namespace {

// Shared by the token calls and the charges. A token call opens an order for one payment, and a
// charge closes it again and marks its nonce as spent, so neither can serve twice.
struct CardService {
    // The orders ("" is the cart) whose latest client token has served no payment yet.
    QSet<QString> withOpenToken;
    // Nonces are never taken out again, even when the charge fails after all.
    QSet<QString> spentNonces;
};

Json issueToken(DemoCall& request) {
    // A set holds each order once, so asking for several tokens still allows just one payment.
    request.state<CardService>().withOpenToken.insert(request.param("orders_id"));
    return success(freshToken("client"));
}

DemoReply cartToken(DemoCall& request) {
    const QStringList accepted{"USD", "EUR", "GBP", "AUD", "CAD", "CHF", "JPY", "AED"};
    if (accepted.contains(DemoCurrency::of(request).code)) return issueToken(request);
    // The refusal also names a currency from the list above that the app can use instead.
    return refusal(translated("Cards cannot be charged in this currency.", request))
        .set("data", Json{{"currency", "USD"}});
}

DemoReply orderToken(DemoCall& request) {
    if (request.param("orders_id").isEmpty()) return refusal("Which order?");
    const DemoBill bill = DemoBill::of(request);
    // Checked before the token is issued, so an order that cannot be paid is not opened for
    // payment.
    if (!bill.obstacle.isEmpty()) return refusal(bill.obstacle);
    return issueToken(request).set("delivery_country", bill.order.address["countries_iso_code_2"].toText());
}

// Gives the reason for a refusal, or an empty text if the charge may go ahead. It uses up the
// token and the nonce on the way, so it must be called just once for each charge.
QString whyNoCharge(DemoCall& request) {
    CardService& service = request.state<CardService>();
    const QString nonce = request.param("payment_method_nonce");
    // Removes the entry and tells whether there was one. Whatever fails afterwards, the next
    // attempt needs a new token.
    if (!service.withOpenToken.remove(request.param("orders_id"))) return "The payment session has expired.";
    if (nonce.isEmpty() || service.spentNonces.contains(nonce)) return "This payment was sent before.";
    service.spentNonces.insert(nonce);
    // The nonce is spent by now, so a retry after this refusal needs a new one too.
    if (request.param("deviceData").isEmpty()) return "The payment could not be screened.";
    // A nonce that contains "declined" plays the part of a refused card.
    return nonce.contains(u"declined") ? "Your card was declined." : "";
}

Json addressOnSheet(const DemoCall& request) {
    return {{"entry_firstname", request.param("FIRSTNAME")},
            {"entry_lastname", request.param("LASTNAME")},
            {"entry_street_address", request.param("SHIPTOSTREET")},
            {"entry_street_address2", request.param("SHIPTOSTREET2")},
            {"entry_city", request.param("SHIPTOCITY")},
            {"entry_state", request.param("SHIPTOSTATE")},
            {"entry_postcode", request.param("SHIPTOZIP")},
            {"countries_name", request.param("SHIPTOCOUNTRYNAME")},
            {"countries_iso_code_2", request.param("SHIPTOCOUNTRYCODE")}};
}

// The device has authorised one amount in one currency; for an existing order those are dollars.
Json chargeDevicePayment(DemoCall& request, DemoBill bill) {
    // Null for an unknown code, which the cart's branch below refuses.
    const DemoCurrency* authorized = DemoCurrency::find(request.param("CURRENCYCODE"));
    if (!bill.isOfCart) {
        bill.order.currency = "USD";
    } else if (!authorized ||
               authorized->format(request.params["AMT"].toFloat() / authorized->perDollar) != bill.amount()) {
        return refusal(translated("Your order has changed. Please check it again.", request));
    } else {
        // Only a cart takes its address from the payment sheet; an existing order keeps its own.
        bill.order.address = addressOnSheet(request);
    }
    return bill.settle(request, "applepay", request.param("EMAIL"));
}

DemoReply chargeNonce(DemoCall& request) {
    // Runs before the bill is looked at, so the token and nonce are used up even if the bill then
    // has an obstacle.
    if (const QString why = whyNoCharge(request); !why.isEmpty()) return refusal(translated(why, request));
    const DemoBill bill = DemoBill::of(request);
    if (!bill.obstacle.isEmpty()) return refusal(bill.obstacle);
    return request.param("payType") == u"applepay" ? chargeDevicePayment(request, bill)
                                                   : bill.settle(request, "braintree");
}

DemoReply chargeCart(DemoCall& request) {
    // Tested before chargeNonce, so a call sent to the wrong route uses up no token.
    return request.param("orders_id").isEmpty() ? chargeNonce(request) : refusal("This call pays the cart.");
}

DemoReply chargeOrder(DemoCall& request) {
    return request.param("orders_id").isEmpty() ? refusal("Which order?") : chargeNonce(request);
}

const ComRoutes cartRoutes("shopcart", {{"getBraintreeToken", cartToken}, {"checkoutSubmit", chargeCart}});
const ComRoutes orderRoutes("customer", {{"braintreeToken", orderToken}, {"braintreeRepay", chargeOrder}});

}  // namespace
