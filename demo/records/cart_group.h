#pragma once

#include "demo/request.h"

// The whole answer to a change of the order. The checkout and the one-page cart make the same changes, and each has its
// own.
using OrderReply = Json (*)(DemoCall&);

Json placeOrderReply(DemoCall& request);
// The one-page cart has no ticks and no cash on delivery: every row is selected and the fee dropped, so that it shows
// what a payment would be charged. Rows that cannot be ordered form a split order that nothing reaches.
Json groupReply(DemoCall& request);

// What the visitor has saved for later.
Json savedProductCards(DemoCall& request);
