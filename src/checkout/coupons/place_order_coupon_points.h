#pragma once

#include "checkout/page/place_order_segment_view.h"

class TextField;

// The block of the place-order page that says which coupon or how many points the order uses, or could use. A guest
// types a code here; a customer chooses on a screen of its own.
class PlaceOrderCouponPoints : public PlaceOrderSegmentView {
public:
    void drawIt() override;
    // No when no code is typed that waits for USE.
    bool applyTypedCode();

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
    void send(const QString& action, const Json& fields, const Callback<>& done = {});

    Ref<View> contents_;
    Ref<Label> lbCancel_;
    // Stays from one record to the next while it is wanted, and with it what the guest is typing.
    Ref<View> guestRow_;
    Ref<TextField> txtCouponNum_;
};
