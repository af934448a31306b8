#pragma once

#include "toolkit/view/view.h"

class ListStickBar;

// The cart button of the floating bar, with the count of the cart.
class StickBottomCart : public View {
public:
    // With this tag it offers itself as the place to which an added product flies.
    static constexpr int viewTag = -893;

    explicit StickBottomCart(QRectF frame);

    void setStickBar(const Weak<ListStickBar>& stickBar) { stickBar_ = stickBar; }
    void aniGoodToCart(const QString& imageUrl, const QString& accProdImgs, const Json& params);

private:
    void onNotifyCartNumChanged();
    void tapBottomCart();

    Weak<ListStickBar> stickBar_;
    Ref<View> cartIcon_;
    Ref<Label> lbCartNumber_;
};
