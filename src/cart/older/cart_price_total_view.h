#pragma once

#include "cart/older/cart_block.h"

struct PlaceOrderRecord;

// The amounts of the one-page cart, its grand total, and the memo that goes with the payment.
class CartPriceTotalView : public CartBlock {
public:
    CartPriceTotalView(const PlaceOrderRecord& cart, const Page& page);
};
