#include "ui/labels/kelb_price_label.h"

#include "app/util/text_util.h"
#include "toolkit/text/label.h"
#include "toolkit/text/rich_text.h"

namespace {

constexpr int widestPrice = 200;

}  // namespace

KelbPriceLabel::KelbPriceLabel(const Json& prices, double x, double y) : View({x, y, 250, 20}) {
    const QString finalPrice = prices.safeString("format_final_price");
    lbFinalPrice_ = addSubview(make<Label>(QRectF(0, 0, widestPrice, height())));
    lbFinalPrice_->setCss("b14,#accent");
    lbFinalPrice_->setText(finalPrice);
    lbFinalPrice_->autoMaxWidth(widestPrice);
    setWidth(lbFinalPrice_->right());

    const QString listPrice = prices.safeString("format_products_price");
    if (listPrice != finalPrice && TextUtil::isNotEmpty(listPrice)) addSrcPrice(listPrice);
}

void KelbPriceLabel::addSrcPrice(const QString& price) {
    lbSrc_ = addSubview(make<Label>(QRectF(lbFinalPrice_->right() + 10, 0, 120, lbFinalPrice_->height())));
    lbSrc_->setCss("12,#9ba0a4");
    lbSrc_->setRichText(RichText(price, {.strikeThrough = true}));
    lbSrc_->autoMaxWidth(widestPrice);
    setWidth(lbSrc_->width());
}

void KelbPriceLabel::hideSrcPrice() {
    if (!lbSrc_) return;
    lbSrc_->removeFromSuperview();
    lbSrc_ = nullptr;
    setWidth(lbFinalPrice_->width());
}
