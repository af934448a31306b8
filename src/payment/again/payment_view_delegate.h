#pragma once

#include "platform/core/ref.h"
#include "platform/json/json.h"

class View;

// The screen that hosts a `PaymentView`.
class PaymentViewDelegate {
public:
    virtual ~PaymentViewDelegate() = default;

    // As typed on the screen, for the device's payment sheet.
    virtual QString getPaymentPhoneNum() = 0;
    // Further fields for every payment request.
    virtual Json getPaymentAppendInfo() = 0;
    // These two also come for a payment that an earlier sheet of the screen has started.
    virtual void onPaymentSuccess(const Json& payResult) = 0;
    virtual void onPaymentFail() = 0;
    // Asked at each tap on a method. A screen that says no has told the customer why.
    virtual bool isPaymentViewCanShow(const QString& payCode) = 0;
    virtual Ref<View> getPaymentControllerView() = 0;
};
