/*
 * Turns a customer's orders into the JSON behind the order list and the order page. Lookups go
 * through listedOrders(), which first sends off whatever is due, so states are current when they
 * are read. orderRecord() joins what the helpers build and adds parcel, instalment and refund
 * fields only where the order calls for them; orderRow() wraps that record for a list. Amounts
 * stay in dollars until they are formatted, in the order's own currency and not in the request's.
 */
#include "demo/records/order_cards.h"

#include "demo/records/cart_cards.h"
#include "demo/records/language.h"
#include "demo/records/money.h"
#include "platform/queues/clock.h"

namespace {

using enum DemoOrder::State;

QString statusName(const DemoCall& request, int statusId) {
    const QMap<int, QString> names = {
        {1, "Payment pending"}, {2, "Processing"}, {3, "Shipped"}, {6, "Cancelled"}, {21, "Refunded"}};
    // The map is const, so an id outside it gives an empty name. Its keys have to match what
    // orderStatusId() returns.
    return translated(names[statusId], request);
}

QString paymentName(const QString& payCode) {
    const QList<std::pair<QString, QString>> names = {
        {"paypal", "PayPal"}, {"braintree", "Credit card"}, {"apple", "Apple Pay"}, {"cod", "Cash on delivery"},
        {"sofort", "Sofort"}, {"ideal", "iDEAL"},           {"boleto", "Boleto"},   {"webmoney", "WebMoney"},
        {"yandex", "Yandex"}, {"installment", "Parcelado"}};
    // The first part found inside the code wins: "adyen_sofort" becomes "Sofort". A code with none
    // of the parts is shown as it is.
    for (const auto& [part, name] : names)
        if (payCode.contains(part)) return name;
    return payCode;
}

QString money(const DemoOrder& order, double dollars) {
    // The order's currency must be one that find() knows, as the result is used without a check.
    return DemoCurrency::find(order.currency)->format(dollars);
}

bool isSoldInSizes(const DemoCartRow& row) {
    // The leading bar lets option 2 match in first place too, and only as a whole id: "2-203" and
    // "1-104|2-203" match, "12-203" does not.
    return ('|' + row.options).contains("|2-");
}

Json itemsOf(DemoCall& request, const DemoOrder& order) {
    Json items = Json::list();
    for (const DemoCartRow& row : order.rows) {
        Json item = cartProductCard(request, row);
        Json options = Json::list();
        for (const Json& option : item["attributes"]) options.append({{option["name"].toText(), option["value"]}});
        if (options.count() > 0) item.set("attribute", options);
        // A valid shipping date opens both reviews and videos, and it stays set after delivery. A
        // product already reviewed can still get a video.
        const bool hasLeft = order.shipped.isValid();
        items.append(item.merge({{"products_image", item["image_url"]},
                                 {"products_quantity", row.quantity},
                                 {"average", item["avg_score"]},
                                 {"amount", item["review_amount"]},
                                 {"format_final_price", money(order, row.price)},
                                 {"write_review", int(hasLeft && !order.reviewedProductIds.contains(row.productId))},
                                 {"is_clothing", int(isSoldInSizes(row))},
                                 {"write_video", int(hasLeft)}}));
    }
    return items;
}

Json addressOf(const DemoOrder& order) {
    const Json& address = order.address;
    return {{"delivery_name", address["entry_firstname"].toText() + u' ' + address["entry_lastname"].toText()},
            {"delivery_street_address", address["entry_street_address"].toText()},
            {"delivery_street_address2", address["entry_street_address2"].toText()},
            {"delivery_city", address["entry_city"].toText()},
            {"delivery_state", address["entry_state"].toText()},
            {"delivery_country", address["countries_name"].toText()},
            {"delivery_postcode", address["entry_postcode"].toText()}};
}

Json amountsOf(const DemoOrder& order) {
    const DemoCurrency& currency = *DemoCurrency::find(order.currency);
    double shipping = 0, insurance = 0, tariff = 0;
    for (const DemoOrder::Shipment& shipment : order.shipments) {
        // Each parcel's cost is rounded in the order's currency before it is added, so the total
        // agrees with the parcels as shown. At 0.9 per dollar, two parcels of $1.04 show as 0.94
        // each and must add up to 1.88, where the plain sum of $2.08 would show as 1.87.
        shipping += currency.rounded(shipment.cost);
        insurance += currency.rounded(shipment.insurance);
        tariff += currency.rounded(shipment.tariffInsurance);
    }
    const auto ifAny = [&](double dollars, const char* sign = "") {
        return dollars > 0 ? sign + money(order, dollars) : QString();
    };
    // The same name serves as the key of the plain dollar amount and, after "format_", as that of
    // the formatted one.
    const QString discount = order.isGiftCard ? "gift_discount" : "coupon_discount";
    return {{"format_sub_total", money(order, shownSumOf(order.rows, currency))},
            {"format_cod_fee", ifAny(order.cashOnDeliveryFee)},
            {"ship_total", QString::number(shipping, 'f', 2)},
            {"format_ship_total", money(order, shipping)},
            {discount, QString::number(order.couponDiscount, 'f', 2)},
            {"format_" + discount, u'-' + money(order, order.couponDiscount)},
            {"format_points_discount", ifAny(order.pointsDiscount, "-")},
            {"format_insurance_total", ifAny(insurance)},
            {"tariff_insurance_total", tariff},
            {"format_tariff_insurance_total", money(order, tariff)},
            {"total_usd", order.total},
            {"format_total", money(order, order.shownTotal())}};
}

Json instalmentsOf(DemoCall& request, const DemoOrder& order) {
    // One card payment can cover several orders, so their shown totals are added before dividing.
    // An order that is no longer listed is left out of the sum. The number of instalments must be
    // above 0, which orderRecord() checks.
    double total = order.shownTotal();
    for (const QString& id : order.paidWith)
        if (const DemoOrder* other = listedOrder(request, id)) total += other->shownTotal();
    return {{"installment", QString::number(order.instalments) + u'x'},
            {"avg_amount", money(order, total / order.instalments)},
            {"total_amount", money(order, total)},
            {"split_orders_ids", order.paidWith}};
}

Json parcelOf(const DemoCall& request, const DemoOrder& order) {
    const QString number = trackingNumberOf(order);
    const Json shipping{
        {"status", "3"}, {"date", order.shipped.toString("yyyy-MM-dd")}, {"time", order.shipped.toString("hh:mm")}};
    return {{"track_number", number},
            {"track_url", order.isWithOtherCarrier
                              ? request.address("demoCarrier", "/parcel?number=" + number)
                              : request.address("api", "/index.php?com=shipment&t=track&number=" + number)},
            {"delivery_order_id", deliveryIdOf(order)},
            {"receive_date", order.received.toString(Qt::ISODate)},
            {"status_historys", Json::list({shipping})}};
}

}  // namespace

