/*
 * Lays out a row 70 high: a check cell 50 wide, and beside it the picture, name and prices. A tap
 * on the cell turns the state round and reports it through onCheck, while a tap on the rest opens
 * the product's page if the owner asked for that. The look of the box is set in setToChecked()
 * alone, so box and isChecked_ agree.
 */
#include "product/options/accessory_row.h"

#include "app/util/text_util.h"
#include "routing/route_handler.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

AccessoryRow::AccessoryRow(const Json& accessory, bool opensItsPage)
    : View(QRectF(0, 0, Decoration::screenWidth(), 70)), accessory_(accessory) {
    addCheckCell();
    const Ref<View> information = addInformation();
    // The handler outlives the constructor's reference, so it captures an accessory of its own.
    if (opensItsPage) information->onTap([accessory] { RouteHandler::openProdDetailFromJson(accessory); });
    information->rtlChilds();
    rtlChilds();
    // Gives the box its first look, and so has to follow addCheckCell(), which creates box_.
    setToChecked(false);
}

// Does not call onCheck, so an owner can set the state from code without hearing back from its own
// change.
void AccessoryRow::setToChecked(bool checked) {
    isChecked_ = checked;
    box_->setText(checked ? QString(Glyph::check) : QString());
    box_->setBackground(checked ? QColor(0xfd, 0x53, 0x00) : QColor(Qt::white));
    box_->setBorder(checked ? 0 : 1, ShopLook::faint);
}

void AccessoryRow::addCheckCell() {
    const auto cell = addSubview(make<View>(QRectF(0, 0, 50, 70)));
    cell->setBackground(Qt::white);
    cell->setIdentifier("Accessory" + attrId());
    cell->onTap(this, &AccessoryRow::tapCheckView);
    box_ = Decoration::addGlyph(*cell, {15, 25, 20, 20}, Glyph::check, 12, Qt::white);
    box_->setAlignment(Alignment::Center);
}

void AccessoryRow::tapCheckView() {
    setToChecked(!isChecked_);
    // The state has changed by now, so a handler that asks isChecked() gets the new answer.
    onCheck(isChecked_);
}

Ref<View> AccessoryRow::addInformation() {
    const auto area = addSubview(make<View>(QRectF(50, 0, width() - 50, 70)));
    const auto picture = area->addSubview(make<ImageView>(QRectF(0, 10, 50, 50)));
    picture->setMode(ContentMode::Fit);
    picture->setImageWithURL(TextUtil::fixUrlEncode(accessory_["small_image"].toText()), SpinnerStyle::Gray);
    if (accessory_.safeIntKeyPath("is_gift") == 1) {
        constexpr QChar gift(0xf06b);
        const Ref<Label> badge = Decoration::addGlyph(*picture, {35, -5, 20, 20}, gift, 14, Qt::white);
        badge->setAlignment(Alignment::Center);
        badge->setBackground(QColor(0x5a, 0xbf, 0x41, 204));
        badge->setCornerRadius(10);
    }

    area->addLabel({60, 10, area->width() - 70, 30}, "12,black,line2", accessory_.kq_productName());
    const Ref<Label> price =
        area->addLabel({60, 43, 100, 20}, "b12,#accent", accessory_["format_final_price"].toText());
    // The price must have its final width before the next label is placed 5 points to the right of
    // it.
    price->autoMaxWidth(200);
    area->addLabel({price->right() + 5, 43, 50, 20}, "12,#aaaaaa,hori", accessory_["format_products_price"].toText())
        ->autoMaxWidth(200);
    return area;
}
