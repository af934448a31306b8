#pragma once

#include "checkout/page/place_order_record.h"
#include "platform/core/callback.h"

class PlaceOrderAddress;
class PlaceOrderCouponPoints;
class PlaceOrderErrorItem;

// The shop's rules between PLACE ORDER and a payment, for one tap. The first that is broken tells the customer, or
// opens the screen in which it can be mended.
struct PlaceOrderGate {
    bool isPaymentViewCanShow(const QString& code) const;

    const PlaceOrderRecord record;
    const PlaceOrderErrorItem& errorItem;
    const PlaceOrderAddress& address;
    PlaceOrderCouponPoints& couponPoints;
    bool isBackgroundCalling = false;
    Callback<> onInvalidRecord;
    Callback<void(const QString& currency)> onSwitchCurrency;
};
