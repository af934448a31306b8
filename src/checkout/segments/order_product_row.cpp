/*
 * Lays out one product line from left to right: the picture, and beside it the name, the chosen
 * options, and a flow of tags, price and quantity that wraps. The flow's position is kept between
 * its labels, so they have to be added in reading order. Height and mirroring come last, once
 * everything is placed.
 */
#include "checkout/segments/order_product_row.h"

#include "app/core/kq_language.h"
#include "product/product_handler.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"

namespace {

constexpr double imageSide = 100;
constexpr double textX = imageSide + 20;
constexpr double lineHeight = 20;

}  // namespace

OrderProductRow::OrderProductRow(double width, const Json& product, const QStringList& tags) : View({0, 0, width, 0}) {
    drawImage(product.kq_productImageUrl());
    const double textWidth = width - textX - 10;
    const auto name = addLabel({textX, 10, textWidth, 34}, "14,black,line2", product.kq_productName());
    // The callback is looked up at the tap, so the owner can set it after construction.
    name->onTap(this, [this] { onNameTap(); });

    // Without chosen options this keeps height 0, and the flow begins 15 below the name.
    const auto options = addLabel({textX, name->bottom() + 5, textWidth, 0}, "14,#soft,line0");
    if (const QString chosen = ProductHandler::getAttributesDesc(product); !chosen.isEmpty()) {
        options->text("%@: %@", KQLanguage::get("SELECTED"), chosen);
        options->fitSizeHeight();
    }

    next_ = {textX, options->bottom() + 10};
    for (const QString& tag : tags) addToLastLine("14,#ffffff,#feb65b,4,fitWidth3,center", tag, 5);
    addToLastLine("14,#ff7200,fitWidth", product.kq_productPriceFinal(), 10);
    addToLastLine("14,#soft,fitWidth", format(isRTL() ? "%i x" : "x %i", product.intValueForKey("quantity")), 0);
    resizeHightToFitSubviews(10);
    rtlChilds();
}

void OrderProductRow::drawImage(const QString& url) {
    const auto image = addSubview(make<ImageView>(QRectF(10, 10, imageSide, imageSide)));
    image->setMode(ContentMode::Fit);
    image->onTap(this, [this] { onImageTap(); });
    const auto narrow = [image = image.get()](const ImageView::Loaded& loaded) {
        const QSizeF size = loaded.image.size();
        // Only a picture taller than wide is narrowed: 300 by 600 gives a width of 50.
        if (size.width() >= size.height()) return;
        image->setWidth(size.width() / size.height() * imageSide);
        if (!image->isRTL()) image->setCenterX(imageSide / 2);
    };
    image->setImageWithURL(url, {image, narrow}, SpinnerStyle::Gray);
}

void OrderProductRow::addToLastLine(const Style& style, const QString& text, double gapAfter) {
    const auto label = addLabel({next_, QSizeF(0, lineHeight)}, style, text);
    // A label already at the line's beginning stays there even if too wide, as another line would
    // give it no more room. In a row 320 wide, one from 250 to 330 passes 310 and moves down to x
    // 120.
    if (label->right() > width() - 10 && label->x() > textX) label->setOrigin({textX, label->bottom() + 5});
    next_ = {label->right() + gapAfter, label->y()};
}
