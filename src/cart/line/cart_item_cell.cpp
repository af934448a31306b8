/*
 * Lays out one line of the cart: a checkbox, a picture with its discount and sold-out marks, and a
 * column of texts, price, stepper and tools. Heights come from the product alone, so the list can
 * ask for them before a cell exists, and the cell later places its parts by the same figures. A
 * full update lays out everything for a new line, while a change of the line's own state redraws
 * just the checkbox, the stepper and the buttons. Taps go to the line or open the product.
 */
#include "cart/line/cart_item_cell.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "cart/cart_look.h"
#include "cart/line/cart_addition_info_view.h"
#include "cart/line/cart_cell_buttons.h"
#include "cart/line/cart_count_changer.h"
#include "cart/line/checkbox_view.h"
#include "platform/core/ratio.h"
#include "product/product_handler.h"
#include "routing/route_handler.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/view/reading_direction.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/style/shrunk_to_fit.h"
#include "ui/widgets/discount_tag_view.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double tickWidth = 40;
constexpr double top = 12;
constexpr double gap = 6;
constexpr double nameHeight = 34;
constexpr double tagHeight = 20;
constexpr double tagGap = 5;
constexpr double toolsHeight = 35;

double pictureWidth() {
    return IContext::getCtx()->envs->isIPhoneBig ? 100 : 70;
}

double columnX() {
    return tickWidth + pictureWidth() + 10;
}

double textWidth() {
    return Decoration::screenWidth() - columnX() - 10;
}

double heightOf(const QString& text, double fontSize) {
    // An empty text must give 0, so that a product without attributes leaves no blank line in the
    // column.
    return text.isEmpty() ? 0 : textSize(text, Font(fontSize), {textWidth(), 1000}).height();
}

// Of the line that the struck price and the tags share.
double secondLineHeight(const Json& product) {
    // The struck price decides the height when it is shown, and the tags beside it add nothing.
    // Without it the row is 20 high if there is a tag, the one for an invalid product included,
    // and otherwise 0.
    if (CartItemCell::isShowSrcPrice(product) && !product.kq_productPriceOriginal().isEmpty())
        return heightOf(product.kq_productPriceOriginal(), 16);
    return product.safeArray("product_tag").count() > 0 || !CartItemCell::isProdValid(product) ? tagHeight : 0;
}

// Where the parts of the column stand below its name. The height of the whole line follows from it.
struct ColumnRows {
    explicit ColumnRows(const Json& product)
        : attributesHeight(heightOf(ProductHandler::getAttributesDesc(product), 14)),
          second(attributes + attributesHeight + gap),
          price(second + secondLineHeight(product) + gap),
          stepper(price + 3),
          tools(stepper + CartCountChanger::stepperHeight + gap),
          bottom(tools + toolsHeight) {}

    const double attributes = nameHeight + gap;
    const double attributesHeight, second, price, stepper, tools, bottom;
};

}  // namespace

// For the bare product that ends at 131 this gives 12 + 131 + 7 = 150. The tip is not counted:
// `CartAdditionInfoView::heightFor` gives its share. Any change to the rows must go through
// `ColumnRows`, or the height and the drawn parts drift apart.
double CartItemCell::countCellHeight(const CartRow& row) {
    return top + ColumnRows(row.kq_item_product()).bottom + 7;
}

bool CartItemCell::isShowSrcPrice(const Json& product) {
    return product.kq_productPriceFinal() != product.kq_productPriceOriginal();
}

bool CartItemCell::isProdValid(const Json& product) {
    // Here false is no empty text.
    const Json valid = product["valid"];
    // An absent or empty value counts as valid, and a plain false does not. The test for a bool
    // keeps false from being taken for an empty value.
    return valid.toBool() || (!valid.isBool() && TextUtil::isEmpty(valid));
}

CartItemCell::CartItemCell(QRectF frame) : Cell(frame) {
    setSelectionStyle(SelectionStyle::None);
    setBackground(Qt::white);

    // The checkbox and the picture start without a place, because theirs depends on the height of
    // the column, which is known once a line is shown.
    checkBox_ = content()->addSubview(make<CheckboxView>(QRectF()));
    checkBox_->setIdentifier("CartSelect");
    checkBox_->onChange = {this, &CartItemCell::onChangeSelectedState};

    picture_ = content()->addSubview(make<ImageView>());
    picture_->setIdentifier("CartPicture");
    picture_->setMode(ContentMode::Fit);
    picture_->onTap(this, &CartItemCell::tapProdImg);
    discountTag_ = content()->addSubview(make<DiscountTagView>(QRectF(0, 0, 30, 32), 12));
    discountTag_->setUserInteraction(false);
    soldOut_ = content()->addIcon("ico_cart_soldOut", {0, 0, 50, 50});
    soldOut_->setIdentifier("CartSoldOut");
    soldOut_->setUserInteraction(false);

    addColumn();
    tip_ = content()->addSubview(make<CartAdditionInfoView>());
    content()->addLineToBottomPinned();
}

