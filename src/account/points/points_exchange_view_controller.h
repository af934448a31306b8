#pragma once

#include "ui/base/kelb_view_controller.h"

class PagedTable;

// The customer's balance of points, and the coupons that can be had for them.
class PointsExchangeViewController : public KelbViewController {
public:
    void viewDidLoad() override;

private:
    void drawBalance();
    void showBalance();
    void drawOffer(View& row, const Json& offer);
    void askToExchange(const Json& offer);
    void exchange(const Json& offer);
    void countAnew();

    Ref<Label> balance_;
    Ref<PagedTable> offers_;
};
