#pragma once

#include "platform/kits/kit_answer.h"

class CardFormDelegate {
public:
    virtual ~CardFormDelegate() = default;

    // After either the delegate dismisses the form.
    virtual void cardFormSucceeded(const QString& nonce) {}
    virtual void cardFormCancelled() {}
};

// A client of the card payment service. Card numbers never reach the app, only one-time nonces.
class CardKit : public Counted {
public:
    struct Form {
        QString title;
        QString summaryTitle;
        QString summaryText;
        QString amount;
        QString leftButtonTitle;
        Callback<> onLeftButton;
    };

    // The scheme by which the service's pages and apps return to ours.
    static void setReturnScheme(const QString& scheme);
    static bool openAddress(const QString& address, const QString& sourceApp);

    // Nothing without a token, or when the script fails "card.client".
    static Ref<CardKit> client(const QString& token);

    // The screen to present.
    Ref<Counted> form(const Form& form, const Weak<CardFormDelegate>& delegate);
    // For the fraud screening; empty when there are none.
    QString deviceData();
    void collectDeviceData(const Callback<void(const QString&)>& completion);
    // The nonce for a payment that `DevicePayKit` has authorised, or an empty text.
    void nonceOfDevicePayment(const Json& payment, const Callback<void(const QString&)>& completion);
};
