/*
 * Shows one product of an order: picture, name, options, and the price with the quantity beside
 * it. The constructor places the fixed views and mirrors them once. show may be called again for
 * other products and works out the frames of price and quantity each time, so it has to mirror
 * these two itself.
 */
#include "orders/list/order_item_view.h"

#include "orders/order_actions.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"

OrderItemView::OrderItemView(QRectF frame) : View(frame) {
    picture_ = addSubview(make<ImageView>(QRectF(10, 10, 60, 60), Image(), ContentMode::Fit));
    picture_->setCss("2");
    picture_->setIdentifier("OrderItemPicture");
    picture_->onTap(this, &OrderItemView::tapItemRow);
    name_ = addLabel({80, 10, width() - 90, 30}, "12,#3D464A,line2");
    options_ = addLabel({80, 40, width() - 90, 30}, "12,#7b7f82,line2");
    price_ = addLabel({}, "12,#3D464A");
    quantity_ = addLabel({}, "9,#quiet");
    addLine(height() - Decoration::hairline());
    rtlChilds();
}

OrderItemView::~OrderItemView() = default;

void OrderItemView::show(const OrderItem& item) {
    item_ = item;
    picture_->setImageWithURL(item.imageUrl(), SpinnerStyle::Gray);
    name_->setText(item.name());
    options_->setText(item.options());

    // The price stands at 60 without an attribute, at 40 when the options are empty and at 68
    // below them otherwise. The options' text must be set before this. A price 40 wide puts the
    // quantity at 80 + 40 + 5 = 125.
    const double y = item.json["attribute"].isNothing() ? 60 : options_->text().isEmpty() ? 40 : 68;
    price_->setText(item.price());
    price_->setFrame({80, y, double(price_->currentTextWidth()), 20});
    quantity_->setText(item.quantity());
    quantity_->setFrame({price_->right() + 5, y, 50, 20});
    if (!isRTL()) return;
    price_->setFrame(toRtlFrame(price_));
    quantity_->setFrame(toRtlFrame(quantity_));
}

void OrderItemView::tapItemRow() {
    OrderActions::openProduct(item_);
}
