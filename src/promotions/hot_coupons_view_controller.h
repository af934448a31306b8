#pragma once

#include "toolkit/view/pending_screen.h"

// The coupons that the shop offers to everybody.
class HotCouponsViewController : public PendingScreen {
public:
    // A pick hands its code over and closes the screen.
    static Ref<HotCouponsViewController> withSelectMode();

    Callback<void(const QString& code)> onSelCoupon() const { return onSelCoupon_; }
    void setOnSelCoupon(Callback<void(const QString& code)> onSelCoupon) { onSelCoupon_ = onSelCoupon; }

private:
    Callback<void(const QString&)> onSelCoupon_;
};
