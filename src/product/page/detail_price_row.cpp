/*
 * Lays out the prices of a product with their badges, the countdown and the VIP box, and keeps
 * them in place as replies arrive. The constructor shows what the product data has; showStock and
 * setCountdown then change single parts. Each of them ends in arrange, which computes all
 * positions again and reports a new height through onHeightChange. Parts that can go away are held
 * in members that are null while they are absent.
 */
#include "product/page/detail_price_row.h"

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/kelb_string.h"
#include "product/page/product_vip_price_handler.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/text/rich_text.h"
#include "toolkit/view/reading_direction.h"
#include "ui/countdown/time_count_view.h"
#include "ui/style/decoration.h"
#include "user/kq_user.h"

namespace {

constexpr double lineHeight = 30;
constexpr double margin = 10;
constexpr double countdownRoom = 100;
// Beside the prices of a product with a VIP offer, for the badge that may come.
constexpr double vipBadgeRoom = 55;

// No choice of warehouse counts as the main one.
bool isShoppingInMainWarehouse() {
    const QString warehouse = IContext::getCtx()->session->lastSelectedWarehouse.get();
    return warehouse.isEmpty() || warehouse == u"CN";
}

}  // namespace

DetailPriceRow::DetailPriceRow(const Json& product, double y)
    : View(QRectF(0, y, Decoration::screenWidth(), lineHeight)),
      regularPrice_(product.safeString("format_products_price")),
      hasVipOffer_(product["vip_info"].isDict()),
      plainPrice_(product.safeString("format_final_price")) {
    setTag(viewTag);
    lbPrice_ = addLabel({0, 0, 0, lineHeight}, "b20,#accent", plainPrice_);
    lbPrice_->setIdentifier("ProdPrice");
    if (product.intValueForKey("app_only") == 1)
        appOnlyBadge_ = addBadge("b12,white,#ce020b,center,4", KQLanguage::get("APP.ONLY"));
    lbSourcePrice_ = addLabel({0, 0, 0, lineHeight}, "14,#9ba0a4");
    lbSourcePrice_->setIdentifier("ProdSourcePrice");
    setSourcePrice(regularPrice_);
    // Hidden by transparency and not left out, since showStock may need the label later. arrange
    // gives a transparent label no room.
    lbSourcePrice_->setAlpha(product.intValueForKey("discount") != 0 && isShoppingInMainWarehouse() ? 1 : 0);
    arrange();
}

DetailPriceRow::~DetailPriceRow() {
    if (counter_) counter_->setToCleaning();
}

void DetailPriceRow::showStock(const Json& stock) {
    const bool isOversea = stock.intValueForKey("isOversea") == 1;
    lbSourcePrice_->setAlpha(!isOversea && stock.intValueForKey("discount") > 0 ? 1 : 0);
    // An earlier VIP reply may have put another price here, so each reply starts again from the
    // regular one.
    setSourcePrice(regularPrice_);
    if (counter_) counter_->setAlpha(isOversea ? 0 : 1);
    if (stock["poa_price"].toFloat() > 0) plainPrice_ = stock.safeString("format_poa_price");
    lbPrice_->setText(plainPrice_);

    // Clears the member along with the view, so that arrange can't place a badge or box that is
    // gone when this reply has no VIP offer.
    if (const Ref<View> badge = std::exchange(vipBadge_, nullptr)) badge->removeFromSuperview();
    if (const Ref<View> box = std::exchange(vipBox_, nullptr)) box->removeFromSuperview();
    if (const Json vip = stock["vip_info"]; vip.isDict() && vip.count() > 0) {
        // The VIP price is only for customers who are logged in; the explanation below appears for
        // guests too.
        if (vip.intValueForKey("is_show_growth_price") && IContext::getCtx()->user->isLogined) showVipPrice(vip);
        if (const QString html = ProductVipPriceHandler::explanation(vip); !html.isEmpty()) addVipBox(html);
    }
    arrange();
}

void DetailPriceRow::setCountdown(int seconds) {
    if (seconds > 0) {
        // A running counter is kept and merely set to the new time. Zero or less removes it, and
        // without one only the layout is refreshed.
        if (!counter_) {
            counter_ = addSubview(make<TimeCountView>(QRectF(0, 0, 90, lineHeight), TimeCountView::Look::ProductPage));
            counter_->setIdentifier("ProdCountdown");
            counter_->onEnd = {this, [this] { onCountdownEnd(); }};
        }
        counter_->setSeconds(seconds);
    } else if (const Ref<TimeCountView> over = std::exchange(counter_, nullptr)) {
        over->setToCleaning();
        over->removeFromSuperview();
    }
    arrange();
}

