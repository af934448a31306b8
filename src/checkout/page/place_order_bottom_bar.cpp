#include "checkout/page/place_order_bottom_bar.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "toolkit/text/label.h"

namespace {

constexpr QColor orange{0xff, 0x72, 0x00};

}  // namespace

void PlaceOrderBottomBar::init() {
    PlaceOrderSegmentView::init();
    setFrame({0, IContext::getCtx()->envs->screenHeightNoNavBar - barHeight, width(), barHeight});
    drawIt();
}

void PlaceOrderBottomBar::drawIt() {
    setBackground(Qt::white);
    addLineUp();
    btnPlaceOrder_ =
        addLabel({0, 0, 0, barHeight}, {18, "#ffffff", orange, "fitWidth30", "center"}, KQLanguage::get("PLACE.ORDER"));
    btnPlaceOrder_->setRight(width());
    btnPlaceOrder_->setIdentifier("PlaceOrder");
    btnPlaceOrder_->onTap(this, &PlaceOrderBottomBar::tapPlaceOrder);
    lbTotalPrice_ = addLabel({10, 0, 0, barHeight}, {20, orange});
    lbTotalPrice_->setIdentifier("PlaceOrderTotal");
    rtlChilds();
}

void PlaceOrderBottomBar::startLoading() {
    btnPlaceOrder_->addWhiteSpinWithMask(orange);
}

void PlaceOrderBottomBar::removeLoading() {
    btnPlaceOrder_->removeSpin();
}

void PlaceOrderBottomBar::onNewPlaceOrderJson() {
    updateTotalPrice(record().cartAmount());
    updatePlaceOrderBtnState(!record().splitOrders().isEmpty());
}

void PlaceOrderBottomBar::updateTotalPrice(const QString& total) {
    lbTotalPrice_->setText(total);
    // No digit may hide behind the button.
    lbTotalPrice_->autoFontSizeFix(int(width() - btnPlaceOrder_->width() - 15), 20);
    lbTotalPrice_->fitWidth();
    // A link may have changed the language since the bar was drawn.
    const bool isMirrored = btnPlaceOrder_->x() <= 0;
    if (isMirrored) lbTotalPrice_->setRight(width() - 10);
}

void PlaceOrderBottomBar::updatePlaceOrderBtnState(bool enabled) {
    btnPlaceOrder_->setUserInteraction(enabled);
    btnPlaceOrder_->setBackground(enabled ? orange : QColor(0xaa, 0xaa, 0xaa));
}

void PlaceOrderBottomBar::tapPlaceOrder() {
    IContext::debugLog("tap checkout");
    if (delegate()) delegate()->doPlaceOrder();
}