void CartItemCell::onChangeSelectedState(bool on) {
    CartLook::log(on ? "Product_Select" : "Product_UnSelect");
    line_->select(on);
}

void CartItemCell::addColumn() {
    column_ = content()->addSubview(make<View>());
    placeInReadingDirection(*column_, {columnX(), top, Decoration::screenWidth() - columnX(), 0});

    name_ = column_->addLabel({0, 0, textWidth(), nameHeight}, "14,black,line2");
    name_->setIdentifier("CartName");
    name_->onTap(this, &CartItemCell::tapProdName);
    attributes_ = column_->addLabel({0, 0, textWidth(), 0}, "14,#soft,line0");
    srcPrice_ = column_->addLabel({}, "16,#adadad");
    srcPrice_->setIdentifier("CartSrcPrice");
    finalPrice_ = column_->addLabel({}, "16,#ff7200");
    finalPrice_->setIdentifier("CartPrice");
    // The name and the attributes keep the x they have now, as later updates move the attributes
    // just up or down. The views added below get their places in `showTexts`.
    column_->rtlChilds();

    tagRow_ = column_->addSubview(make<View>());
    stepper_ = column_->addSubview(make<CartCountChanger>());
    constexpr double side = CartCellButton::side;
    toolRow_ = column_->addSubview(make<View>(QRectF(0, 0, 3 * side, toolsHeight)));
    buttons_ = {make<CartCellProdEditButton>(0), make<CartCellProdWishButton>(side),
                make<CartCellProdDelButton>(2 * side)};
    for (const Ref<CartCellButton>& button : std::as_const(buttons_)) toolRow_->addSubview(button);
    toolRow_->rtlChilds();
}

void CartItemCell::updateCellModel(const Ref<CartLine>& line) {
    line_ = line;
    // A line shown earlier may still call this cell. `showWork` reads `line_`, so such a call
    // merely redraws the present line.
    line->onChange = {this, &CartItemCell::showWork};
    const Json product = line->product();

    // Comes first because it places the tool row, whose bottom then fixes the tip, the checkbox
    // and the picture.
    showTexts(product);
    tip_->updateCellModel(line->row());
    // The bottom is counted from the top of the column. For the bare product the tip starts at 131
    // + 10 = 141, within the 150 of the row, and the height of the tip itself comes on top.
    tip_->setY(toolRow_->bottom() + 10);
    placeInReadingDirection(*checkBox_, {0, 0, tickWidth, toolRow_->bottom()});
    checkBox_->setDisabled(!isProdValid(product));
    showPicture(product.kq_productImageUrl());
    discountTag_->setDiscount(product.kq_discount());
    showSoldOut(line->row().isSoldOut());
    showWork();
}

void CartItemCell::showWork() {
    checkBox_->setOn(line_->isSelected());
    stepper_->updateCellModel(line_);
    for (const Ref<CartCellButton>& button : std::as_const(buttons_)) button->updateCellModel(line_);
}

void CartItemCell::showTexts(const Json& product) {
    const ColumnRows rows(product);
    name_->setText(product.kq_productName());
    attributes_->setText(ProductHandler::getAttributesDesc(product));
    attributes_->setY(rows.attributes);
    attributes_->setHeight(rows.attributesHeight);

    srcPrice_->setText(isShowSrcPrice(product) ? product.kq_productPriceOriginal() : "");
    srcPrice_->setCss("16,#adadad,hori");
    // Without a struck price the size is set to zero outright, so the tags start at the edge of
    // the column and not 10 further in.
    const QSizeF struck = srcPrice_->text().isEmpty() ? QSizeF(0, 0) : textSize(srcPrice_->text(), Font(16));
    placeInReadingDirection(*srcPrice_, {QPointF(0, rows.second), struck});
    showTags(product, {struck.isEmpty() ? 0 : struck.width() + 10, rows.second});

    // On a screen 375 wide with the 70 picture, the column starts at 120 and is 255 wide. The
    // stepper then stands at 255 - 98 - 15 = 142, and the price is shrunk to fit the 140 before
    // it.
    const double stepperX = column_->width() - stepper_->width() - 15;
    finalPrice_->setText(product.kq_productPriceFinal());
    finalPrice_->setFont(shrunkToFit(Font(16), finalPrice_->text(), stepperX - 2));
    placeInReadingDirection(*finalPrice_, {0, rows.price, stepperX - 2, 20});
    placeInReadingDirection(*stepper_, {QPointF(stepperX, rows.stepper), stepper_->size()});
    placeInReadingDirection(*toolRow_,
                            {QPointF(column_->width() - toolRow_->width() - gap, rows.tools), toolRow_->size()});
    column_->setHeight(rows.bottom);
}

