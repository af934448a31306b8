#pragma once

#include "cart/older/cart_block.h"

class ExpandedIcon;
struct CartGroup;

// The products saved for later, under a header that folds them; without any it has no height. It stays open or closed
// for the run, but is always open below an empty cart.
class CartSaveLaterView : public CartBlock {
public:
    CartSaveLaterView(const CartGroup& group, const Page& page);
    ~CartSaveLaterView() override;

private:
    void drawFoldingHeader();
    void drawRow(int index, const Json& product);
    void fitList(bool isOpen);

    void tapExpandSaveLater();
    void tapRemoveSavedProd(const Json& product);
    void tapMoveProdToCart(const QString& cartId);

    Ref<View> headerLine_, list_;
    Ref<ExpandedIcon> icon_;
};
