/*
 * Shows the chosen shipment as HTML text and stacks the other ones as rows in a clipped view below
 * it, whose height is itself the fold state: zero means folded. Each change of height runs from
 * the text to the rows to the box, and then to the owner through onHeightChange. Picking a row
 * changes the text, folds the rows and asks the shop, whose reply redraws the page.
 */
#include "cart/older/cart_shipping_box.h"

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "cart/older/cart_group.h"
#include "checkout/page/place_order_segment_view.h"
#include "checkout/shipping/shipment_handler.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/motion/animation.h"
#include "user/language/language_handler.h"

CartShippingBox::CartShippingBox(const SplitOrder& order, const Page& page)
    : CartBlock(page), order_(order), textX_(LanguageHandler::isLangEn() ? 80 : 10) {
    setFrame({10, 0, width() - 20, 0});
    setCss("#page");
    setIdentifier("Shipping-" + order.warehouse());
    if (LanguageHandler::isLangEn())
        addLabel({10, 10, 70, 17}, "14,black", KQLanguage::getColon("LABEL.SHOPCART.SHIPPING"));
    method_ = addHtmlLabel(*this, {textX_, 10, width() - 20 - textX_, 20}, "14,black,line0", {});
    options_ = addSubview(make<View>(QRectF(0, 0, width(), 0)));
    options_->setClips(true);
    if (order.shipments().size() >= 2) drawOptions();
    // This calls onHeightChange before an owner can have set it, so the owner has to read the
    // first height itself.
    showMethod(htmlOf(order.defaultShip(), order.defaultShipName()));
    mirror();
}

void CartShippingBox::drawOptions() {
    for (const SplitOrder::Shipment& shipment : order_.shipments()) {
        if (shipment.code == order_.defaultShip()) continue;
        // The row starts with no height and is fitted before the next one is added, because that
        // one starts at its bottom: after a first row 40 high, the second lies at y 40.
        const auto row = options_->addSubview(make<View>(QRectF(0, options_->lastSubviewBottom(), width(), 0)));
        row->setIdentifier("Ship-" + shipment.code);
        addHtmlLabel(*row, method_->frame(), "14,black,line0,fitHeight", htmlOf(shipment.code, shipment.text));
        row->resizeHightToFitSubviews(10);
        row->addLine(0, textX_)->setWidth(width() - textX_ - 10);
        row->onTap(this, [this, shipment] { tapOrderShipmentChange(shipment); });
    }
    onTap(this, &CartShippingBox::tapOrderShipment);
}

QString CartShippingBox::htmlOf(const QString& code, const QString& text) const {
    const QString red = "<font color='#ff0000'>%@</font>";
    const QString html = ShipmentHandler::translateHtmlColorForShipment(text);
    // This code turns the whole text red and leaves before the tips are looked at; us_pm keeps its
    // own colours and gets the tips as a second line in red.
    if (code == u"none") return format(red, html);
    const QString tips = order_.json.safeStringTrim("pdm_free_tips");
    return code == u"us_pm" && !tips.isEmpty() ? html + "<br>" + format(red, tips) : html;
}

void CartShippingBox::showMethod(const QString& html) {
    method_->setHtml(html);
    method_->MDAutoHeight();
    fitParts();
}

void CartShippingBox::fitParts() {
    options_->setY(method_->bottom() + 10);
    setHeight(options_->bottom());
    onHeightChange();
}

void CartShippingBox::tapOrderShipment() {
    KQAnalytics::logEvent("Place_OrderV5", "Shipment_Method");
    expandShipContainer();
}

void CartShippingBox::expandShipContainer() {
    const auto fold = [this] {
        // The rows keep their frames while folded, so their last bottom still gives the full
        // height to open to.
        options_->setHeight(options_->height() > 0 ? 0 : options_->lastSubviewBottom());
        fitParts();
    };
    animate(0.3, fold, [page = page] {
        if (page) page->resetContainer();
    });
}

// The box shows the new method while the shop is asked, and the old one again when it says no.
void CartShippingBox::tapOrderShipmentChange(const SplitOrder::Shipment& shipment) {
    showMethod(htmlOf(shipment.code, shipment.text));
    // The tap came from an open row, so this toggle folds.
    expandShipContainer();
    // This also runs when no answer came, with an error reply made by the page. The order_ member
    // is never changed, so it still holds the former method.
    const auto undoRefused = [this](const Json& reply) {
        if (reply.isOK()) return;
        showMethod(htmlOf(order_.defaultShip(), order_.defaultShipName()));
        page->resetContainer();
    };
    KQCloud::change(CartGroup::path("modifyShipment"), {{"warehouse", order_.warehouse()}, {"shipcode", shipment.code}},
                    page->actionThenRedraw({this, undoRefused}));
}
