#include "payment/again/payment_view.h"

#include "platform/core/pending.h"

Ref<PaymentView> PaymentView::withCartJson(const Json&, const Weak<PaymentViewDelegate>&) {
    return make<PaymentView>();
}

Ref<PaymentView> PaymentView::withOrderJson(const Json&, const Weak<PaymentViewDelegate>&) {
    return make<PaymentView>();
}

void PaymentView::showRepay() {
    PENDING("PaymentView::showRepay");
}

void PaymentView::tapCheckout() {
    PENDING("PaymentView::tapCheckout");
}

void PaymentView::closePaymentView() {
    removeFromSuperview();
}
