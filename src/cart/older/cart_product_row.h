#pragma once

#include "cart/older/cart_block.h"

// One line of a split order: picture, name, options, price and quantity, above remove, edit and save for later.
class CartProductRow : public CartBlock {
public:
    CartProductRow(const Json& product, const Page& page);

private:
    double drawPicture();
    // These answer the y below what they drew.
    double drawName(View& info);
    double drawNotes(View& info, double y);
    double drawPrice(View& info, double y);
    void drawActions(View& bar);

    void tapRemoveProd();
    void tapEditProdAttrs() { openSelector(product_, true); }
    void tapSaveLaterProd();

    const Json product_;
    const QString cartId_;
};
