#pragma once

#include "checkout/page/place_order_segment_view.h"

// The grand total and the PLACE ORDER button, below the scrolling segments. It draws itself.
class PlaceOrderBottomBar : public PlaceOrderSegmentView {
public:
    static constexpr double barHeight = 55;

    void init() override;
    void drawIt() override;

    void startLoading();
    void removeLoading();

private:
    void onNewPlaceOrderJson() override;
    void updateTotalPrice(const QString& total);
    void updatePlaceOrderBtnState(bool enabled);
    void tapPlaceOrder();

    Ref<Label> btnPlaceOrder_;
    Ref<Label> lbTotalPrice_;
};
