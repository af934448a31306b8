/*
 * Shows the shipping methods of a stock record as a row that unfolds into a list, and keeps the
 * customer's own choice across new records. drawShipping sorts the methods by price and splits
 * them into the chosen one and the others; drawMethods builds the rows from these two, and
 * fitToList sets how many can be seen. A tap on another method swaps it with the chosen one,
 * redraws and folds the list.
 */
#include "product/page/detail_shipping_flow.h"

#include <numbers>

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "checkout/shipping/shipment_handler.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/motion/animation.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double arrowRoom = 35;
constexpr int smallestFont = 9;

QString methodHtml(const Json& method, const QString& pattern) {
    const QString remark = method.safeString("untracked");
    return ShipmentHandler::translateHtmlColorForShipment(
        format(pattern, method.safeString("name"), remark.isEmpty() ? QString() : format("(%@) ", remark),
               method.safeString("shipCost"), method.safeString("deliveryDays")));
}

void addMethodText(View& row, const QString& html, double right) {
    const QRectF frame(DetailFlow::contentX, 0, right - DetailFlow::contentX, DetailFlow::rowHeight);
    int fontSize = 14;
    // Tries 14, 13 and so on until the text fits the row's height. At 9 it is drawn even if it is
    // still too tall.
    while (fontSize > smallestFont && HtmlLabel::measure(html, Font(fontSize), frame.width()).height() > frame.height())
        --fontSize;
    const auto text = row.addSubview(make<HtmlLabel>(frame));
    text->setCss({fontSize, "black", "line0"});
    text->setHtml(html);
}

}  // namespace

DetailShippingFlow::DetailShippingFlow(bool showsMethods) : showsMethods_(showsMethods) {
    setIdentifier("ProdShipping");
    // The other methods exist below the first row even when folded; clipping to the height hides
    // them.
    setClips(true);
}

void DetailShippingFlow::drawShipping(const Json& record) {
    const Json info = record["shipmentInfo"];
    QList<Json> methods;
    for (const auto& [key, method] : info["shipmentList"].entries()) methods.append(method);
    // Stable, so methods of equal price keep the order of the record.
    std::ranges::stable_sort(methods, {}, [](const Json& method) { return method["price"].toFloat(); });
    canChoose_ = methods.size() > 1;
    // Right to left she could not take back what she has chosen in another language.
    if (isRTL()) ownChoice_.clear();
    // The shop's default holds unless the customer's earlier choice is still among the methods.
    chosen_ = {info["defaultShip"]};
    for (const Json& method : std::as_const(methods))
        if (!ownChoice_.isEmpty() && method.safeString("code") == ownChoice_) chosen_ = {method};
    // Once it was not on offer, its price does not come back unasked.
    if (defShip() != ownChoice_) ownChoice_.clear();
    // No dictionary of methods means no shipping to this place; DetailPurchase then keeps the buy
    // button off.
    isCanNotShip_ = !info["shipmentList"].isDict();
    if (isCanNotShip_) return drawCannotShip();

    others_.clear();
    for (int order = 0; order < methods.size(); ++order) {
        // The place in the price order is kept with each method. With A, B and C by price and B
        // chosen, the others are A (0) and C (2); after a tap on C, B returns with 1 and sorts
        // behind A.
        if (methods[order].safeString("code") == defShip())
            chosen_.order = order;
        else
            others_.append({methods[order], order});
    }
    drawMethods();
}

void DetailShippingFlow::drawCannotShip() {
    removeAllSubviews();
    setHeight(rowHeight);
    addFlowSubject("SHIPPING");
    addLabel({contentX, 0, width() - contentX - 10, rowHeight}, "12,red,line2", KQLanguage::get("WH.NOT.SHIP.LOC"));
    addLineDown();
    rtlChilds();
}

void DetailShippingFlow::drawMethods() {
    removeAllSubviews();
    // The arrow went with the subviews, and fitToList must not turn the old one.
    arrow_ = nullptr;
    // Hidden methods take no height, but the chosen one is still known to defShip().
    if (!showsMethods_) return setHeight(0);

    addFlowSubject("SHIPPING");
    rtlChilds();
    const auto box = addSubview(make<View>(QRectF(0, 0, width(), rowHeight)));
    if (chosen_.record.isDict())
        addMethodText(*box, methodHtml(chosen_.record, "%@ %@ (%@ & %@)"), width() - arrowRoom);
    box->addLineDown();
    if (canChoose_) {
        box->setIdentifier("ShippingMethod");
        box->onTap(this, &DetailShippingFlow::tapShipping);
        arrow_ = UIUtil::addArrowDown20Center(box);
    }
    box->rtlChilds();

    for (int index = 0; index < others_.size(); ++index) {
        const auto row = addSubview(make<View>(QRectF(0, rowHeight * (index + 1), width(), rowHeight)));
        row->setIdentifier("Shipping-" + others_[index].record.safeString("code"));
        row->onTap(this, [this, index] { tapShippingMethod(index); });
        addMethodText(*row, methodHtml(others_[index].record, "%@ %@(%@ & %@)"), width() - 10);
        row->addLineDown()->setX(index + 1 < others_.size() ? contentX : 0);
        row->rtlChilds();
    }
    fitToList();
}

void DetailShippingFlow::fitToList() {
    // With two others the open list is three rows high, folded it is one. A single method stays at
    // one row.
    setHeight(rowHeight * (isShippingExpanded_ && canChoose_ ? others_.size() + 1 : 1));
    if (arrow_) arrow_->setTransform(Transform::turned(isShippingExpanded_ ? std::numbers::pi : 0));
}

void DetailShippingFlow::tapShipping() {
    KQAnalytics::logEvent(analyPage, "Shipping_Tap");
    expandShpping();
}

// Right to left the methods can only be looked at.
void DetailShippingFlow::tapShippingMethod(int row) {
    if (!isRTL()) {
        std::swap(chosen_, others_[row]);
        ownChoice_ = defShip();
        // If there was no default method, the swap puts an empty record among the others, which
        // would draw as a blank row.
        others_.removeIf([](const Method& method) { return !method.record.isDict(); });
        std::ranges::stable_sort(others_, {}, &Method::order);
        drawMethods();
    }
    expandShpping();
}

void DetailShippingFlow::expandShpping() {
    isShippingExpanded_ = !isShippingExpanded_;
    animate(0.3, [this] {
        fitToList();
        // Called inside the animation, so that what the page moves in answer glides along with the
        // list.
        onHeightChange();
    });
}
