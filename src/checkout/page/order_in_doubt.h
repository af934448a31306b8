#pragma once

#include "platform/core/callback.h"

class ViewController;

// For a change of the order, or its payment, whose answer was lost or will not be waited for. The shop may have made
// it, so whatever shows a total fetches it again before the customer can pay it.
void announceOrderInDoubt();

// For a screen that shows a total of the cart or the checkout: `doubt` runs at every change made elsewhere that can
// make it wrong, be it of the cart, an address, the currency or the account. When she is looking at the screen,
// `reload` follows a turn later, after all that belongs to the change: the screen loads its total anew unless it has
// done so by then. What brings it a total of its own is no such change: `ownTotal` is the name of that notification. A
// screen that loads at once at one of the others observes it after this call.
void onTotalInDoubt(ViewController& screen, const Callback<>& doubt, const Callback<>& reload,
                    const char* ownTotal = nullptr);
