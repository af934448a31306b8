#pragma once

#include "cart/older/cart_group.h"
#include "platform/core/callback.h"

class CartInputs;

// Decides whether the one-page cart may be paid by a method. With every no, the customer is told why or led to what
// is missing.
struct CartGate {
    bool isPaymentViewCanShow(const QString& code) const;
    bool isValidateSuccess() const;

    CartGroup group;
    const CartInputs& inputs;
    bool isBackgroundCalling = false;

    Callback<> onNothingToPay;
    Callback<void(const QString& countryId)> onOtherCountry;
    // A field that must be filled in is being edited now.
    Callback<> onEmptyField;
    Callback<void(const QString& currency)> onSwitchCurrency;
};
