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

QString OrderRecord::address() const {
    const QString name = json.safeStringTrim("delivery_name");
    if (name.isEmpty()) return "\n";
    QStringList parts;
    for (const char* key : {"delivery_street_address", "delivery_street_address2", "delivery_city", "delivery_state",
                            "delivery_country", "delivery_postcode"})
        if (const QString part = json.safeStringTrim(key); !part.isEmpty()) parts.append(part);
    return name + u'\n' + parts.join(u',');
}

Json OrderRecord::agreement() const {
    Json agreed = Json::list();
    for (const char* key : {"format_total", "total_usd", "delivery_name", "delivery_street_address",
                            "delivery_street_address2", "delivery_city", "delivery_postcode"})
        agreed.append(json[key].toText());
    QStringList lines;
    for (const OrderItem& item : items()) lines.append(item.json.kq_productId() + u' ' + item.quantity());
    lines.sort();
    return agreed.append(lines);
}

std::optional<QString> OrderRecord::shippedAt() const {
    for (const Json& step : json.safeArray("status_historys"))
        if (step.safeString("status") == u"3") return step.safeString("date") + u' ' + step.safeString("time");
    return std::nullopt;
}
