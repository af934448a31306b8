#pragma once

#include "cart/older/cart_block.h"
#include "checkout/page/place_order_record.h"

// The coupon or the points in use, else what the customer could use; a guest gets a field for a code. It also applies
// the coupons that are picked on other screens.
class CartCouponView : public CartBlock {
public:
    CartCouponView(const PlaceOrderRecord& cart, const Page& page);

private:
    void drawChooserRow(const QString& html);
    void drawCancel(const QString& action);
    void drawCodeField();
    void flagCodeField(double seconds);

    void tapCoupon();
    void tapApplyCouponCode();
    void onNotifyCouponSelected(const Json& coupon);
    void onNotifyCouponUnSelected();

    const PlaceOrderRecord cart_;
    Ref<View> couponBox_;
};
