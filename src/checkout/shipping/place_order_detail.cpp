/*
 * Shows the parcels of an order beneath a header with a currency switcher. The header is drawn
 * once, and each record replaces the note on the number of parcels and the parcels themselves.
 * items_ holds the same parcels as contents_, so that resetSelfHeight can restack them from the
 * inside out whenever one changes its height.
 */
#include "checkout/shipping/place_order_detail.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "checkout/shipping/place_order_split_item.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "user/currency/currency_handler.h"
#include "user/currency/currency_view_controller.h"

namespace {

constexpr QChar caretDown{0xf0d7};

}  // namespace

void PlaceOrderDetail::drawIt() {
    setBackground(Qt::white);
    header_ = addHeader("ic_order_ship.png", KQLanguage::get("SHIPPING.DETAILS"));
    header_->addLineUp();
    header_->rtlChilds();
    drawCurrencySwitcher();
    contents_ = addSubview(make<View>(QRectF(0, header_->bottom(), width(), 0)));
}

void PlaceOrderDetail::drawCurrencySwitcher() {
    const auto switcher = header_->addSubview(make<View>(QRectF(width() - 80, 0, 80, 40)));
    switcher->setIdentifier("OrderCurrency");
    switcher->onTap(this, &PlaceOrderDetail::tapCurrency);
    const auto box = switcher->addSubview(make<View>(QRectF(0, 10, 70, 20)));
    box->border(Decoration::hairline(), ShopLook::accent, 4);
    currency_ = box->addLabel({0, 0, 55, 20}, "12,black,center");
    Decoration::addGlyph(*box, {55, 0, 15, 20}, caretDown, 12, ShopLook::accent);
    box->rtlChilds();
    // The header's children were mirrored before the switcher was added, so the switcher has to
    // mirror its own place as well.
    switcher->rtlChildsThenSelfRtlToParent();
}

void PlaceOrderDetail::onNewPlaceOrderJson() {
    // Read again with each record, as she may have changed the currency since.
    currency_->setText(CurrencyHandler::usingCurrencyName());
    // Cleared together with the views, or resetSelfHeight would go on stacking parcels that are no
    // longer shown.
    items_.clear();
    contents_->removeAllSubviews();
    // With no parcel there is neither note nor list, and a grey band fills the place.
    if (record().orderNum() < 1) {
        drawGrayBand(*contents_);
    } else {
        drawSplitNumDesc();
        drawOrders();
    }
    resetSelfHeight();
}

void PlaceOrderDetail::drawSplitNumDesc() {
    const auto note = contents_->addSubview(make<View>(QRectF(0, 0, width(), 0)));
    note->addLabel({10, 10, width() - 20, 0}, "14,#quiet,line0,fitHeight",
                   format(KQLanguage::get("LABEL.SHOPCART.SPLIT"), record().orderNum()));
    note->resizeHightToFitSubviews();
    note->rtlChilds();
}

void PlaceOrderDetail::drawOrders() {
    // The number of parcels so far serves as the index, so they count from 0.
    for (const SplitOrder& order : record().splitOrders())
        items_.append(contents_->addSubview(make<PlaceOrderSplitItem>(order, int(items_.size()), delegate())));
}

void PlaceOrderDetail::resetSelfHeight() {
    // Parcels first, since contents_ is stacked by their heights and the segment's height is read
    // from the result.
    for (const auto& item : items_) item->reorderSubviews();
    contents_->reorderSubviews();
    setHeight(contents_->bottom());
}

void PlaceOrderDetail::tapCurrency() {
    IContext::getCtx()->rootNavController->push(CurrencyViewController::initWithShopcart());
}
