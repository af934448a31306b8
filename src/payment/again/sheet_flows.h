#pragma once

#include "payment/again/payment_view_delegate.h"
#include "payment/payment.h"

class ClientToken;
struct SheetMethod;

// What follows a tap on a row of the payment sheet. Each payment holds a copy, so that its outcome reaches the delegate
// after the sheet has gone.
struct SheetFlows {
    void start(const SheetMethod& method, ClientToken& token) const;

    // The cart, or the order that is paid again.
    Json record;
    bool isOrderMode = false;
    Weak<PaymentViewDelegate> delegate;

private:
    Payment paymentBy(const SheetMethod& method) const;
    void saveToAnalyticsInitiatedCheckout(const QString& payCode) const;
    void reportSuccess(const Json& payResult) const;
};
