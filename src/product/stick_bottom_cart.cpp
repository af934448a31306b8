#include "product/stick_bottom_cart.h"

#include "platform/core/pending.h"

StickBottomCart::StickBottomCart(QRectF frame) : View(frame) {
    PENDING("StickBottomCart::StickBottomCart");
}

void StickBottomCart::setStickBar(const Weak<ListStickBar>& stickBar) {
    PENDING("StickBottomCart::setStickBar");
}

void StickBottomCart::aniGoodToCart(const QString& imageUrl, const QString& accProdImgs, const Json& params) {
    PENDING("StickBottomCart::aniGoodToCart");
}
