#pragma once

#include "payment/payment.h"
#include "platform/kits/card_kit.h"

// Pays by card: the card service's form answers a one-time nonce, which the shop charges.
class CreditCardHandler : public Counted, public CardFormDelegate {
public:
    static Ref<CreditCardHandler> instance();

    // A client serves one try: make it from a fresh token each time. Without one the customer gets an alert.
    // Nothing happens while the form is open.
    void pay(const Ref<CardKit>& client, const Payment& payment);

    void cardFormSucceeded(const QString& nonce) override;
    void cardFormCancelled() override { userDidCancelPayment(); }

private:
    void userDidCancelPayment() { closeForm(); }
    void closeForm();

    Ref<CardKit> client_;
    Payment payment_;
    // Set while the form is open.
    Weak<ViewController> form_;
};
