#pragma once

#include "checkout/page/place_order_segment_view.h"

// The security seal beside a note on saved cards. No record changes it.
class PlaceOrderSafeTips : public PlaceOrderSegmentView {
public:
    void drawIt() override;

    // Opens the page on which the seal's vendor vouches for the shop. A tap on the note is only counted.
    static void tapMcafeeSec();

private:
    void tapSafeTipsLog();
};
