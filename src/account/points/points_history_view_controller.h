#pragma once

#include "ui/base/kelb_view_controller.h"

// The points that the customer has earned and spent. A coupon bought with them can be put on the cart or taken off it.
class PointsHistoryViewController : public KelbViewController {
public:
    void viewDidLoad() override;

private:
    void addCouponButtons(View& row, const Json& booking);
    void close();
};
