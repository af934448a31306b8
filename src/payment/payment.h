#pragma once

#include "payment/unseen_payment.h"
#include "platform/core/callback.h"
#include "platform/json/json.h"

class ViewController;

// One wish to pay, as every flow takes it: what is paid and who hears the outcome. A flow holds its own copy and sends
// its requests itself, so neither the charge nor its outcome ends with a screen. Cancelling reports nothing.
struct Payment {
    // The payment sheet and the repay pop-up differ from the place-order page in a few fields, labels and messages.
    enum class Caller { Page, Sheet, PopUp };

    // For the place-order page, which hears `Notify::placeOrderSuccess` and `Notify::placeOrderFail`.
    static Payment ofPlaceOrder(const Json& payInfo, const Json& record);
    // These two post nothing: the caller sets `onPaid` and `onFailed`.
    static Payment ofCart(const Json& payInfo, const Json& record);
    static Payment ofOrder(const Json& orderRecord, const Json& payInfo = Json::dict());

    // Empty unless an existing order is paid.
    QString orderId() const;
    // The pay info with the method, the phone and where the customer came from.
    Json submitFields(const QString& payCode) const;
    // No, with a word to the customer, while another payment is under way or the shop has yet to answer a change of the
    // currency, and when it has ended her session. Asked before a form opens.
    bool mayStart() const;
    // Every flow comes here just before money moves, and as late as it can. `charge` runs only if the shop would still
    // charge what she has seen. Otherwise, or without an answer, `refuse` runs and she is told so; what has changed the
    // opener shows her for another tap.
    void confirm(const Callback<>& charge, const Callback<>& refuse = {}) const;
    // From that question, or a card's screening before it, to the shop's answer to the charge: whatever loads the cart
    // could find it ordered already.
    static bool isUnderWay();
    bool isOpenerThere() const;
    // Only the payment's own page may lie over it. Otherwise the customer has gone on, if only to her wishes: nothing
    // opens then, and she is told an outcome in words.
    bool isOpenerNext() const;
    // An outcome is told also after a logout, but to nobody else who has logged in.
    bool isHeard() const;
    // "Payment" in the statistics, labelled "Paypal_Fail" or "Paypal_Repay_Fail".
    void logEvent(const QString& method, const QString& outcome) const;

    // Only on the shop's own yes. An open cart and order list are loaded again, and when the opener has gone, the
    // customer is told in its place.
    void succeed(const Json& payResult) const;
    // On the shop's own no. The opener looks again, and when it has gone, an open cart and order list are loaded again.
    void fail() const;
    // When the shop's answer was lost, it may have charged all the same: the customer is told so as well, and comes to
    // her orders unless she has gone on.
    void doubt() const;

    // Fields that go with the requests: "phone_info", "cpf_number", "payComments", "orders_id".
    Json payInfo;
    // The place-order record or the cart; with `isOrderRecord` an order, whose amounts have other keys.
    Json record;
    bool isOrderRecord = false;
    // She was logged in when the wish was made, to this account.
    bool isOfCustomer = false;
    QString customerId;
    // A snap-up, of which the shop keeps a piece for her at its price.
    bool isReserved = false;
    bool isOfCart() const { return orderId().isEmpty() && !isReserved; }
    Caller caller = Caller::Page;
    // What the payment sheet's host has in its phone field.
    QString typedPhone;
    // The screen that was on top when the wish was made.
    Weak<ViewController> opener;
    // All copies share it.
    Ref<UnseenPayment> unseen = make<UnseenPayment>();

    // Something follows from her wish: a form has opened, or the shop has confirmed the order. Once.
    Callback<> onStart;
    // A card or device payment has its nonce and is about to be charged.
    Callback<> onNonce;
    Callback<void(const Json& payResult)> onPaid;
    Callback<> onFailed;
};

// The order number or numbers that a pay result names; "" when it has none.
QString orderNumbersOf(const Json& payResult);

// Then the providers' test sites are used.
bool isApiHostBeta();
