#pragma once

#include "orders/detail/order_section.h"
#include "orders/order_record.h"

// The products of an order. A tap opens one; each has a button to review it, which is grey until that is allowed.
class OrderProductsSection : public OrderSection {
public:
    explicit OrderProductsSection(const OrderRecord& order);

    Callback<void(const OrderItem& item)> onWriteReview;

private:
    void drawProd(const OrderItem& item, View& row);
    Ref<Label> addWriteButton(const OrderItem& item, View& row, double y);
};
