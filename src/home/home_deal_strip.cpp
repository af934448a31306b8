/*
 * Draws a grey band, a header with a title and a link to the whole list, and below them a grid of
 * product cells. init builds the fixed parts and then calls updateProds, which replaces the cells
 * and fits the height of the strip to them. For each cell drawProduct places picture and price and
 * asks the derived class, through drawDetails, for the line under the price.
 */
#include "home/home_deal_strip.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "platform/device/device.h"
#include "routing/route_handler.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/labels/kelb_label.h"
#include "ui/widgets/kelb_prod_img_view.h"

namespace {

constexpr double bandHeight = 10;
constexpr double headerHeight = 45;
constexpr double headerMargin = 10;
constexpr int longestTitle = 200;
constexpr double captionHeight = 45;
constexpr double lineHeight = 20;

// A text of the table that is fitted and placed again when the language changes.
class HeaderLabel : public KelbLabel {
public:
    HeaderLabel(Edge edge, const Style& style) : KelbLabel({0, 0, longestTitle, headerHeight}), edge_(edge) {
        setCss(style);
    }

    // Needs a superview, because the right edge is reckoned from its width: a label must be added
    // before it gets its text. Fitting comes before placing, as x depends on the fitted width. In
    // a header 320 wide, a text of 60 at the right edge gets x = 320 - 10 - 60 = 250.
    void setText(const QString& text) override {
        KelbLabel::setText(text);
        autoMaxWidth(longestTitle);
        // Right-to-left languages swap the sides: the title then stands right and the link left.
        const bool standsLeft = (edge_ == Edge::Left) != isRTL();
        setX(standsLeft ? headerMargin : superview()->width() - headerMargin - width());
        setAlignment(standsLeft ? Alignment::Left : Alignment::Right);
    }

private:
    const Edge edge_;
};

}  // namespace

// The height stays 0 until updateProds has laid out the cells.
HomeDealStrip::HomeDealStrip(const Kind& kind, const Json& products)
    : View({0, 0, double(IContext::getCtx()->envs->screenWidth), 0}), kind_(kind), products_(products) {}

// Drawing waits for init because it calls the virtual updateProds and drawDetails, which a call
// from the constructor would not carry to the derived class.
void HomeDealStrip::init() {
    View::init();
    setIdentifier(kind_.name + "Strip");
    drawIt();
}

void HomeDealStrip::drawIt() {
    setBackground(Qt::white);
    const auto band = addSubview(make<View>(QRectF(0, 0, width(), bandHeight)));
    band->setCss("#f7f7f7");
    band->addLineUpDown();
    drawHeader();
    // Must exist before updateProds, which fills it.
    container_ = addSubview(make<View>(QRectF(0, bandHeight + headerHeight, width(), 0)));
    updateProds(products_, false);
}

void HomeDealStrip::drawHeader() {
    const auto header = addSubview(make<View>(QRectF(0, bandHeight, width(), headerHeight)));
    header->setBackground(Qt::white);
    header->onTap(this, &HomeDealStrip::tapHeader);
    header->addSubview(make<HeaderLabel>(Edge::Left, "b18,#333333"))->setLangableText(kind_.titleKey);
    header->addSubview(make<HeaderLabel>(Edge::Right, "14,#4c4c4c"))->setLangableText("MORE.GO");
}

void HomeDealStrip::updateProds(const Json& products, bool) {
    products_ = products;
    container_->removeAllSubviews();
    const int columns = Device::current().isPad() ? 4 : 2;
    const QSizeF cell(width() / columns, width() / columns + captionHeight);
    // The index runs along the rows. On a phone 320 wide a cell is 160 by 205, so index 5 falls
    // into column 1 of row 2, at x = 160 and y = 410.
    for (int index = 0; const Json& product : products_) {
        drawProduct(product, {QPointF(index % columns * cell.width(), index / columns * cell.height()), cell});
        ++index;
    }
    // The container is fitted first, since the height of the strip is taken from its bottom edge.
    container_->setHeight(container_->lastSubviewBottom());
    setHeight(container_->bottom());
}

void HomeDealStrip::drawProduct(const Json& product, QRectF frame) {
    const auto cell = container_->addSubview(make<View>(frame));
    cell->onTap(this, [this, product] { tapProduct(product); });
    cell->rtlToParent();
    cell->addLineUp();

    // A margin is left on both sides: a cell 160 wide has a picture 144 wide.
    const double side = frame.width() - 2 * margin;
    const auto picture = cell->addSubview(make<KelbProdImgView>(product, margin, margin, side, false, side));

    const auto price = cell->addSubview(make<Label>(QRectF(margin, picture->bottom() + 5, side, lineHeight)));
    price->setText(product.kq_productPriceFinal());
    price->setCss("b14,#accent,fitWidth");
    // Mirrored only after the text has fitted the width, as the place on the other side depends on
    // it.
    price->rtlToParent();

    const Ref<Label> count = drawDetails(*cell, product);
    // The line keeps the width that the derived class gave it, while its place and height are set
    // here.
    count->setFrame({margin, price->bottom(), count->width(), lineHeight});
    count->rtlToParent();
}

void HomeDealStrip::tapHeader() {
    KQAnalytics::logEvent("Home", kind_.name + "_More");
    IContext::getCtx()->rootNavController->push(makeScreen(kind_.listScreen));
}

void HomeDealStrip::tapProduct(const Json& product) {
    KQAnalytics::logEvent("Home", kind_.name + "_Prod");
    RouteHandler::openProdDetailFromJson(product);
}
