#pragma once

#include "checkout/page/place_order_segment_view.h"

class PlaceOrderSplitItem;

// The parcels of the order, under a title that also holds the way to another currency.
class PlaceOrderDetail : public PlaceOrderSegmentView {
public:
    void drawIt() override;
    // Stacks the parcels again, whose lists of shipping methods may have opened or closed.
    void resetSelfHeight();

private:
    void onNewPlaceOrderJson() override;
    void drawCurrencySwitcher();
    void drawSplitNumDesc();
    void drawOrders();
    void tapCurrency();

    Ref<View> header_, contents_;
    Ref<Label> currency_;
    QList<Ref<PlaceOrderSplitItem>> items_;
};
