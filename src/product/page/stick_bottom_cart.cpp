/*
 * Shows the cart icon with a badge for the number of pieces, and opens the cart on a tap. The
 * number is read anew from the user at construction, on each cartNumChanged notification and
 * through the callback given to a flight, so the view keeps no count of its own.
 */
#include "product/page/stick_bottom_cart.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "product/page/cart_flight.h"
#include "routing/route_handler.h"
#include "toolkit/motion/animation.h"
#include "toolkit/pictures/image.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "ui/base/list_stick_bar.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"

namespace {

// The badge grows to the left with its digits. Its right edge is at 48 for one or two digits (36 +
// 12, 32 + 16) and at 50 from three on (28 + 22, 18 + 32).
QRectF badgeFrame(int count) {
    if (count >= 1000) return {18, 2, 32, 12};
    if (count >= 100) return {28, 2, 22, 12};
    if (count >= 10) return {32, 2, 16, 12};
    return {36, 2, 12, 12};
}

}  // namespace

StickBottomCart::StickBottomCart(QRectF frame) : View(frame) {
    setIdentifier("BottomCart");
    setTag(viewTag);
    cartIcon_ = addSubview(make<View>(QRectF(11, 10, 24, 20)));
    cartIcon_->setContents(Image::named("bcart"), ContentMode::Center);
    lbCartNumber_ = addLabel(badgeFrame(0), "b9,white,#accent,center,2,hide");
    lbCartNumber_->setIdentifier("BottomCartNumber");
    // Called once by hand, because the observer below reports only later changes.
    onNotifyCartNumChanged();
    Notifications::observe(Notify::cartNumChanged, this, &StickBottomCart::onNotifyCartNumChanged);
    onTap(this, &StickBottomCart::tapBottomCart);
}

void StickBottomCart::aniGoodToCart(const QString& imageUrl, const QString& accProdImgs, const Json&) {
    const CartFlight flight{IContext::getCtx()->rootNavController->view(),
                            cartIcon_,
                            lbCartNumber_,
                            {this, &StickBottomCart::onNotifyCartNumChanged}};
    flight.start(imageUrl, accProdImgs);
}

void StickBottomCart::onNotifyCartNumChanged() {
    const int count = IContext::getCtx()->user->shopcartNum;
    lbCartNumber_->setText(QString::number(count));
    // An empty cart hides the badge at once, without a fade or a flip.
    if (count <= 0) return lbCartNumber_->setAlpha(0);
    lbCartNumber_->setFrame(badgeFrame(count));
    animate(0.5, [this] { lbCartNumber_->setAlpha(1); });
    UIUtil::flip(lbCartNumber_);
}

void StickBottomCart::tapBottomCart() {
    // The bar is held weakly and may be unset or gone; then the tap is not logged but still opens
    // the cart.
    if (stickBar_) KQAnalytics::logEvent(stickBar_->getAnalyPage(), "StickBar_Cart");
    UIUtil::aniBgOnDark(this);
    RouteHandler::goShopcart();
}
