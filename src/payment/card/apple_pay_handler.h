#pragma once

#include "payment/payment.h"
#include "platform/kits/device_pay_kit.h"

class CardKit;

// Pays with a card that the device keeps: the card service turns the authorised payment into a nonce, which the shop
// charges. The sheet waits for the shop's answer.
class ApplePayHandler : public Counted, public DevicePayDelegate {
public:
    static Ref<ApplePayHandler> instance();
    // With at least one of the networks that the shop takes.
    static bool isCanMakeApplePay();

    // A client serves one try: make it from a fresh token each time. `deliveryCountry` came with an order's token.
    // Nothing happens while the sheet is open.
    void pay(const Ref<CardKit>& client, const Payment& payment, const QString& deliveryCountry = {});

    void didAuthorizePayment(const Json& authorized, const Callback<void(bool succeeded)>& report) override;
    void paymentSheetFinished() override;

private:
    Ref<CardKit> client_;
    Payment payment_;
    // As the sheet shows it.
    QString currencyCode_;
    // Set while the sheet is open.
    Weak<ViewController> sheet_;
};
