/*
 * Sends a nonce to the shop as a charge. postNonceToServer has the client collect device data
 * behind a wait and then the payment confirmed, after which send posts the fields, to one path for
 * a cart and to another for an existing order. A try that stops before the post answers false
 * through onAnswer, because a caller such as the payment sheet waits for that.
 */
#include "payment/card/nonce_post.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "payment/pending_charge.h"
#include "platform/kits/card_kit.h"
#include "ui/base/alert_utils.h"
#include "user/kq_user.h"

namespace {

bool isDevice(const NoncePost& post) {
    return post.kind == NoncePost::Kind::Device;
}

bool isOfPage(const NoncePost& post) {
    return post.payment.caller == Payment::Caller::Page;
}

Json fieldsOf(const NoncePost& post, const QString& deviceData) {
    Json fields = Json{{"setBraintreeCustomerId", "0"},
                       {"payment_method_nonce", post.nonce},
                       {"payCode", "braintree"},
                       {"UseHttps", "1"},
                       {"payType", isDevice(post) ? "applepay" : "braintree"}}
                      .merge(post.payment.payInfo)
                      .merge(post.appendData);
    // Removed after the merges, so that one brought by payInfo or appendData goes too.
    if (post.payment.caller == Payment::Caller::PopUp) fields.remove("setBraintreeCustomerId");
    return deviceData.isEmpty() ? fields : fields.set("deviceData", deviceData);
}

void alertRefusal(const Json& refusal) {
    AlertUtils::alert(refusal.errorMsg());
}

void tellAnswer(const NoncePost& post, bool isPaid) {
    // A client token serves one try, so it is emptied before onAnswer can lead to the next.
    IContext::getCtx()->user->brainTreeClientToken = "";
    post.onAnswer(isPaid);
}

void failUnscreened(const NoncePost& post) {
    post.payment.logEvent("Braintree", "DeviceData_Fail");
    tellAnswer(post, false);
    post.payment.fail();
    AlertUtils::error(KQLanguage::get(isDevice(post) ? "@CREDIT.CARD.CHECKOUT.ERROR" : "CREDIT.CARD.CHECKOUT.ERROR"));
}

void send(const NoncePost& post, const QString& deviceData) {
    const QString path = post.payment.orderId().isEmpty() ? "/index.php?com=shopcart&t=checkoutSubmit"
                                                          : "/index.php?com=customer&t=braintreeRepay";
    post.payment.onNonce();
    PendingCharge::over(post.payment.opener.ref(), post.payment)
        ->send(
            path, fieldsOf(post, deviceData), "Braintree", [post](bool isPaid) { tellAnswer(post, isPaid); },
            isDevice(post) && isOfPage(post) ? alertRefusal : tellRefusal);
}

}  // namespace

// The screening can take seconds, in which the order may change. So the shop is asked after it.
void NoncePost::postNonceToServer(CardKit& client) const {
    // Once the opener has gone, she could not leave the wait.
    if (!payment.isOpenerThere() || !payment.mayStart()) return onAnswer(false);
    // The closure copies this post, which may be a temporary, as in CreditCardHandler, and gone
    // when the data arrives.
    const auto goOn = [post = *this, wait = PendingCharge::over(payment.opener.ref(), payment)](const QString& data) {
        // A wait that was given up ends the try before anything is sent to the shop.
        if (wait->isGivenUp()) return post.onAnswer(false);
        wait->end();
        // For Page, empty data fails the payment. For the other callers the charge goes on without
        // deviceData.
        if (data.isEmpty() && isOfPage(post)) return failUnscreened(post);
        post.payment.confirm([post, data] { send(post, data); }, [post] { post.onAnswer(false); });
    };
    client.collectDeviceData(goOn);
}
