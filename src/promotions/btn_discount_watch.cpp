#include "promotions/btn_discount_watch.h"

#include "app/core/notify.h"
#include "platform/core/notifications.h"
#include "platform/json/record.h"
#include "promotions/price_alerts.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

BtnDiscountWatch::BtnDiscountWatch(QRectF frame) : View(frame) {
    setIdentifier("PriceAlert");
    bell_ = Decoration::addGlyph(*this, bounds(), {}, 14, {});
    bell_->setAlignment(Alignment::Center);
    onTap(this, &BtnDiscountWatch::toggle);
    Notifications::observe(Notify::wishAddPriceAlert, this, [this](const Json& product) { takeChange(product, true); });
    Notifications::observe(Notify::wishRemovePriceAlert, this,
                           [this](const Json& product) { takeChange(product, false); });
    showState();
}

void BtnDiscountWatch::setCellProd(const Ref<Record>& product) {
    product_ = product;
    showState();
}

bool BtnDiscountWatch::isOn() const {
    return product_ && product_->json.safeIntKeyPath("price_alert") == 1;
}

void BtnDiscountWatch::toggle() {
    if (!product_ || asked_ == product_) return;
    asked_ = product_;
    showState();
    PriceAlerts::change(product_->json, {}, !isOn(), {this, [this, product = product_] {
                                                          if (asked_ == product) asked_ = nullptr;
                                                          showState();
                                                      }});
}

void BtnDiscountWatch::takeChange(const Json& product, bool isOn) {
    if (!product_ || product_->json.kq_productId() != product.kq_productId()) return;
    product_->json.set("price_alert", int(isOn));
    showState();
}

void BtnDiscountWatch::showState() {
    constexpr QChar filledBell(0xf0f3), emptyBell(0xf0a2);
    bell_->setText(isOn() ? filledBell : emptyBell);
    bell_->setColor(isOn() ? ShopLook::accent : QColor(0xaa, 0xaa, 0xaa));
    bell_->setAlpha(asked_ && asked_ == product_ ? 0.4 : 1);
}