void DetailPriceRow::setSourcePrice(const QString& text) {
    lbSourcePrice_->setRichText(KelbString::strikethroughStyle(text));
}

void DetailPriceRow::showVipPrice(const Json& vip) {
    lbPrice_->setText(vip.safeString("format_products_growth_price"));
    // Without this price the regular one, set by showStock before, stays struck through.
    if (const QString plain = vip.safeString("format_products_final_price"); !plain.isEmpty()) setSourcePrice(plain);
    // Shows the higher level: a customer of level 3 with an offer for level 2 sees 3, one of level
    // 1 sees 2.
    const QString level =
        vip.safeString(vip["customer_level"].toInt() > vip["level"].toInt() ? "customer_level" : "level");
    vipBadge_ = addBadge("b12,white,#fc6107,center,4",
                         format("%@%@ %@", KQLanguage::get("VIP"), level, KQLanguage::get("PRICE")));
    vipBadge_->setTag(vipTag);
}

void DetailPriceRow::addVipBox(const QString& html) {
    vipBox_ = addSubview(make<View>(QRectF(margin, 0, width() - 2 * margin, 0)));
    vipBox_->setCss("#page,4");
    vipBox_->setTag(vipTag);
    const auto text = vipBox_->addSubview(make<HtmlLabel>(QRectF(8, 5, vipBox_->width() - 16, 0)));
    text->setIdentifier("ProdVipText");
    text->setCss("14,black,lh1.5,line0,interaction");
    text->setLinkCss(14, {0x3b, 0x59, 0x99});
    text->setHtml(html);
    // Needs the width, the style and the text to be set before. The box then closes 5 points
    // below: a text that ends at 46.3 makes it 47 + 5 = 52 high.
    text->fitSizeHeight();
    text->onLink = {this, [this](Label&, const QString& link) { onLink(link); }};
    vipBox_->setHeight(std::ceil(text->bottom()) + 5);
}

Ref<Label> DetailPriceRow::addBadge(const Style& style, const QString& text) {
    const auto badge = addLabel({0, 6, 0, 18}, style, text);
    badge->autoMaxWidth(200, 5);
    return badge;
}

// Counts an expected VIP badge as if it were there, so the countdown needn't jump to another line
// when it comes. With a width of 375 and labels up to 230, 145 points are free and it fits; with
// the badge's 55 only 90 are left and it wraps.
bool DetailPriceRow::isCountdownCrowded(double right) const {
    if (hasVipOffer_ && !vipBadge_) right += vipBadgeRoom;
    return width() - right < countdownRoom;
}

// Any reply can change the width of a price, so all places are found anew, in the order of reading.
void DetailPriceRow::arrange() {
    const auto place = [](View& view, double x) { placeInReadingDirection(view, {{x, view.y()}, view.size()}); };
    // Widths come first, because every place after them is derived from them.
    lbPrice_->autoMaxWidth(200);
    lbSourcePrice_->fitWidth();
    place(*lbPrice_, margin);

    double right = margin + lbPrice_->width();
    double bottom = lineHeight;
    for (const Ref<Label>& label : {appOnlyBadge_, lbSourcePrice_, vipBadge_}) {
        if (!label || label->alpha() == 0) continue;
        double x = right + (label == lbSourcePrice_ ? 10 : 5);
        // A label that would pass the right margin opens a new line. At a width of 375, one of 70
        // starting at 310 would end at 380, beyond 365, so it moves to x = 10 and bottom grows
        // from 30 to 60, with its centre at 45.
        if (x + label->width() > width() - margin) {
            x = margin;
            bottom += lineHeight;
        }
        place(*label, x);
        label->setCenterY(bottom - lineHeight / 2);
        right = x + label->width();
    }
    if (counter_ && counter_->alpha() > 0) {
        const bool wraps = isCountdownCrowded(right);
        if (wraps) bottom += lineHeight;
        // Its box stands 10 points from its left edge.
        const double boxX = wraps ? margin : width() - countdownRoom + margin;
        // The 10 points are at the counter's left in both directions, so mirroring has to allow
        // for them. At 375 without a wrap boxX is 285: the view starts at 275, or from right to
        // left at 375 - 285 - 90 = 0, which puts the box at 10.
        counter_->setOrigin({isRTL() ? width() - boxX - counter_->width() : boxX - margin, bottom - lineHeight});
    }
    if (vipBox_) {
        vipBox_->setY(bottom + 2);
        bottom = vipBox_->bottom() + 5;
    }
    // The owner is told only of a real change, and after the new height is set.
    if (bottom == height()) return;
    setHeight(bottom);
    onHeightChange();
}