// Tags that would leave the screen are made narrower, all alike.
void CartItemCell::showTags(const Json& product, QPointF origin) {
    tagRow_->removeAllSubviews();
    placeInReadingDirection(*tagRow_, {origin, QSizeF(textWidth() - origin.x(), tagHeight)});
    const QRectF frame(0, 0, 0, tagHeight);
    QList<Ref<Label>> tags;
    for (const QString& text : product["product_tag"].toTexts())
        tags.append(tagRow_->addLabel(frame, "14,#ffffff,#feb65b,4,fitWidth5,center", text));
    if (!isProdValid(product))
        tags.append(
            tagRow_->addLabel(frame, "14,#ffffff,#faint,4,fitWidth10,center", KQLanguage::get("CART.PROD.INVALID")));

    double needed = 0;
    for (const Ref<Label>& tag : std::as_const(tags)) needed += tag->width();
    // Three tags of 90 in a row of 245 have 245 - 2 * 5 = 235 to share, so each shrinks by 235 /
    // 270 to about 78. The upper bound keeps short tags from being stretched, and the lower one
    // prevents negative widths when the gaps alone overfill the row.
    const double scale = std::clamp(ratio(tagRow_->width() - tagGap * (tags.size() - 1), needed, 1), 0.0, 1.0);
    double x = 0;
    for (const Ref<Label>& tag : std::as_const(tags)) {
        placeInReadingDirection(*tag, {x, 0, tag->width() * scale, tagHeight});
        // A narrowed tag needs smaller type too. The 4 leaves a little room at its sides.
        if (scale < 1) tag->setFont(shrunkToFit(tag->font(), tag->text(), tag->width() - 4));
        x += tag->width() + tagGap;
    }
}

void CartItemCell::showPicture(const QString& url) {
    // A new address clears the old picture, so a reused cell does not show another product while
    // loading. With the same address the drawn picture stays, and it is asked for again just when
    // none has been drawn.
    const bool isNew = std::exchange(pictureUrl_, url) != url;
    if (isNew) picture_->setImage({});
    // Gives the frame a square place for now if there is no picture yet. The callback below
    // arranges it again when the proportions are known.
    arrangePicture();
    if (isNew || picture_->drawnImage().isEmpty())
        CartLook::showPicture(*picture_, url, {this, &CartItemCell::arrangePicture});
}

void CartItemCell::arrangePicture() {
    const QSizeF natural = picture_->drawnImage().size();
    const double room = toolRow_->bottom();
    const double slimness = natural.isEmpty() ? 1 : natural.height() / natural.width();
    // A picture of 200 by 300 at a width of 70 becomes 105 high. With the tool row ending at 131
    // the limit is 119, so it fits and starts at (131 - 105) / 2 = 13. One twice as high as wide
    // would need 140 and is held to 119.
    const double height = std::min(pictureWidth() * slimness, room - top);
    const QRectF frame(tickWidth, (room - height) / 2, pictureWidth(), height);
    placeInReadingDirection(*picture_, frame);
    placeInReadingDirection(*discountTag_,
                            {QPointF(frame.right() - discountTag_->width(), frame.y()), discountTag_->size()});
    soldOut_->setCenter(picture_->center());
}

void CartItemCell::showSoldOut(bool isSoldOut) {
    name_->setColor(isSoldOut ? ShopLook::quiet : Qt::black);
    attributes_->setColor(isSoldOut ? ShopLook::quiet : ShopLook::soft);
    finalPrice_->setColor(isSoldOut ? ShopLook::quiet : CartLook::orange);
    picture_->setAlpha(isSoldOut ? 0.1 : 1);
    // Reads the alpha just given to the picture, so it has to follow that line. A discount below 1
    // hides the tag whatever the stock.
    discountTag_->setAlpha(line_->product().kq_discount() < 1 ? 0 : picture_->alpha());
    // A sold-out line offers no checkbox, so it cannot be ticked from here. Both marks are set on
    // each update, since the cell may have shown a line in the other state.
    checkBox_->setHidden(isSoldOut);
    soldOut_->setHidden(!isSoldOut);
}

void CartItemCell::tapProdImg() {
    CartLook::log("Product_Image");
    // The product is read from the line at the time of the tap, so a reused cell opens what it
    // shows now.
    RouteHandler::openProdDetailFromJson(line_->product());
}

void CartItemCell::tapProdName() {
    CartLook::log("Product_Title");
    UIUtil::aniTextColor(name_, {0x00, 0x66, 0xc0});
    RouteHandler::openProdDetailFromJson(line_->product());
}
