/*
 * Serves payment on delivery in three calls: the first makes a code and shows it in its answer,
 * the second compares it with what the customer enters and marks the checkout's phone as verified,
 * and the last settles the bill once that mark is set. The code waits in the session's SentCode,
 * so the calls must come in this order within one session.
 */
#include <QRandomGenerator>

#include "demo/records/checkout.h"
#include "demo/records/language.h"
#include "demo/records/ledger.h"
#include "demo/routes.h"

namespace {

struct SentCode {
    QString telephone;
    QString code;
};

// The demo has no way to send an SMS, so its answer says what would have been in it.
DemoReply sendCode(DemoCall& request) {
    // Text that is no number, such as an empty field, also converts to 0.
    if (request.param("telephone").toULongLong() == 0)
        return refusal(translated("No SMS reaches this number.", request));
    SentCode& sent = request.session<SentCode>();
    // The upper bound is excluded, so codes run from 1000 to 9999 and have four digits. Asking
    // again replaces the earlier code.
    sent = {request.param("telephone"), QString::number(QRandomGenerator::global()->bounded(1000, 10000))};
    return success(translated("SMS: your code is %1", request).arg(sent.code));
}

DemoReply checkCode(DemoCall& request) {
    SentCode& sent = request.session<SentCode>();
    if (sent.code.isEmpty() || sent.telephone != request.param("telephone"))
        return refusal(translated("Please have a code sent to this number first.", request));
    if (sent.code != request.param("code"))
        return refusal(translated("This code is wrong. The SMS said %1.", request).arg(sent.code));
    // A code confirms once: after this a second check finds it empty and is refused.
    sent = {};
    checkoutOf(request).isPhoneVerified = true;
    return success();
}

DemoReply submit(DemoCall& request) {
    const DemoBill bill = DemoBill::of(request);
    if (!bill.obstacle.isEmpty()) return refusal(bill.obstacle);
    if (!checkoutOf(request).paysOnDelivery || !totalsOf(request).isCodAvailable)
        return refusal(translated("This order cannot be paid on delivery.", request));
    if (!checkoutOf(request).isPhoneVerified)
        return refusal(translated("Please confirm your phone number first.", request));
    return bill.settle(request, "cod_payment");
}

const ComRoutes routes("shopcart", {{"phoneVerifyCodeSend", sendCode},
                                    {"phoneVerifyCodeSubmit", checkCode},
                                    {"checkoutCodSubmit", submit}});

}  // namespace
