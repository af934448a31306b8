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
    if (post.payment.caller == Payment::Caller::PopUp) fields.remove("setBraintreeCustomerId");
    return deviceData.isEmpty() ? fields : fields.set("deviceData", deviceData);
}

void alertRefusal(const Json& refusal) {
    AlertUtils::alert(refusal.errorMsg());
}

void send(const NoncePost& post, const Ref<PendingCharge>& charge, const QString& deviceData) {
    const auto onAnswer = [post](bool isPaid) {
        IContext::getCtx()->user->brainTreeClientToken = "";
        post.onAnswer(isPaid);
    };
    if (deviceData.isEmpty() && isOfPage(post)) {
        charge->end();
        post.payment.logEvent("Braintree", "DeviceData_Fail");
        onAnswer(false);
        post.payment.fail();
        AlertUtils::error(
            KQLanguage::get(isDevice(post) ? "@CREDIT.CARD.CHECKOUT.ERROR" : "CREDIT.CARD.CHECKOUT.ERROR"));
        return;
    }
    const QString path = post.payment.orderId().isEmpty() ? "/index.php?com=shopcart&t=checkoutSubmit"
                                                          : "/index.php?com=customer&t=braintreeRepay";
    charge->send(path, fieldsOf(post, deviceData), "Braintree", onAnswer,
                 isDevice(post) && isOfPage(post) ? alertRefusal : tellRefusal);
}

}  // namespace

void NoncePost::postNonceToServer(CardKit& client) const {
    const auto charge = [post = *this, client = Ref(&client)] {
        post.payment.onNonce();
        client->collectDeviceData(
            [post, charge = PendingCharge::over(post.payment.opener.ref(), post.payment)](const QString& deviceData) {
                charge->isGivenUp() ? post.onAnswer(false) : send(post, charge, deviceData);
            });
    };
    payment.confirm(charge, [onAnswer = onAnswer] { onAnswer(false); });
}
