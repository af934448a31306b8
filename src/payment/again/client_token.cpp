/*
 * Gets the card service's token from the shop and opens the card form or Apple Pay with it.
 * `pay()` goes straight to `open()` when a token is at hand and no request runs; otherwise it
 * passes through `fetch()` and `ask()` first. The token of a cart is stored with the user and so
 * is shared by all objects made without an order, while that of an order stays in the object. A
 * set `request_` is what marks a fetch as running.
 */
#include "payment/again/client_token.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "app/net/shop_change.h"
#include "checkout/methods/pay_method.h"
#include "payment/card/apple_pay_handler.h"
#include "payment/card/credit_card_handler.h"
#include "platform/kits/card_kit.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kq_ui_handler.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"

ClientToken::~ClientToken() {
    if (request_) request_->cancel();
    if (overlay_) overlay_->hide();
}

// A reference, so that the callers can fill or clear the token in whichever of the two places it
// lives.
QString& ClientToken::text() {
    return orderId_ ? ofOrder_ : IContext::getCtx()->user->brainTreeClientToken;
}

void ClientToken::fetch(const Answered& onAnswer, const Ref<ProgressOverlay>& overlay) {
    // An earlier token may be for another currency or address.
    if (request_) request_->cancel();
    if (overlay_) overlay_->hide();
    overlay_ = overlay;
    // `request_` is emptied before `onAnswer` runs, so the callback finds `isFetching()` false. A
    // failed reply leaves the old token as it was; an OK reply whose result is not text empties
    // it, and `exists()` turns false.
    const auto finish = [this, onAnswer](const Json& reply) {
        request_ = nullptr;
        if (overlay_) std::exchange(overlay_, nullptr)->hide();
        if (reply.isOK()) {
            text() = reply["result"].isText() ? reply.msg() : QString();
            deliveryCountry_ = reply.safeString("delivery_country");
        }
        onAnswer(reply);
    };
    ask(finish);
}

void ClientToken::ask(const Answered& finish) {
    // Only a refusal for an order leads to the session check. `request_` stays set during the
    // check, so `isFetching()` remains true, and a finding that comes after another `fetch()` has
    // replaced the request is dropped.
    const auto take = [this, finish](const Json& reply) {
        if (reply.isOK() || isUnanswered(reply) || !orderId_) return finish(reply);
        // Once the shop has ended her session, it knows of no such order.
        SessionRenewal::check({this, [=, this, asked = request_](SessionRenewal::Finding finding) {
                                   if (asked != request_) return;
                                   finding == SessionRenewal::Finding::Renewed ? ask(finish) : finish(reply);
                               }});
    };
    request_ = orderId_
                   ? KQCloud::get("/index.php?com=customer&t=braintreeToken", {{"orders_id", *orderId_}}, {this, take})
                   : KQCloud::get("/index.php?com=shopcart&t=getBraintreeToken", {{"UseHttps", "1"}}, {this, take});
}

void ClientToken::pay(const QString& payCode, const Payment& payment) {
    if (!payment.mayStart()) return;
    // One that is on its way is asked for anew, where she sees that she waits for it.
    if (exists() && !isFetching()) return open(payCode, payment);
    const auto goOn = [this, payCode, payment](const Json& reply) {
        if (reply.isOK()) return payment.isOpenerNext() ? open(payCode, payment) : void();
        AlertUtils::error(reply.errorMsg());
        // The card service may want another currency, which the opener then offers.
        if (!isUnanswered(reply)) payment.fail();
    };
    fetch(goOn, KQUIHandler::showHUDFullScreen());
}

void ClientToken::open(const QString& payCode, Payment payment) {
    // If no client can be made of the token, it is cleared, so that the next `pay()` fetches
    // another instead of trying the same one again.
    const Ref<CardKit> client = CardKit::client(text());
    if (!client) {
        text().clear();
        AlertUtils::alert(KQLanguage::get("BRAINTREE.INIT.FAIL"));
        // The opener looks whether the shop still takes cards.
        return payment.fail();
    }

    // `payment` is this method's own copy, so its callback can be wrapped. The token is spent once
    // there is a nonce and is cleared before the opener hears of it; the next `pay()` then fetches
    // a new one.
    payment.onNonce = [token = weak(this), onNonce = payment.onNonce] {
        if (token) token->text().clear();
        onNonce();
    };
    if (payCode == PayMethod::applePay) return ApplePayHandler::instance()->pay(client, payment, deliveryCountry_);
    CreditCardHandler::instance()->pay(client, payment);
}
