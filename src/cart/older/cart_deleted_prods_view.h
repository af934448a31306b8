#pragma once

#include "cart/older/cart_block.h"

// The products removed during this visit. Each can be bought again.
class CartDeletedProdsView : public CartBlock {
public:
    explicit CartDeletedProdsView(const Page& page);

private:
    void drawRow(View& list, int index, const QString& cartId, const Json& product);

    void tapClearRemoved();
    void tapRebuy(const QString& cartId, const Json& product);
};
