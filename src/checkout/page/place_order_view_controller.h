#pragma once

#include "checkout/page/place_order_delegate.h"
#include "checkout/page/place_order_record.h"
#include "ui/base/kelb_view_controller.h"

// The checkout of the cart: `make<PlaceOrderViewController>(reply.result())`.
class PlaceOrderViewController : public KelbViewController, public PlaceOrderDelegate {
public:
    explicit PlaceOrderViewController(const Json& placeOrderJson) : record_{placeOrderJson} {}

    void viewDidLoad() override;

    const PlaceOrderRecord& record() const { return record_; }

private:
    PlaceOrderRecord record_;
};
