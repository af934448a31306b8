#include <QRandomGenerator>

#include "demo/records/checkout.h"
#include "demo/records/ledger.h"
#include "demo/routes.h"

namespace {

struct SentCode {
    QString telephone;
    QString code;
};

// The demo has no way to send an SMS, so its answer says what would have been in it.
DemoReply sendCode(DemoCall& request) {
    if (request.param("telephone").toULongLong() == 0) return refusal("No SMS reaches this number.");
    SentCode& sent = request.session<SentCode>();
    sent = {request.param("telephone"), QString::number(QRandomGenerator::global()->bounded(1000, 10000))};
    return success("SMS: your code is " + sent.code);
}

DemoReply checkCode(DemoCall& request) {
    SentCode& sent = request.session<SentCode>();
    if (sent.code.isEmpty() || sent.telephone != request.param("telephone"))
        return refusal("Please have a code sent to this number first.");
    if (sent.code != request.param("code")) return refusal("This code is wrong. The SMS said " + sent.code + ".");
    sent = {};
    checkoutOf(request).isPhoneVerified = true;
    return success();
}

DemoReply submit(DemoCall& request) {
    const DemoBill bill = DemoBill::of(request);
    if (!bill.obstacle.isEmpty()) return refusal(bill.obstacle);
    if (!checkoutOf(request).paysOnDelivery || !totalsOf(request).isCodAvailable)
        return refusal("This order cannot be paid on delivery.");
    if (!checkoutOf(request).isPhoneVerified) return refusal("Please confirm your phone number first.");
    return bill.settle(request, "cod_payment");
}

const ComRoutes routes("shopcart", {{"phoneVerifyCodeSend", sendCode},
                                    {"phoneVerifyCodeSubmit", checkCode},
                                    {"checkoutCodSubmit", submit}});

}  // namespace
