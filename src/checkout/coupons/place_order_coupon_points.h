#pragma once

#include "checkout/page/place_order_segment_view.h"

class TextField;

// The block of the place-order page that says which coupon or how many points the order uses, or could use. Whoever
// has coupons or points chooses on a screen of its own; guests and all others type a code here.
class PlaceOrderCouponPoints : public PlaceOrderSegmentView {
public:
    void drawIt() override;

protected:
    void onNewPlaceOrderJson() override;

private:
    Ref<View> addRow(double height);
    void drawChooserRow(const QString& html);
    void drawUsedCouponCode();
    void drawUsedPoints();
    void drawCanUseCouponsPoints();
    void drawGuestCouponInput();
    void drawPromoCouponTips();

    void tapCoupon();
    void tapCancel();
    void tapApplyCouponCode();
    void send(const QString& action, const Json& fields);

    Ref<View> contents_;
    Ref<Label> lbCancel_;
    // Stays from one record to the next while it is wanted, and with it what is being typed.
    Ref<View> codeRow_;
    Ref<TextField> txtCouponNum_;
};
