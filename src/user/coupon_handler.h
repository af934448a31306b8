#pragma once

// The coupon that a customer gets for using the app for the first time.
class CouponHandler {
public:
    static void giveCouponFirstUse();
};
