#pragma once

#include "toolkit/view/view.h"

struct CartRow;

// The shop's green tip below a line of the cart. Without one it has no height.
class CartAdditionInfoView : public View {
public:
    // What the tip adds to its row.
    static double heightFor(const CartRow& row);

    CartAdditionInfoView();

    void updateCellModel(const CartRow& row);

private:
    QString showingMsg_;
};
