#include "promotions/hot_coupons_view_controller.h"

#include "platform/core/pending.h"

Ref<HotCouponsViewController> HotCouponsViewController::withSelectMode() {
    return PENDING("HotCouponsViewController::withSelectMode"), make<HotCouponsViewController>();
}
