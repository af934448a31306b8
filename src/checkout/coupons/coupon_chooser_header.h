#pragma once

#include "checkout/page/place_order_record.h"
#include "toolkit/view/view.h"

class TextField;

// What stands above the customer's coupons in the chooser: the points balance, a field for points and one for a code.
class CouponChooserHeader : public View {
public:
    explicit CouponChooserHeader(const PlaceOrderRecord& order);

    // Until then no number shows.
    void setBalance(int balance);
    // So many of them can pay for the order.
    void setMostPoints(int points);
    QString points() const;
    QString code() const;
    void setCode(const QString& code);

    // A tap on USE, or the return key.
    Callback<> onUsePoints, onUseCode;
    Callback<> onHotCoupons, onGiftCards;

private:
    Ref<View> addGrayRow(double y);
    void showBalance(const QString& points);
    Ref<TextField> addInput(const QString& name, double y, const QString& hint, const Callback<>& use, bool enabled);
    void drawCouponsTitle(double y);

    const int usedPoints_;
    Ref<View> balanceRow_;
    Ref<TextField> textPoints_, textCoupon_;
};
