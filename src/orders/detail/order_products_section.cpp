/*
 * Draws one row for each item of an order, with picture, name, options, price, quantity and a
 * button for writing about it. The constructor creates each row without a height; drawProd fills
 * it and sets the height from its contents. The line below, the mirroring and nextY therefore come
 * after drawProd.
 */
#include "orders/detail/order_products_section.h"

#include "app/core/kq_language.h"
#include "orders/order_actions.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

OrderProductsSection::OrderProductsSection(const OrderRecord& order) : OrderSection("PRODUCT.INFORMATION") {
    const QList<OrderItem> items = order.items();
    for (int index = 0; index < items.size(); ++index) {
        const auto row = addSubview(make<View>(QRectF(0, nextY, width(), 0)));
        drawProd(items[index], *row);
        if (index + 1 < items.size()) row->addLineDown();
        row->rtlChilds();
        nextY = row->bottom();
    }
    finish();
}

void OrderProductsSection::drawProd(const OrderItem& item, View& row) {
    constexpr double left = 80;
    const auto picture = row.addSubview(make<ImageView>(QRectF(10, 10, 60, 60), Image(), ContentMode::Fit));
    picture->setImageWithURL(item.imageUrl(), {}, {.retryFailed = true}, {}, SpinnerStyle::Gray);

    double y =
        row.addLabel({left, 10, width() - left - 20, 0}, "14,#3D464A,line0,fitHeight", item.name())->bottom() + 10;
    // Without options y stays where it is, and the price moves up directly below the name.
    if (const QString options = item.options(); !options.isEmpty())
        y = row.addLabel({left, y, width() - left - 5, 0}, "12,#7b7f82,line0,fitHeight", options)->bottom() + 4;
    const auto price = row.addLabel({left, y, 100, 20}, "12,#fc6700,fitWidth", item.price());
    const auto quantity = row.addLabel({price->right() + 5, y + 3, 120, 20}, "9,#7b7f82", item.quantity());

    // The rule clears both the picture, which ends at 70, and the text beside it, so it is never
    // higher than 80.
    const double ruleY = std::ceil(std::max(picture->bottom() + 10, quantity->bottom()));
    row.addLine(ruleY);
    // With the rule at 80 the button spans 90 to 115 and the row is 124 high.
    row.setHeight(addWriteButton(item, row, ruleY + 10)->bottom() + 9);
    row.onTap([item] { OrderActions::openProduct(item); });
}

Ref<Label> OrderProductsSection::addWriteButton(const OrderItem& item, View& row, double y) {
    // Either permission is enough; the colour and the tap handler both follow this one value.
    const bool isAllowed = item.mayWriteReview() || item.mayPostVideo();
    const QColor color = isAllowed ? ShopLook::accent : QColor(0xcdced2);
    const auto button =
        row.addLabel({0, y, 0, 25}, {12, color, "center", "fitWidth10"}, KQLanguage::get("LABEL.DETAIL.WRITE"));
    button->border(Decoration::hairline(), color, 2);
    // The label starts at 0 without a width and grows to its text, so it can be aligned to the
    // right only now.
    button->setRight(width() - 10);
    // The grey one takes the tap too, or the row would open the product.
    button->onTap(this, [this, item, isAllowed] {
        if (isAllowed) onWriteReview(item);
    });
    return button;
}
