#pragma once

#include "orders/order_record.h"
#include "toolkit/view/view.h"

class ImageView;

// One product in an order's row. A tap on its picture opens it.
class OrderItemView : public View {
public:
    explicit OrderItemView(QRectF frame);
    ~OrderItemView() override;

    void show(const OrderItem& item);

private:
    void tapItemRow();

    OrderItem item_;
    Ref<ImageView> picture_;
    Ref<Label> name_, options_, price_, quantity_;
};
