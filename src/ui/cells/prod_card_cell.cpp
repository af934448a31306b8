/*
 * Puts a product's picture on top and a strip of information of fixed height below it. The
 * constructor arranges the inside of the strip once; setImageSize then fits picture, strip and
 * bottom line to the product shown. A pad gets a taller strip with stars and a second button, so
 * stars and buyBtn stay null on a phone.
 */
#include "ui/cells/prod_card_cell.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "home/wishes/wish_button.h"
#include "platform/device/device.h"
#include "product/options/quick_buy.h"
#include "toolkit/pictures/image_view.h"
#include "ui/style/decoration.h"
#include "ui/widgets/discount_tag_view.h"

namespace {

constexpr int buttonWidth = 40;

double cardWidth() {
    return IContext::getCtx()->envs->prodCardWidth;
}

}  // namespace

int ProdCardCell::infoHeight() {
    return Device::current().isPad() ? 95 : 80;
}

ProdCardCell::ProdCardCell(QRectF frame) : ProdCell(frame, {cardWidth(), frame.height() - infoHeight()}, 50) {
    setClips(true);
    setBackground(Qt::white);
    discountTag->setRight(width());

    infoContainer->setFrame(QRectF(0, image->bottom(), cardWidth(), infoHeight()));
    prodName->setFrame({10, 5, cardWidth() - 20, 40});
    prodName->setFont(Font(fontSize(13)));
    prodName->setColor({0x66, 0x66, 0x66});
    addButtons();
    // The price ends where the buttons begin, so addButtons must have run: on a phone with a card
    // of 180 they start at 140, which leaves the price 130.
    price->setFrame({10, 40, actionContainer->x() - 10, 40});
    if (Device::current().isPad()) addStars({10, 70});
    // Mirroring needs the final frames, those of the stars included.
    infoContainer->rtlChilds();

    bottomLines_ = content()->addSubview(make<View>(QRectF(0, 0, width(), 2 * Decoration::hairline())));
    bottomLines_->addBottomShadowTwoLine();
    bottomLines_->setBottom(height());
}

void ProdCardCell::addButtons() {
    wishBtn = actionContainer->addSubview(WishButton::insideCard());
    if (Device::current().isPad()) buyBtn = actionContainer->addSubview(QuickBuy::cardNew());
    const double room = buyBtn ? 2 * buttonWidth : buttonWidth;
    actionContainer->setFrame(QRectF(cardWidth() - room, 0, room, infoHeight()));
}

void ProdCardCell::setProductPrice(const QString& text, float usdPrice) {
    showPrice(text, usdPrice, 18);
}

void ProdCardCell::setImageSize(int width, int height) {
    // A pad's columns are a little wider than its cards are measured; the picture grows to leave no blank edge.
    const int fullWidth = std::max(width, int(this->width()));
    // A width of 180 in a cell of 183 becomes 183, and the picture is then filled and clipped
    // instead of stretched.
    ProdCell::setImageSize(fullWidth, height);
    loadedImage()->setMode(fullWidth > width ? ContentMode::Fill : ContentMode::Stretch);
    loadedImage()->setClips(fullWidth > width);
    infoContainer->setY(height);
    bottomLines_->setBottom(this->height());
}
