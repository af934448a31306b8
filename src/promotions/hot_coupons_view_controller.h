#pragma once

#include "promotions/lists/promotion_screen.h"

// The coupons that the shop offers to everybody. A pick copies its code. That, and taking back the one in use, is told
// to the older cart and closes the screen.
class HotCouponsViewController : public PromotionScreen {
public:
    // A pick hands its code over instead.
    static Ref<HotCouponsViewController> withSelectMode();

    Callback<void(const QString& code)> onSelCoupon() const { return onSelCoupon_; }
    void setOnSelCoupon(Callback<void(const QString& code)> onSelCoupon) { onSelCoupon_ = onSelCoupon; }

    void viewDidLoad() override;

private:
    void addQuestionsRow();
    void drawCoupon(Cell& cell, const Ref<Record>& coupon);
    void tapCoupon(const Ref<Record>& coupon);
    void tapRemove();

    Callback<void(const QString&)> onSelCoupon_;
    bool isSelectMode_ = false;
};
