#pragma once

#include "checkout/page/place_order_delegate.h"
#include "checkout/page/place_order_record.h"
#include "toolkit/view/view.h"

// One parcel: its products, how it travels, its insurances and what it costs. `index` counts from 0.
class PlaceOrderSplitItem : public View {
public:
    PlaceOrderSplitItem(const SplitOrder& order, int index, const Weak<PlaceOrderDelegate>& page);

private:
    void drawOrderHeader(const SplitOrder& order, int number);
    void drawProd(const Json& product);
    void drawTotalAndFee(const SplitOrder& order);
};
