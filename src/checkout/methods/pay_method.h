#pragma once

#include <QList>
#include <QString>

#include "platform/core/callback.h"

struct PlaceOrderRecord;

// A way to pay that the place-order page knows, and what it asks of the order.
struct PayMethod {
    static constexpr auto paypal = "paypal";
    static constexpr auto card = "braintree";
    static constexpr auto applePay = "applepay";
    static constexpr auto instalments = "ocean_installment";
    static constexpr auto cashOnDelivery = "cod_payment";

    static const QList<PayMethod>& all();
    // Nothing for an unknown code.
    static const PayMethod* find(const QString& code);
    static bool usesCardService(const QString& code) { return code == card || code == applePay; }

    // When it needs them and one is missing: answers yes, and opens the login or the form.
    bool asksForLoginOrAddress(const PlaceOrderRecord& order) const;
    // The code of the only currency that it takes now; "" when it takes any.
    QString requiredCurrency() const;
    // When another currency is in use: answers yes, and offers the switch in an alert, with `tip` if there is one.
    bool asksForOtherCurrency(const Callback<void(const QString& currency)>& onSwitch, const QString& tip = {}) const;

    QString code;
    QString tipKey;
    // The others bring the customer's name and address themselves.
    bool needsLoginAndAddress = true;
    QString currency;
    // In the alert about the currency; without one it is called a credit card.
    QString name;
};
