#pragma once

#include "checkout/page/place_order_segment_view.h"

class TextField;

// The block of the place-order page that says which coupon or how many points the order uses, or could use. A guest
// types a code here; a customer chooses on a screen of its own.
class PlaceOrderCouponPoints : public PlaceOrderSegmentView {
public:
    void drawIt() override;
    // No when no code is typed that waits for USE, or only one that the shop has refused: she may pay without it.
    bool applyNewCode();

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
    bool applyTypedCode();
    void send(const QString& action, const Json& fields, const Callback<>& done = {}, const Callback<>& refused = {});

    Ref<View> contents_;
    Ref<Label> lbCancel_;
    // Stays from one record to the next while it is wanted, and with it what the guest is typing.
    Ref<View> guestRow_;
    Ref<TextField> txtCouponNum_;
    QString refusedCode_;
};
