#include "product/page/stick_bottom_cart.h"

#include "platform/core/pending.h"
#include "routing/route_handler.h"

StickBottomCart::StickBottomCart(QRectF frame) : View(frame) {
    PENDING("StickBottomCart::StickBottomCart");
    setIdentifier("BottomCart");
    setContents(Image::named("bcart"), ContentMode::Center);
    onTap(this, [] { RouteHandler::goShopcart(); });
}

void StickBottomCart::setStickBar(const Weak<ListStickBar>& stickBar) {
    PENDING("StickBottomCart::setStickBar");
}

void StickBottomCart::aniGoodToCart(const QString& imageUrl, const QString& accProdImgs, const Json& params) {
    PENDING("StickBottomCart::aniGoodToCart");
}