QList<DemoOrder*> listedOrders(DemoCall& request) {
    DemoCustomer* customer = customerOf(request);
    if (!customer) return {};
    // This has to come before the list is built, or an order whose packing time is over would
    // still be reported as paid.
    customer->orders.shipWhatIsDue(Clock::date());
    QList<DemoOrder*> listed;
    // all() gives const orders, so each is looked up again for a pointer that callers can change
    // it through. The pointers lead into the customer's own list and must not be kept once another
    // order is placed or added.
    for (const DemoOrder& order : customer->orders.all())
        if (!order.isRemoved) listed.append(customer->orders.find(order.id));
    // Orders placed at the same moment keep their place in the stored list, where the latest
    // addition stands first.
    std::ranges::stable_sort(listed, [](const DemoOrder* a, const DemoOrder* b) { return a->placed > b->placed; });
    return listed;
}

DemoOrder* listedOrder(DemoCall& request, const QString& id) {
    // An order taken off the list is not found here, though DemoOrders::find() still returns it.
    for (DemoOrder* order : listedOrders(request))
        if (order->id == id) return order;
    return nullptr;
}

int orderStatusId(const DemoOrder& order) {
    // A refund reason alone does not make an order refunded: while it is still paid it stays at 2,
    // and only cancelling it gives 21.
    if (order.state == Cancelled) return order.refundReason.isEmpty() ? 6 : 21;
    return order.state == Unpaid ? 1 : order.state == Paid ? 2 : 3;
}

