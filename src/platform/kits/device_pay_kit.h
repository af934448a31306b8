#pragma once

#include "platform/kits/kit_answer.h"

class DevicePayDelegate {
public:
    virtual ~DevicePayDelegate() = default;

    // The payment has a "token" and a "contact". The sheet waits for `report`.
    virtual void didAuthorizePayment(const Json& payment, const Callback<void(bool succeeded)>& report) {
        report(false);
    }
    // Also after a cancel. The delegate dismisses the sheet.
    virtual void paymentSheetFinished() {}
};

// Paying with the cards that the device keeps. Any field of a contact may be missing: "givenName", "familyName",
// "email", "phone", "street", "city", "state", "postalCode", "country", "countryCode".
class DevicePayKit {
public:
    struct Request {
        QStringList networks;
        QStringList capabilities;
        QString countryCode;
        QString currencyCode;
        QString label;
        QString amount;
        QStringList requiredContactFields;
        Json contact;
    };

    static bool canPay();
    static bool canPayWith(const QStringList& networks);
    // The screen to present, or nothing when the request is incomplete or the script fails "devicePay.request".
    static Ref<Counted> sheet(const Request& request, const Weak<DevicePayDelegate>& delegate);
};
