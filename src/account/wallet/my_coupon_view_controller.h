#pragma once

#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_list.h"

class Segments;
class TicketTable;

// The customer's coupons in three lists: unused, used and expired. A tap copies a code.
class MyCouponViewController : public KelbViewController {
public:
    void viewDidLoad() override;

private:
    static constexpr int unusedList = 1;

    Ref<CloudFuture> askPage(int page, const Finish& finish);
    void onSegChange(int index);
    void takePage(const PagedList::Page& page);
    void renderCell(View& row, const Json& coupon);
    void viewHotCoupons();

    Ref<Segments> tabs_;
    Ref<TicketTable> tvCoupons_;
    // The rows of the former list stay until those of the chosen one have come.
    int currentList_ = unusedList;
    int shownList_ = unusedList;
    bool hasAsked_ = false;
};
