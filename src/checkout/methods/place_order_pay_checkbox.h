#pragma once

#include "toolkit/view/view.h"

// The round box of one payment method. A tap only ever turns it on.
class PlaceOrderPayCheckbox : public View {
public:
    PlaceOrderPayCheckbox(QRectF frame, const QString& selectValue);

    bool isOn() const { return isOn_; }
    // Tells nobody.
    void setOn(bool on);
    void setOnThenFireCallback();

    const QString selectValue;
    Callback<void(const QString& selectValue)> onChange;

private:
    bool isOn_ = false;
    Ref<View> box_;
    Ref<Label> check_;
};
