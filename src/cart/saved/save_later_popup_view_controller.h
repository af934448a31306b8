#pragma once

#include "ui/base/kelb_view_controller.h"

class SavedProductList;

// The sheet that offers the saved products over the cart. It shrinks with each one moved, and closes after the last.
class SaveLaterPopupViewController : public KelbViewController {
public:
    explicit SaveLaterPopupViewController(const Json& products) : products_(products) {}

    void viewDidLoad() override;

    int dialogHeight();
    bool isMovedToCart() const { return isMovedToCart_; }
    void tapDone();

private:
    void drawWarnTitle();
    int countHeight(int productCount) const;
    void didMoveProduct();
    void resetWinHeight();

    const Json products_;
    Ref<SavedProductList> list_;
    double titleHeight_ = 0;
    bool isMovedToCart_ = false;
};
