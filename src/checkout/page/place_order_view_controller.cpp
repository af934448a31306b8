#include "checkout/page/place_order_view_controller.h"

#include "platform/core/pending.h"

void PlaceOrderViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    PENDING("PlaceOrderViewController::drawIt");
}
