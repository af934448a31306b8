/*
 * Shows products as a sideways row of reusable cards, each with a picture, a name, a price and a
 * heart. The view keeps the products and is the delegate of the list, which asks it for a card by
 * index. A tap travels from the card's picture through `onOpen` to `tapProdImg`, which logs the
 * event and opens the product.
 */
#include "cart/empty/hori_card_prods_view.h"

#include "analytics/kq_analytics.h"
#include "cart/cart_look.h"
#include "home/wishes/wish_button.h"
#include "platform/device/device.h"
#include "routing/route_handler.h"
#include "toolkit/pictures/image_view.h"
#include "ui/style/decoration.h"
#include "ui/style/shrunk_to_fit.h"

namespace {

constexpr auto cardId = "ProductCard";
constexpr double rowHeight = 40;

// A square picture with two rows of 40 below it, the name above the price and the heart. At a side
// of 130 that makes 210, the item height the strip gives on devices other than a pad.
class SmallProductCard : public Cell {
public:
    explicit SmallProductCard(QRectF frame) : Cell(frame) {
        const double side = width();
        setBorder(Decoration::hairline(), {0xe5, 0xe5, 0xe5});
        picture_ = content()->addSubview(make<ImageView>(QRectF(0, 0, side, side)));
        picture_->setIdentifier("StripPicture");
        picture_->setMode(ContentMode::Fit);
        // Calls whatever `onOpen` holds at the moment of the tap, since it is set after
        // construction and replaced with each product.
        picture_->onTap(this, [this] { onOpen(); });
        name_ = content()->addLabel({10, side, side - 20, rowHeight}, "12,black,line2");
        // At a side of 130 the price takes 80 from x 10, and the heart fills the last 40 up to the
        // edge.
        price_ = content()->addLabel({10, name_->bottom(), side - 10 - rowHeight, rowHeight}, "b14,#accent");
        heart_ = content()->addSubview(WishButton::insideRow({price_->right(), price_->y(), rowHeight, rowHeight}));
        content()->rtlChilds();
    }

    void show(const Json& product) {
        CartLook::showPicture(*picture_, product.kq_productImageUrl());
        name_->setText(product.kq_productName());
        price_->setText(product.kq_productPriceFinal());
        // Starts from 14 again each time, or a reused card would keep the small type of an earlier
        // long price.
        price_->setFont(shrunkToFit(Font::bold(14), price_->text(), price_->width()));
        heart_->setCellProd(product);
    }

    Callback<> onOpen;

private:
    Ref<ImageView> picture_;
    Ref<Label> name_, price_;
    Ref<WishButton> heart_;
};

}  // namespace

HoriCardProdsView::HoriCardProdsView(const Json& products, double imageHeight, const QString& openProdEventName)
    : View(QRectF(0, 0, Decoration::screenWidth(), imageHeight + 100)),
      products_(products),
      openProdEventName_(openProdEventName) {
    setBackground(Qt::white);
    const auto layout = make<Strip>();
    layout->insets = {10, 5, 5, 10};
    layout->itemSize = {imageHeight, imageHeight + (Device::current().isPad() ? 95 : 80)};

    const auto list = addSubview(make<CollectionView>(bounds(), layout));
    list->setIdentifier("ProductStrip");
    list->setClips(false);
    list->setIndicators(false);
    list->registerCell<SmallProductCard>(cardId);
    list->setDelegate(this);
    list->rtlToParent();
}

void HoriCardProdsView::tapProdImg(const Json& product) {
    KQAnalytics::logEvent(openProdEventName_);
    RouteHandler::openProdDetailFromJson(product);
}

Ref<Cell> HoriCardProdsView::itemCell(CollectionView& list, int index) {
    const auto card = list.dequeue<SmallProductCard>(cardId, index);
    card->show(products_.at(index));
    // A dequeued card may have shown another product, so both its content and its tap are set
    // here. `products_` never changes, so the index stays good.
    card->onOpen = {this, [this, index] { tapProdImg(products_.at(index)); }};
    return card;
}
