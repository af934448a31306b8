#pragma once

#include "checkout/page/place_order_segment_view.h"

class TextView;

// The amounts of the order, from the subtotal to the grand total. Those that do not apply are left out.
class PlaceOrderTotal : public PlaceOrderSegmentView {
public:
    void drawIt() override;

    // A field for a message to the shop, below the amounts. The place-order page shows none.
    void drawMemoInput();
    QString getPaymentMemo() const;

private:
    void onNewPlaceOrderJson() override;

    Ref<View> contents_;
    Ref<TextView> txtCartMemo_;
};
