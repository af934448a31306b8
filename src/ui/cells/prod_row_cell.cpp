/*
 * Lays a product out across the list, its texts beside its picture. The constructor fixes the
 * widths of picture and information area; setImageSize sets the heights and hangs price, stars and
 * buttons from the bottom of the row. In setProductPrice the length of the price decides where the
 * number sold starts and how much width it gets. setSold has to follow, as it checks its text
 * against that width.
 */
#include "ui/cells/prod_row_cell.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "home/wishes/wish_button.h"
#include "product/options/quick_buy.h"
#include "ui/style/decoration.h"
#include "ui/widgets/discount_tag_view.h"
#include "ui/widgets/star_view.h"

namespace {

constexpr int lineTag = -71;
constexpr double widestSold = 120;
constexpr double nameLineHeight = 20;
// What price, stars and buttons take of the row.
constexpr double heightBelowName = 50;

const AppEnvs& envs() {
    return *IContext::getCtx()->envs;
}

// Mirroring twice would undo it, so each filling starts from the left again.
void placeInReadingOrder(Label& label, double x, double width) {
    label.setFrame({x, label.y(), width, label.height()});
    label.setAlignment(Alignment::Left);
    label.rtlToParent();
}

}  // namespace

double ProdRowCell::heightFor(double imageHeight) {
    return std::max(imageHeight, nameLineHeight + heightBelowName);
}

ProdRowCell::ProdRowCell(QRectF frame) : ProdCell(frame, QSizeF(envs().prodRowWidth, 0), 30) {
    discountTag->setRight(image->right());

    // The 30 are a margin of 10 at both sides of the row and the gap of 10 after the picture: a
    // screen of 375 with a picture of 120 leaves 225.
    const double infoWidth = envs().screenWidth - 30 - image->width();
    infoContainer->setFrame({image->right() + 10, 0, infoWidth, 100});
    prodName->setFrame({0, 0, infoWidth, 40});
    prodName->setFont(Font(fontSize(14)));
    prodName->setColor({0x11, 0x11, 0x11});
    price->setFrame({0, 50, infoWidth, 20});
    srcPrice = infoContainer->addSubview(make<Label>(QRectF(100, 50, widestSold, 20)));
    srcPrice->setCss("10,#bbbbbb");
    addStars({0, 72});
    addButtons();
    line_ = infoContainer->addLine(100);
    line_->setTag(lineTag);

    content()->rtlChilds();
    infoContainer->rtlChilds();
}

void ProdRowCell::addButtons() {
    const QRectF button(0, 0, envs().cardRowBtnWidth, envs().cardRowBtnHeight);
    wishBtn = actionContainer->addSubview(WishButton::insideRow(button));
    buyBtn = actionContainer->addSubview(make<QuickBuy>(button.translated(button.width(), 0)));
    actionContainer->setSize({2 * button.width(), button.height()});
    actionContainer->setRight(infoContainer->width());
    actionContainer->setBottom(infoContainer->height());
}

void ProdRowCell::setProductPrice(const QString& text, float usdPrice) {
    const double room = infoContainer->width();
    // The last filling narrowed the label to its text; without its full width back, showPrice
    // would shrink a longer price to fit the old one.
    price->setWidth(room);
    showPrice(text, usdPrice, 16);

    const double priceWidth = std::min(textSize(text, price->font()).width(), room);
    placeInReadingOrder(*price, 0, priceWidth);
    const double soldX = priceWidth + 10;
    // With 225 of room, a price of 90 leaves 125, which is cut to 120, and a price of 200 leaves
    // 15. One that fills the room gets 0 here instead of a negative width.
    placeInReadingOrder(*srcPrice, soldX, std::clamp(room - soldX, 0.0, widestSold));
}

void ProdRowCell::setImageSize(int width, int height) {
    ProdCell::setImageSize(width, height);
    // The base class has put the picture back at the left, so it is mirrored anew.
    image->rtlToParent();
    const double bottom = heightFor(height);
    infoContainer->setHeight(bottom);
    price->setY(bottom - heightBelowName);
    // A row of 100 has its price at 50 and gives the name two lines, 40 in all; the lowest row,
    // 70, has it at 20 and gives one.
    prodName->setHeight(std::min(price->y(), 2 * nameLineHeight));
    srcPrice->setY(price->y());
    stars->setY(bottom - 28);
    actionContainer->setBottom(bottom);
    line_->setY(bottom);
}

void ProdRowCell::setSold(const QString& sold) {
    const bool isGiven = TextUtil::isNotEmpty(sold);
    srcPrice->setText(format("%@:%@", KQLanguage::get("SOLD"), isGiven ? sold : " "));
    srcPrice->setAlpha(Json(sold).toInt() != 0 ? 1 : 0);
    // Beside a long range of prices a part of the number would mislead.
    srcPrice->setHidden(textSize(srcPrice->text(), srcPrice->font()).width() > srcPrice->width());
}
