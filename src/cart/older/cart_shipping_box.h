#pragma once

#include "cart/older/cart_block.h"
#include "checkout/page/place_order_record.h"

class HtmlLabel;

// The shipping method of a split order. When there are others, a tap unfolds them.
class CartShippingBox : public CartBlock {
public:
    CartShippingBox(const SplitOrder& order, const Page& page);

    Callback<> onHeightChange;

private:
    void drawOptions();
    QString htmlOf(const QString& code, const QString& text) const;
    void showMethod(const QString& html);
    void fitParts();

    void tapOrderShipment();
    void expandShipContainer();
    void tapOrderShipmentChange(const SplitOrder::Shipment& shipment);

    const SplitOrder order_;
    // Only English has room for a caption in front of the methods.
    const double textX_;
    Ref<HtmlLabel> method_;
    Ref<View> options_;
};
