/*
 * Builds one parcel's block from its record, top to bottom: numbered header, products, shipping
 * method, the insurances the record offers, then fee and total. The constructor adds the parts in
 * the order of display, each at the top, and reorderSubviews then stacks them. The shipping and
 * insurance parts are handed the page, so they deal with it themselves and not through this view.
 */
#include "checkout/shipping/place_order_split_item.h"

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "checkout/page/place_order_segment_view.h"
#include "checkout/segments/order_product_row.h"
#include "checkout/shipping/place_order_insurance.h"
#include "checkout/shipping/place_order_ship_method.h"
#include "toolkit/controls/html_label.h"
#include "ui/style/decoration.h"

namespace {

// Only logs the tap; it opens nothing.
void tapProdImg() {
    KQAnalytics::logEvent("Place_OrderV5", "Product_Image");
}

void tapProdName() {
    KQAnalytics::logEvent("Place_OrderV5", "Product_Name");
}

}  // namespace

PlaceOrderSplitItem::PlaceOrderSplitItem(const SplitOrder& order, int index, const Weak<PlaceOrderDelegate>& page)
    : View({0, 0, double(Decoration::screenWidth()), 0}) {
    setIdentifier("Parcel-" + order.warehouse());
    // The header counts from 1, so the parcel with index 0 is titled 1.
    drawOrderHeader(order, index + 1);
    for (const Json& product : order.products()) drawProd(product);
    addSubview(make<PlaceOrderShipMethod>(order, page));
    if (order.offersInsurance()) addSubview(make<PlaceOrderInsurance>(order, page));
    if (order.offersTariff()) addSubview(make<PlaceOrderTariff>(order, page));
    drawTotalAndFee(order);
    drawGrayBand(*this);
    // Has to follow the last added part, or that part would keep its place at the top.
    reorderSubviews();
}

void PlaceOrderSplitItem::drawOrderHeader(const SplitOrder& order, int number) {
    const auto header = addSubview(make<View>(QRectF(0, 0, width(), 45)));
    header->addLineDown();
    addHtmlLabel(
        *header, {10, 10, width() - 20, 20}, "14,black,line0",
        format("<b>%@ %i</b> <font color='#aaaaaa' size='12'>(%@ %@)</font>", KQLanguage::get("LABEL.SHOPCART.ORDER"),
               number, order.warehouseName(), KQLanguage::get("DIRECT")));
    header->rtlChilds();
}

void PlaceOrderSplitItem::drawProd(const Json& product) {
    const auto row = addSubview(make<OrderProductRow>(width(), product, product.safeArray("product_tag").toTexts()));
    row->addLineDown();
    row->onImageTap = &tapProdImg;
    row->onNameTap = &tapProdName;
}

void PlaceOrderSplitItem::drawTotalAndFee(const SplitOrder& order) {
    const auto sums = addSubview(make<View>(QRectF(0, 0, width(), 70)));
    sums->addLineUp();
    const auto addSum = [&](double y, const QString& nameKey, const QString& amount, const char* color) {
        sums->addLabel({10, y, 0, 20}, "14,black,fitWidth", KQLanguage::get(nameKey));
        // setRight needs the width already fitted to the amount, so that the text ends 10 before
        // the edge.
        sums->addLabel({0, y, 0, 20}, {14, color, "fitWidth"}, amount)->setRight(width() - 10);
    };
    addSum(10, "LABEL.SHOPCART.SHIPPING.FEE", order.shipCost(), "#000000");
    addSum(40, "TOTAL", order.total(), "#ff7204");
    sums->rtlChilds();
}
