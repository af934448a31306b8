/*
 * Draws a check box with a title and a price for an extra that can be chosen per warehouse, and
 * sends the opposite choice when tapped. PlaceOrderSwitch does all the work; the insurance and
 * tariff classes only supply its offer.
 */
#include "checkout/shipping/place_order_insurance.h"

#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "checkout/page/order_wishes.h"
#include "checkout/page/place_order_segment_view.h"
#include "toolkit/controls/html_label.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

PlaceOrderSwitch::PlaceOrderSwitch(const Offer& offer, const QString& warehouse, const Weak<PlaceOrderDelegate>& page)
    : View({0, 0, double(Decoration::screenWidth()), 0}), offer_(offer), warehouse_(warehouse), page_(page) {
    setIdentifier(offer.field + u'-' + warehouse);
    addLineUp();
    drawCheckBox();
    // The price is placed first because the title gets the room it leaves. On a screen 375 wide, a
    // price of 50 starts at 315, and the title runs from 35 to 305.
    const auto price = addLabel({0, 0, 0, 36}, "14,black,fitWidth", offer.price);
    price->setRight(width() - 10);
    const auto title =
        addHtmlLabel(*this, {35, 10, price->x() - 45, 0}, "14,black,line0,fitHeight", KQLanguage::get(offer.titleKey));
    setHeight(title->bottom() + 10);
    onTap(this, &PlaceOrderSwitch::tapSwitch);
    rtlChilds();
}

void PlaceOrderSwitch::drawCheckBox() {
    holder_ = addSubview(make<View>(QRectF(0, Decoration::hairline(), 35, 35)));
    const auto box = holder_->addSubview(make<View>(QRectF(10, 10, 15, 15)));
    box->border(1, offer_.isChosen ? ShopLook::accent : ShopLook::faint, 2);
    // The mark shows the choice the view was built with. A tap does not change it here.
    if (!offer_.isChosen) return;
    const auto check = Decoration::addGlyph(*box, box->bounds(), Glyph::check, 14, ShopLook::accent);
    check->setAlignment(Alignment::Center);
}

void PlaceOrderSwitch::tapSwitch() {
    // The running spinner doubles as the lock against a second request. Without a warehouse there
    // is nothing to address the choice to.
    if (warehouse_.isEmpty() || holder_->isHasRunningSpin()) return;
    holder_->addSpinWithMaskWhite();
    // The key is worked out now and the spinner's view is held below, so neither callback needs
    // this switch when the reply comes.
    const auto didChange = [key = SplitOrder::choiceKey(warehouse_, offer_.field)] { OrderWishes::didChange(key); };
    const OrderChange change{.always = [holder = holder_] { holder->removeSpin(); }, .changed = didChange};
    // Sends the reverse of the present state, "0" for a chosen extra and "1" for one not chosen.
    KQCloud::changeByGet("/index.php?com=shopcart&t=" + offer_.action,
                         {{"warehouse", warehouse_}, {offer_.field, offer_.isChosen ? "0" : "1"}}, change.of(page_));
}

PlaceOrderInsurance::PlaceOrderInsurance(const SplitOrder& order, const Weak<PlaceOrderDelegate>& page)
    : PlaceOrderSwitch(
          {"ORDER.INSURANCE", order.insurancePrice(), order.usesInsurance(), "setCartInsurance", "useInsurance"},
          order.warehouse(), page) {}

PlaceOrderTariff::PlaceOrderTariff(const SplitOrder& order, const Weak<PlaceOrderDelegate>& page)
    : PlaceOrderSwitch(
          {"TARI.INSURANCE", order.tariffPrice(), order.usesTariff(), "setCartTariffInsurance", "useTariffInsurance"},
          order.warehouse(), page) {}
