#pragma once

#include "payment/again/payment_view_delegate.h"
#include "toolkit/view/view.h"

// The payment sheet of the one-page cart and of an unpaid order: a bar with the amount, and rows of methods that
// slide up below it.
class PaymentView : public View {
public:
    // Both add the sheet to the delegate's view. A cart's bar shows with CHECKOUT; an order's waits for showRepay().
    static Ref<PaymentView> withCartJson(const Json& cartJson, const Weak<PaymentViewDelegate>& delegate);
    static Ref<PaymentView> withOrderJson(const Json& orderJson, const Weak<PaymentViewDelegate>& delegate);

    void showRepay();
    void tapCheckout();
    // A payment under way goes on, and its outcome reaches the delegate.
    void closePaymentView();
};
