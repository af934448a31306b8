#pragma once

#include "orders/order_button.h"
#include "toolkit/view/view.h"

// The buttons along the bottom of the order page. When they do not fit, they scroll sideways.
class OrderButtonBar : public View {
public:
    static constexpr double barHeight = 50;

    OrderButtonBar(QRectF frame, const OrderRecord& order, const Callback<void(OrderButton::Action)>& onTap);
};
