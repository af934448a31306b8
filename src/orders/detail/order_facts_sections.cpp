/*
 * Fills three sections of the order page from one order record. Each constructor adds its rows
 * from top to bottom, leaves out those whose value is empty, and calls finish last. Rows placed by
 * hand have to move nextY on themselves, or the next row would overlap them.
 */
#include "orders/detail/order_facts_sections.h"

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "orders/order_actions.h"
#include "toolkit/text/label.h"
#include "ui/base/errands.h"

namespace {

// Being called off wins over being shipped, so such an order is red even if its parcel has left.
QColor statusColor(const OrderRecord& order) {
    return order.isCalledOff() ? QColor(Qt::red) : QColor(order.isShipped() ? 0x5abf41 : 0x007aff);
}

void tapCopyCode(const QString& number) {
    copyAndTell(number);
    KQAnalytics::logEvent("Order_Detail", "Copy_Track_Number");
}

}  // namespace

OrderInfoSection::OrderInfoSection(const OrderRecord& order) : OrderSection("LABEL.ORDERDETAIL.ORDINFO") {
    // Holds a copy of the id, since the handlers run long after the constructor's order reference
    // may have gone.
    const auto doCopyOrderId = [id = order.id()] {
        copyAndTell(id);
        Notifications::post(Notify::copiedOrderId, id);
    };
    addRow("ORDER.STATUS", order.statusName(), statusColor(order)).value->onTap(doCopyOrderId);
    if (order.parentId() != 0) addRow("ORDERS.PARENT.NO", QString::number(order.parentId()), Qt::black);
    addRow(order.parentId() > 0 ? "LABEL.SUB.ORDER.NO" : "ORDER.NO", order.id(), Qt::black)
        .caption->onTap(doCopyOrderId);
    if (const QString date = order.json.safeStringTrim("date_purchased"); !date.isEmpty())
        addRow("ORDER.DATE", date, Qt::black);
    finish();
}

OrderAddressSection::OrderAddressSection(const OrderRecord& order) : OrderSection("SHIPPING.ADDRESS") {
    const auto address = addLabel({10, nextY, width() - 20, 0}, "14,#757575,line0,fitHeight", order.address());
    nextY = std::ceil(address->bottom()) + 10;
    finish();
}

OrderShippingSection::OrderShippingSection(const OrderRecord& order)
    : OrderSection("ORDER.DETAIL.SHIPPING.INFORMATION") {
    // Following a parcel needs both the number and its address; if either is missing, a plain text
    // stands in the row.
    if (order.trackNumber().isEmpty() || order.trackUrl().isEmpty())
        addRow("ORDER.TRACKNO", KQLanguage::get("ORDER.UNTRACK"));
    else
        addTrackNumber(order);
    if (const QString method = order.json.safeStringTrim("shipping_method"); !method.isEmpty())
        addRow("SHIPPING.METHOD", method);
    if (const auto shipped = order.shippedAt()) addRow("ORDER.DETAIL.SHIPPED.DATE", *shipped);
    if (!order.receiveDate().isEmpty()) addRow("CONFIRM.DELIVERY", order.receiveDate());
    finish();
}

// A number that does not fit beside its caption goes below it.
void OrderShippingSection::addTrackNumber(const OrderRecord& order) {
    const auto [caption, copyLink] = addRow("ORDER.TRACKNO", format("(%@)", KQLanguage::get("COPY")));
    // The link is shrunk to its text before it is moved to the margin, because the number is
    // placed by the link's left edge.
    copyLink->fitWidth();
    copyLink->setRight(width() - 10);
    copyLink->onTap([number = order.trackNumber()] { tapCopyCode(number); });

    const auto number = addLabel(copyLink->frame(), "14,#3b5999,right,underline,fitWidth", order.trackNumber());
    // With the link at 250 the number is at most 235 wide and ends at 245, so it never starts left
    // of 10.
    number->setWidth(std::min(number->width(), copyLink->x() - 15));
    number->setRight(copyLink->x() - 5);
    number->onTap([order] { OrderActions::doTrack(order); });
    if (number->x() >= caption->right() + 5) return;
    // Number and link go down together to stay on one line, and nextY follows so that the next row
    // starts below them.
    number->setY(caption->bottom() + 4);
    copyLink->setY(number->y());
    nextY = number->bottom() + 10;
}
