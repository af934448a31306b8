#pragma once

#include "demo/records/cart.h"

// The card of a row's product with the row's own picture and price, and with "cart_id", "cart_warehouse", "quantity",
// "attributes" and "format_original_price". Absent when the shop no longer sells it.
Json cartProductCard(DemoCall& request, const DemoCartRow& row);

// The visitor's whole cart, with which every change of it is answered. What has sold out is unselected first.
Json cartRecord(DemoCall& request);
