#pragma once

#include "app/core/notify.h"
#include "checkout/page/place_order_delegate.h"

// For a change of the order, or its payment, whose answer was lost or will not be waited for. The shop may have made
// it, so whatever shows a total fetches it again before the customer can pay it.
inline void announceOrderInDoubt() {
    Notifications::post(Notify::placeOrderDirty);
    Notifications::post(Notify::shopcartStateNeedRefresh);
}
