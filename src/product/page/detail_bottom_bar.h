#pragma once

#include "toolkit/view/view.h"

// The bar at the bottom of the product page: the menu, the button that buys, and the cart with its count.
class DetailBottomBar : public View {
public:
    static constexpr double barHeight = 50;

    // It springs up into its place. The address is the product's, for the live chat.
    DetailBottomBar(const QString& productUrl, const QString& buyText);

    void setBuyText(const QString& text);
    // Orange, or grey and deaf.
    void updateBuyCartState(bool enabled);
    void updateBuyCartStatePreOrder();
    void updateBuyCartStatePreSell();
    Callback<> onBuy;

    void aniGoodToCart(const QString& imageUrl, const QString& accProdImgs);

private:
    void addBuyButton();
    void addCart();
    void addMenuButtons();
    Ref<View> addGlyphButton(double x, QChar glyph, const Action& action);
    void updateCartNum();

    void tapBottomOption();
    void tapBottomLiveChat();

    const QString productUrl_;
    Ref<View> btnAddToCart_, cartIcon_;
    Ref<Label> btnAddToCartLabel_, lbCartNumber_;
};
