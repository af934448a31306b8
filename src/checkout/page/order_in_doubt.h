#pragma once

#include "app/core/notify.h"
#include "checkout/page/place_order_delegate.h"

// For a change of the order, or its payment, whose answer was lost or will not be waited for. The shop may have made
// it, so whatever shows a total fetches it again before the customer can pay it.
void announceOrderInDoubt();

// For a screen that shows a total of the cart or the checkout: `doubt` runs at every change made elsewhere that can
// make it wrong, be it of the cart, an address, the currency or the account. What brings the screen a total of its own
// is no such change: `ownTotal` is the name of that notification. A screen that loads at once at one of the others
// observes it after this call, so that the load has the last word.
void onTotalInDoubt(const Counted* screen, const Callback<>& doubt, const char* ownTotal = nullptr);