Json orderStatusCounts(DemoCall& request) {
    // The map is sorted, so the entries come out by rising status id.
    std::map<int, int> counts;
    for (const DemoOrder* order : listedOrders(request)) ++counts[orderStatusId(*order)];
    Json entries = Json::list();
    for (const auto& [id, count] : counts)
        entries.append(
            {{"status_id", QString::number(id)}, {"status_name", statusName(request, id)}, {"count", count}});
    return entries;
}

Json orderRecord(DemoCall& request, const DemoOrder& order) {
    Json record{{"orders_id", order.id},
                {"orderParentId", order.parentId.toInt()},
                {"orders_status_id", QString::number(orderStatusId(order))},
                {"orders_status_name", statusName(request, orderStatusId(order))},
                {"date_purchased", order.placed.toString("yyyy-MM-dd hh:mm")},
                {"repay", int(order.state == Unpaid)},
                {"items", itemsOf(request, order)},
                {"shipping_method", shippingMethodsOf(request, order)},
                {"payment_name", translated(paymentName(order.payCode), request)}};
    record.merge(addressOf(order)).merge(amountsOf(order));
    if (order.shipped.isValid()) record.merge(parcelOf(request, order));
    if (order.instalments > 0) record.set("parcelas", instalmentsOf(request, order));
    // Reasons are offered while the order is paid and no refund has been asked for. A paid order
    // without reasons is therefore one whose refund has been requested, and it gets the notice
    // instead.
    if (const Json reasons = refundReasons(request, order); reasons.count() > 0) {
        record.set("refund", Json{{"refund_cause", reasons}});
    } else if (order.state == Paid) {
        record.set("refund", Json{{"button_title", translated("Refund under way", request)}});
    }
    return record;
}

Json orderRow(DemoCall& request, const DemoOrder& order) {
    const Json record = orderRecord(request, order);
    return {{"orders_id", order.id},
            {"orders_status_name", record["orders_status_name"]},
            {"orderParentId", record["orderParentId"]},
            {"orderInfo", record}};
}

QString trackingNumberOf(const DemoOrder& order) {
    // Built from the id alone, so nothing has to be stored: order 52010001 gets "KB520100014CN".
    return "KB" + order.id + "4CN";
}

QString deliveryIdOf(const DemoOrder& order) {
    return "D" + order.id;
}

QString shippingMethodsOf(const DemoCall& request, const DemoOrder& order) {
    QStringList names;
    for (const auto& parcel : order.shipments)
        if (!parcel.methodName.isEmpty()) names.append(translated(parcel.methodName, request));
    // Two parcels sent by the same method name it once.
    names.removeDuplicates();
    return names.isEmpty() ? translated("Standard Shipping", request) : names.join(", ");
}

Json refundReasons(const DemoCall& request, const DemoOrder& order) {
    if (order.state != Paid || !order.refundReason.isEmpty()) return Json::dict();
    return {{"1", translated("Ordered by mistake", request)},
            {"2", translated("It takes too long", request)},
            {"7", translated("Wrong address", request)}};
}

Json pageOfRows(const DemoCall& request, const Json& rows) {
    constexpr int pageSize = 10;
    // A page below 1 counts as the first. With 25 rows, page 3 starts at index 20 and holds five
    // rows, and page 4 starts at 30, past the end, and is empty.
    const int first = (std::max(1, request.intParam("page")) - 1) * pageSize;
    Json page = Json::list();
    for (int index = first; index < std::min(first + pageSize, rows.count()); ++index) page.append(rows.at(index));
    return page;
}
