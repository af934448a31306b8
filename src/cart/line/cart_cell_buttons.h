#pragma once

#include "cart/line/cart_line.h"
#include "toolkit/view/view.h"

// One of the three glyphs below a line of the cart. It shows a spinner while the line has its work under way.
class CartCellButton : public View {
public:
    static constexpr double side = 37;

    virtual void updateCellModel(const Ref<CartLine>& line);

protected:
    CartCellButton(double x, const char* identifier, QChar glyph, CartLine::Work work);

    Ref<CartLine> line_;
    Ref<Label> glyph_;

private:
    const CartLine::Work work_;
};

// Opens the option selector for the line.
class CartCellProdEditButton : public CartCellButton {
public:
    explicit CartCellProdEditButton(double x);

    void tapEditProd();
};

// Changes once the shop has agreed, together with all other hearts of the product.
class CartCellProdWishButton : public CartCellButton {
public:
    explicit CartCellProdWishButton(double x);

    void updateCellModel(const Ref<CartLine>& line) override;
    bool isAddedWishList() const { return isAddedWishList_; }
    void setIsAddedWishList(bool saved);
    void tapWish();

private:
    bool shows(const QString& productId) const;

    bool isAddedWishList_ = false;
};

// Asks, then removes the line.
class CartCellProdDelButton : public CartCellButton {
public:
    explicit CartCellProdDelButton(double x);

    void tapRemoveProd();
};
