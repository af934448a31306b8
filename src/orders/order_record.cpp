/*
 * Derives the values that screens show from an order's JSON. Nothing is cached, so each call reads
 * the record as it is now.
 */
#include "orders/order_record.h"

#include "app/util/text_util.h"

QString OrderItem::imageUrl() const {
    return TextUtil::fixUrlEncode4ImageUrl(json.safeString("products_image"));
}

QString OrderItem::options() const {
    QStringList pairs;
    for (const Json& option : json.safeArray("attribute"))
        for (const QString& name : option.keys()) pairs.append(name + u':' + option.safeString(name));
    return pairs.join(u' ');
}

QList<OrderItem> OrderRecord::items() const {
    QList<OrderItem> items;
    for (const Json& item : json.safeArray("items")) items.append({item});
    return items;
}

QStringList OrderRecord::destination() const {
    QStringList parts;
    // Empty parts keep their place and the name comes first; address() relies on that when it
    // takes the first part off.
    for (const char* key : {"delivery_name", "delivery_street_address", "delivery_street_address2", "delivery_city",
                            "delivery_state", "delivery_country", "delivery_postcode"})
        parts.append(json.safeStringTrim(key));
    return parts;
}

// Ann, 1 High St, Leeds, UK with the other parts empty gives "Ann", a line break and "1 High
// St,Leeds,UK". Without a name only the line break is left.
QString OrderRecord::address() const {
    QStringList parts = destination();
    const QString name = parts.takeFirst();
    parts.removeAll("");
    return name.isEmpty() ? "\n" : name + u'\n' + parts.join(u',');
}

Json OrderRecord::agreement() const {
    QStringList lines;
    for (const OrderItem& item : items()) lines.append(item.json.kq_productId() + u' ' + item.quantity());
    // Sorted so that the same lines in another sequence make an equal agreement.
    lines.sort();
    return Json::list({total(), json["total_usd"].toText(), destination(), lines});
}

std::optional<QString> OrderRecord::shippedAt() const {
    // The first step with status 3 counts, even if later ones have it too.
    for (const Json& step : json.safeArray("status_historys"))
        if (step.safeString("status") == u"3") return step.safeString("date") + u' ' + step.safeString("time");
    return std::nullopt;
}
