/*
 * Draws a bell button that shows whether the product has a price alert, and switches the alert on
 * a tap. The first state comes from ProductPriceWatcher; later ones come from notifications, which
 * PriceAlerts::change() also posts for the view's own taps. Every change of state ends in
 * drawItRegister(), which stores the flag and builds the button anew.
 */
#include "promotions/price_alert_view.h"

#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "product/product_price_watcher.h"
#include "promotions/price_alerts.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

namespace {

constexpr QChar bell(0xf0a2);
constexpr QChar filledBell(0xf0f3);

}  // namespace

PriceAlertView::PriceAlertView(const Json& product)
    : View(QRectF(0, 0, Decoration::screenWidth(), 32)), product_(product) {
    button_ = addSubview(make<View>());
    button_->setIdentifier("ProdPriceAlert");
    button_->onTap(this, &PriceAlertView::tapAlert);
    drawItRegister(ProductPriceWatcher::isProdSub(product.kq_productId()));

    Notifications::observe(Notify::wishAddPriceAlert, this, &PriceAlertView::onNotifyWishAddPriceAlert);
    Notifications::observe(Notify::wishRemovePriceAlert, this, &PriceAlertView::onNotifyWishRemovePriceAlert);
    // A product that leaves the wish list loses its alert look as well.
    Notifications::observe(Notify::wishProductRemoved, this,
                           [this](const ProductOrId& removed) { follow(removed.id(), false); });
}

void PriceAlertView::onNotifyWishRemovePriceAlert(const Json& cancelled) {
    follow(cancelled.kq_productId(), false);
}

void PriceAlertView::onNotifyWishAddPriceAlert(const Json& set) {
    follow(set.kq_productId(), true);
}

void PriceAlertView::drawItRegister(bool isRegistered) {
    isRegistered_ = isRegistered;
    const QColor color = isRegistered ? ShopLook::accent : ShopLook::soft;
    button_->removeAllSubviews();
    button_->setFrame({10, 4, 0, 26});
    button_->border(1, isRegistered ? ShopLook::accent : Decoration::hairlineColor, 13);
    Decoration::addGlyph(*button_, {8, 0, 16, 26}, isRegistered ? filledBell : bell, 12, color)
        ->setAlignment(Alignment::Center);
    const auto text = button_->addLabel({28, 0, 0, 26}, {12, color, "fitWidth"},
                                        KQLanguage::get(isRegistered ? "PRICE.ALERT.IS.SET" : "PRICE.ALERT.SET"));
    // The button gets its width from the text, which starts at 28 and has 12 after it: a text 80
    // wide makes a button of 120.
    button_->setWidth(text->right() + 12);
    // Mirroring for right-to-left languages depends on the width, so it comes last.
    button_->rtlChildsThenSelfRtlToParent();
}

void PriceAlertView::tapAlert() {
    // The spinner marks a request under way, so further taps are dropped until the button is drawn
    // again.
    if (button_->isHasRunningSpin()) return;
    button_->addSpinAndHideSubs();
    // Fixed at the time of the tap, because a notification may change `isRegistered_` before the
    // callback runs.
    const bool sets = !isRegistered_;
    // The hearts are told also when the page has been left meanwhile.
    PriceAlerts::change(product_, currentWarehouse_, sets, [view = weak(this), product = product_, sets] {
        // Draws the stored state again to bring back the hidden content. After a refusal or a lost
        // answer that is still the state from before the tap, unless a notification has changed it
        // meanwhile.
        if (view) view->drawItRegister(view->isRegistered_);
        // An agreed alert is registered with the watcher before this callback runs, so the check
        // keeps a refused one from being announced as a wish.
        if (sets && ProductPriceWatcher::isProdSub(product.kq_productId()))
            Notifications::post(Notify::wishProductAdded, product);
    });
}

void PriceAlertView::follow(const QString& productId, bool isRegistered) {
    // The notifications concern any product, so those about others are passed over.
    if (productId == product_.kq_productId()) drawItRegister(isRegistered);
}
