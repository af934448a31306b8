/*
 * Draws one product of the wish drawer as a card, a wish row or a history row, and works out the
 * size that the list must reserve for it. Sizing comes first: it writes the picture's size into
 * the record, and the drawing reads it back from there. Both row looks share one drawing that
 * returns the place of the rightmost button, from which the other buttons are laid out leftwards.
 */
#include "home/wishes/drawer_product_cell.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "home/wishes/wish_button.h"
#include "platform/core/ratio.h"
#include "platform/json/record.h"
#include "product/options/quick_buy.h"
#include "promotions/btn_discount_watch.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/view_controller.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/cells/product_cells.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/style/shrunk_to_fit.h"
#include "ui/widgets/discount_tag_view.h"
#include "ui/widgets/star_view.h"

namespace {

constexpr double priceStripHeight = 30;
constexpr double rowImgWidth = 60;
constexpr double rowTextX = rowImgWidth + 10;
constexpr double buttonSide = 40;
constexpr QColor rowIconGray{0xaa, 0xaa, 0xaa};

// Two columns have three gaps: one at each side and one between. With a drawer of 300 and a
// spacing of 10 a card is (300 - 30) / 2 = 135 wide, and a slimness of 1.3 makes it 175 high, cut
// down from 175.5.
void assertHeightWidthItem(Json& product) {
    constexpr int columns = DrawerProductCell::cardColumnCount;
    const AppEnvs& envs = *IContext::getCtx()->envs;
    const double width = double(envs.rightWishWidth - (columns + 1) * envs.prodCardSpacing) / columns;
    product.set("width", width).set("height", std::trunc(width * KQUIHandler::pictureSlimness(product)));
}

QSizeF cardImageSize(const Json& product) {
    return QSizeF(product.intValueForKey("width"), product.intValueForKey("height"));
}

// A row's picture keeps the proportions of the card's picture: 135 by 175 becomes 60 by about
// 77.8.
double rowImageHeight(const Json& product) {
    const QSizeF image = cardImageSize(product);
    return rowImgWidth * ratio(image.height(), image.width(), 1);
}

void addPrice(View& parent, QRectF frame, const Json& product, int fontSize) {
    const auto price = parent.addSubview(make<Label>(frame));
    price->setText(productPriceText(product));
    // The text has to be set before this, as the font is chosen by how the price fits the frame's
    // width.
    price->setFont(shrunkToFit(Font(fontSize), price->text(), frame.width()));
    price->setColor(ShopLook::accent);
}

}  // namespace

QSizeF DrawerProductCell::sizeFor(Look look, Record& item) {
    assertHeightWidthItem(item.json);
    if (look == Look::WishCard) return cardImageSize(item.json) + QSizeF(0, priceStripHeight);
    // The 20 below the picture hold the dividing line, 5 under it, and the lower end of the
    // buttons, which reach 10 under it.
    return QSizeF(IContext::getCtx()->envs->rightWishWidth, rowImageHeight(item.json) + 20);
}

void DrawerProductCell::show(Look look, const Ref<Record>& item, const Ref<ViewController>& screen) {
    // The drawing methods take no product and read these two members, so both are set before the
    // switch.
    item_ = item;
    screen_ = screen;
    content()->removeAllSubviews();
    switch (look) {
        case Look::WishCard: cellForWishCard(); break;
        case Look::WishRow: cellForWishRow(); break;
        case Look::HistoryRow: cellForHistory(); break;
    }
    // Runs after the drawing, when all the children that it has to deal with are in place.
    content()->rtlChilds();
}

void DrawerProductCell::cellForWishCard() {
    setBackground(Qt::white);
    const QSizeF image = cardImageSize(item_->json);
    addPicture(image);
    // The strip under the picture is shared: on a card 135 wide the button starts at 95, and the
    // price gets the 85 between 10 and there.
    const double buttonX = image.width() - buttonSide;
    addPrice(*content(), {10, image.height(), buttonX - 10, priceStripHeight}, item_->json, 12);
    addQuickBuy({buttonX, image.height(), buttonSide, priceStripHeight}, {0xcc, 0xcc, 0xcc});
    content()->addBottomShadowTwoLine();
}

QRectF DrawerProductCell::drawRow(int priceFontSize) {
    const Json product = item_->json;
    const double imageHeight = rowImageHeight(product);
    const double textWidth = width() - rowTextX;
    addPicture({rowImgWidth, imageHeight});
    content()
        ->addSubview(make<Label>(QRectF(rowTextX, 0, textWidth, 20)))
        ->css("12,black,line1", "%@", product.kq_productName());
    addPrice(*content(), {rowTextX, 20, textWidth, 20}, product, priceFontSize);
    // The score is a debugging aid and is drawn only at debug levels above 10.
    if (IContext::debugLevel() > 10) {
        const QRectF frame(rowImgWidth - 20, imageHeight - 22, textWidth, 20);
        showProductScore(*content()->addSubview(make<StarView>(frame)), product);
    }
    content()->addLine(rowTextX, imageHeight + 5, textWidth, Decoration::hairline(), "#d8dde0");
    return {width() - buttonSide, imageHeight - 30, buttonSide, buttonSide};
}

void DrawerProductCell::cellForHistory() {
    addQuickBuy(drawRow(10).translated(0, -5), rowIconGray);
}

void DrawerProductCell::cellForWishRow() {
    // The buttons go from right to left in steps of 40. In a cell 300 wide the heart is at 260,
    // quick buy at 220 and the discount watch at 180.
    const QRectF last = drawRow(14);
    const auto heart = content()->addSubview(WishButton::insideRow(last));
    heart->setIdentifier("WishRowHeart");
    heart->setCellProd(item_->json);
    addQuickBuy(last.translated(-buttonSide, 0), rowIconGray);
    // It gets the record itself rather than its JSON, so it shares the "price_alert" that the list
    // changes.
    content()->addSubview(make<BtnDiscountWatch>(last.translated(-2 * buttonSide, 0)))->setCellProd(item_);
}

void DrawerProductCell::addPicture(QSizeF size) {
    const QString address = TextUtil::fixUrlEncode4ImageUrl(item_->json.safeString("image_url"));
    content()->addSubview(make<ImageView>(QRectF({}, size)))->setImageWithURL(address, SpinnerStyle::Gray);
    // A product without a discount gets no tag. Otherwise the tag fills the last 22 of the
    // picture's width, at the top.
    if (const float discount = item_->json.floatValueForKey("discount"); discount > 0)
        content()->addSubview(make<DiscountTagView>(QRectF(size.width() - 22, 0, 22, 24), 7))->setDiscount(discount);
}

void DrawerProductCell::addQuickBuy(QRectF frame, QColor color) {
    content()->addSubview(make<QuickBuy>(frame, color))->setCellProd(item_, screen_.ref());
}
