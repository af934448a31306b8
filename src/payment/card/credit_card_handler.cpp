/*
 * Opens the card service's form for one payment at a time and sends its nonce to the shop. pay
 * fills the form and keeps the client, the payment and the form until it answers. A nonce goes out
 * through NoncePost, and then, as after a cancel, closeForm empties the handler. While form_ is
 * set another pay does nothing; the same handler serves later payments.
 */
#include "payment/card/credit_card_handler.h"

#include "app/core/crash_handler.h"
#include "app/core/kq_language.h"
#include "checkout/page/place_order_record.h"
#include "orders/order_record.h"
#include "payment/card/nonce_post.h"
#include "payment/payment_form.h"
#include "platform/core/per_app.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"

namespace {

PerApp<Ref<CreditCardHandler>> shared;

QString itemsText(const Payment& payment) {
    // An order's items are counted from its list, while a cart's record holds the number. 0 and 1
    // take the singular text.
    const int count =
        payment.isOrderRecord ? payment.record["items"].count() : payment.record.intValueForKey("cart_products_num");
    return format("%i %@", count, KQLanguage::get(count < 2 ? "LABEL.SHOPCART.ITEM" : "LABEL.SHOPCART.ITEMS"));
}

}  // namespace

Ref<CreditCardHandler> CreditCardHandler::instance() {
    if (!*shared) *shared = make<CreditCardHandler>();
    return *shared;
}

void CreditCardHandler::pay(const Ref<CardKit>& client, const Payment& payment) {
    if (form_ || !payment.mayStart()) return;
    if (!client) {
        CrashHandler::logNotFatalError("Checkout", "Braintree Payment Init Fail");
        return AlertUtils::alert(KQLanguage::get("BRAINTREE.INIT.FAIL"));
    }

    client_ = client;
    payment_ = payment;
    const CardKit::Form form{.title = KQLanguage::get("PAYMENT"),
                             .summaryTitle = KQLanguage::getColon("TOTAL.AMOUNT"),
                             .summaryText = itemsText(payment),
                             .amount = payment.isOrderRecord ? OrderRecord{payment.record}.total()
                                                             : PlaceOrderRecord{payment.record}.cartAmount(),
                             .leftButtonTitle = KQLanguage::get("CANCEL"),
                             .onLeftButton = {this, &CreditCardHandler::userDidCancelPayment}};
    const auto screen = make<NavigationController>(client->form(form, this).as<ViewController>());
    // form_ is weak, so the local screen has to hold the form until it is presented.
    form_ = screen;
    std::exchange(payment_.onStart, {})();
    PaymentForm::present(screen);
}

void CreditCardHandler::cardFormSucceeded(const QString& nonce) {
    // The post goes before closeForm, which empties client_ and payment_. It works on its own copy
    // of the payment.
    if (client_) NoncePost{.nonce = nonce, .payment = payment_}.postNonceToServer(*client_);
    closeForm();
}

// The record holds the customer's address, and this object outlives her login.
void CreditCardHandler::closeForm() {
    payment_ = {};
    client_ = nullptr;
    if (const Ref<ViewController> form = std::exchange(form_, nullptr).ref()) closeScreen(*form);
}
