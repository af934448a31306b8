/*
 * Answers the calls on a customer's orders: list and search, details, removal, refund and
 * confirmed delivery. Orders are reached through listedOrders() or listedOrder(), and the handlers
 * change them in place through the pointers that they get. A change is made after its checks have
 * passed, so a refusal leaves the order as it was.
 */
#include "demo/records/language.h"
#include "demo/records/order_cards.h"
#include "demo/records/secrets.h"
#include "demo/routes.h"

namespace {

using enum DemoOrder::State;

Json noSuchOrder(const DemoRequest& request) {
    return refusal(translated("There is no such order.", request));
}

// By its number or its parcel's, or by a product's id, SKU or name.
bool matches(const Json& record, const QString& keyword) {
    // The texts come from the finished record and not from the order, so a search finds what the
    // app shows.
    QStringList texts{record["orders_id"].toText(), record["track_number"].toText()};
    for (const Json& item : record["items"])
        texts << item["products_id"].toText() << item["products_model"].toText() << item["products_name"].toText();
    // A part of a text is enough, in upper or lower case. An empty keyword is contained in every
    // text, so a call without a search keeps all orders.
    return !texts.filter(keyword.trimmed(), Qt::CaseInsensitive).isEmpty();
}

DemoReply list(DemoCall& request) {
    if (!customerOf(request)) return loginFirst(request);
    const QList<DemoOrder*> orders = listedOrders(request);
    const int status = request.intParam("status");
    Json rows = Json::list();
    for (const DemoOrder* order : orders) {
        // Status 0 stands for all orders. The test comes before orderRow(), which spares building
        // rows that would be dropped.
        if (status != 0 && status != orderStatusId(*order)) continue;
        const Json row = orderRow(request, *order);
        if (matches(row["orderInfo"], request.param("keyword"))) rows.append(row);
    }
    // The rows are filtered, but both counts cover all listed orders, so they stay the same while
    // the customer searches or changes the status.
    return success(pageOfRows(request, rows))
        .set("countInfo", orderStatusCounts(request))
        .set("count", int(orders.size()));
}

DemoReply info(DemoCall& request) {
    const DemoOrder* order = listedOrder(request, request.param("orders_id"));
    return order ? success(orderRecord(request, *order)) : noSuchOrder(request);
}

DemoReply removeOrder(DemoCall& request) {
    DemoOrder* order = listedOrder(request, request.param("orders_id"));
    if (!order) return noSuchOrder(request);
    // Paid and shipped orders cannot be removed; the remaining states can.
    if (order->state == Paid || order->state == Shipped)
        return refusal(translated("This order is still on its way.", request));
    // An unpaid order is cancelled first, which needs the catalog as well; in other states the
    // mark below is all that happens.
    if (order->state == Unpaid) customerOf(request)->orders.cancel(order->id, request.state<DemoCatalog>());
    // The order is marked and not erased, so its record remains.
    order->isRemoved = true;
    return success(translated("The order was removed.", request));
}

DemoReply refund(DemoCall& request) {
    DemoOrder* order = listedOrder(request, request.param("orders_id"));
    if (!order) return noSuchOrder(request);
    // The reason must be among those that refundReasons() gives for this very order, so an order
    // with none is refused whatever is sent.
    if (!refundReasons(request, *order).has(request.param("refund_id")))
        return refusal(translated("This order cannot be refunded.", request));
    order->refundReason = request.param("refund_id");
    return success(translated("We have your request.", request));
}

// The app names the parcel by an encrypted delivery id and not by the order number, so each listed
// order's own id is compared with it.
DemoReply confirmDelivery(DemoCall& request) {
    const QString deliveryId = decrypted(request.param("oa_order_id"));
    const QDate day = QDate::fromString(request.param("receive_date"), Qt::ISODate);
    for (DemoOrder* order : listedOrders(request)) {
        if (deliveryIdOf(*order) != deliveryId) continue;
        // A second confirmation ends here, because the first one has moved the state on to
        // Delivered.
        if (order->state != Shipped) return refusal(translated("This parcel is not on its way.", request));
        // fromString() gives an invalid date for a missing or malformed text; "2017-03-14" is the
        // form it reads. Checked before the state changes, so that no order is delivered without a
        // day.
        if (!day.isValid()) return refusal(translated("When did it arrive?", request));
        order->state = Delivered;
        order->received = day;
        return success(translated("Thank you for letting us know.", request));
    }
    return noSuchOrder(request);
}

const ComRoutes routes("customer", {{"orderListAndDetail", list},
                                    {"orderInfo", info},
                                    {"removeOrders", removeOrder},
                                    {"oaApplyRefundSubmit", refund},
                                    {"subShippedFeedback", confirmDelivery}});

}  // namespace
