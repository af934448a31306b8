#include "user/coupon_handler.h"

#include "platform/core/pending.h"

void CouponHandler::giveCouponFirstUse() {
    PENDING("CouponHandler::giveCouponFirstUse");
}
