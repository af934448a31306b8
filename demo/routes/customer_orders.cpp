#include "demo/records/language.h"
#include "demo/records/order_cards.h"
#include "demo/records/secrets.h"
#include "demo/routes.h"

namespace {

using enum DemoOrder::State;

Json noSuchOrder() {
    return refusal("There is no such order.");
}

// By its number or its parcel's, or by a product's id, SKU or name.
bool matches(const Json& record, const QString& keyword) {
    QStringList texts{record["orders_id"].toText(), record["track_number"].toText()};
    for (const Json& item : record["items"])
        texts << item["products_id"].toText() << item["products_model"].toText() << item["products_name"].toText();
    return !texts.filter(keyword.trimmed(), Qt::CaseInsensitive).isEmpty();
}

DemoReply list(DemoCall& request) {
    if (!customerOf(request)) return refusal("Please log in first.");
    const QList<DemoOrder*> orders = listedOrders(request);
    const int status = request.intParam("status");
    Json rows = Json::list();
    for (const DemoOrder* order : orders) {
        if (status != 0 && status != orderStatusId(*order)) continue;
        const Json row = orderRow(request, *order);
        if (matches(row["orderInfo"], request.param("keyword"))) rows.append(row);
    }
    return success(pageOfRows(request, rows))
        .set("countInfo", orderStatusCounts(request))
        .set("count", int(orders.size()));
}

DemoReply info(DemoCall& request) {
    const DemoOrder* order = listedOrder(request, request.param("orders_id"));
    return order ? success(orderRecord(request, *order)) : noSuchOrder();
}

DemoReply removeOrder(DemoCall& request) {
    DemoOrder* order = listedOrder(request, request.param("orders_id"));
    if (!order) return noSuchOrder();
    if (order->state == Paid || order->state == Shipped) return refusal("This order is still on its way.");
    if (order->state == Unpaid) customerOf(request)->orders.cancel(order->id, request.state<DemoCatalog>());
    order->isRemoved = true;
    const Json done{{"en", "The order was removed."},
                    {"de", "Die Bestellung wurde entfernt."},
                    {"ja", "注文を削除しました。"},
                    {"ar", "تمت إزالة الطلب."}};
    return success(inLanguage(done, request));
}

DemoReply refund(DemoCall& request) {
    DemoOrder* order = listedOrder(request, request.param("orders_id"));
    if (!order) return noSuchOrder();
    if (!refundReasons(request, *order).has(request.param("refund_id")))
        return refusal("This order cannot be refunded.");
    order->refundReason = request.param("refund_id");
    const Json done{{"en", "We have your request."},
                    {"de", "Ihr Antrag ist eingegangen."},
                    {"ja", "申請を受け付けました。"},
                    {"ar", "استلمنا طلبك."}};
    return success(inLanguage(done, request));
}

DemoReply confirmDelivery(DemoCall& request) {
    const QString deliveryId = decrypted(request.param("oa_order_id"));
    const QDate day = QDate::fromString(request.param("receive_date"), Qt::ISODate);
    for (DemoOrder* order : listedOrders(request)) {
        if (deliveryIdOf(*order) != deliveryId) continue;
        if (order->state != Shipped) return refusal("This parcel is not on its way.");
        if (!day.isValid()) return refusal("When did it arrive?");
        order->state = Delivered;
        order->received = day;
        const Json thanks{{"en", "Thank you for letting us know."},
                          {"de", "Danke für Ihre Rückmeldung."},
                          {"ja", "ご連絡ありがとうございます。"},
                          {"ar", "شكرًا لإبلاغنا."}};
        return success(inLanguage(thanks, request));
    }
    return noSuchOrder();
}

const ComRoutes routes("customer", {{"orderListAndDetail", list},
                                    {"orderInfo", info},
                                    {"removeOrders", removeOrder},
                                    {"oaApplyRefundSubmit", refund},
                                    {"subShippedFeedback", confirmDelivery}});

}  // namespace
