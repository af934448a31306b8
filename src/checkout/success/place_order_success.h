#pragma once

#include "checkout/page/place_order_segment_view.h"

// Confirms a paid order, leads on to the order list, and shows the shop's banner for it. A guest for whom the payment
// made an account is logged in. Without a delegate nothing is reported.
class PlaceOrderSuccess : public PlaceOrderSegmentView {
public:
    explicit PlaceOrderSuccess(const Json& payResult) : payResult_(payResult) {}

    void drawIt() override;

private:
    void drawContents();
    void getPayedBanner();
    void drawPayedBanner(const Json& banner);
    void restack();
    void tapMyOrders();

    const Json payResult_;
    Ref<View> contents_;
};
