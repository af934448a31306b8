#pragma once

#include "ui/base/kelb_view_controller.h"

class CouponChooserHeader;
class PagedTable;

// Applies points or a coupon to the order, tells its opener and closes.
class PlaceOrderUseCouponViewController : public KelbViewController {
public:
    // The record of the checkout or of the older cart.
    explicit PlaceOrderUseCouponViewController(const Json& cartJson) : cartJson_(cartJson) {}

    void viewDidLoad() override;

    void setOnUsed(Callback<void(const QString& code)> onUsed) { onUsed_ = onUsed; }
    void setOnUsedPoints(Callback<void(const Json& reply)> onUsedPoints) { onUsedPoints_ = onUsedPoints; }

private:
    void drawList();
    void drawHeader();
    void onNotifyCouponAndPointsChanged(const Json& change);
    void onLogin();

    void tapUsePoints();
    void tapUseInputCoupon();
    void apply(const QString& action, const Json& fields, const Finish& onApplied);
    void viewHotCoupons();
    void viewGiftCards();
    void viewCouponHelp();

    const Json cartJson_;
    Callback<void(const QString&)> onUsed_;
    Callback<void(const Json&)> onUsedPoints_;
    Ref<PagedTable> tableView_;
    Ref<CouponChooserHeader> header_;
};
