#include "checkout/page/place_order_record.h"

#include <QRegularExpression>

#include "account/address/address_record.h"
#include "app/util/text_util.h"
#include "product/product_handler.h"

QString SplitOrder::warehouseName() const {
    const QString name = json.safeString("warehouseName").section(u'_', 0, 0);
    return name == u"USA" ? "US" : name;
}

QList<SplitOrder::Shipment> SplitOrder::shipments() const {
    if (defaultShip() == u"none") return {};
    QList<Shipment> usable;
    for (const QString& code : json.safeString("shipmentListOrder").split(u','))
        if (const QString text = json.safeDict("shipmentList").safeString(code); TextUtil::isNotEmpty(text))
            usable.append({code, text});
    return usable;
}

QString SplitOrder::shipmentNote() const {
    return defaultShip() == u"us_pm" ? json.safeStringTrim("pdm_free_tips") : QString();
}

QString SplitOrder::choiceKey(const QString& warehouse, const QString& field) {
    return QStringList{"SHIPPING.DETAILS", warehouse, field}.join(u' ');
}

bool SplitOrder::offersInsurance() const {
    return json.intValueForKey("hideInsurance") != 1 && json.safeString("warehouse_type") == u"CN";
}

QList<SplitOrder> PlaceOrderRecord::splitOrders() const {
    QList<SplitOrder> orders;
    for (const Json& item : json.safeArray("cart_items")) orders.append({item});
    return orders;
}

Json PlaceOrderRecord::getErrorProducts() const {
    Json rows = Json::list();
    for (const Json& group : json.safeArray("cart_items_false")) rows.appendAll(group.safeArray("products"));
    return rows;
}

Json PlaceOrderRecord::address() const {
    const Json first = json.safeArray("default_shipping_address").at(0);
    const Json address = first.at(0).isAbsent() ? first : first.at(0);
    return address.isDict() && address.count() > 0 ? address : Json();
}

bool PlaceOrderRecord::isHasPoBox() const {
    static const QStringList carriers{"ax_dt_mail", "mid_east_dt_mail", "chinapost_chinapost", "cnems_cnems",
                                      "cndhl_cndhl"};
    static const QRegularExpression poBox(R"(P[\s|\.]*O[\s|\.]*B[\s|\.]*O[\s|\.]*X)",
                                          QRegularExpression::CaseInsensitiveOption);
    const QString street = address().safeString("entry_street_address") + address().safeString("entry_street_address2");
    return street.contains(poBox) && std::ranges::any_of(splitOrders(), [](const SplitOrder& order) {
               return carriers.contains(order.defaultShip());
           });
}

QList<PlaceOrderRecord::Choice> PlaceOrderRecord::choices() const {
    if (isNothingToPay()) return {};
    QList<Choice> choices;
    // Without one it is still to come, or the shop has ended her session. The words are those by which it is known
    // again after a guest's login: the shop may then add a telephone, or write the state in another way.
    if (const AddressRecord to{address()}; to.json.isDict())
        choices.append({addressKey,
                        {to.id(), QStringList{to.fullName(), to.streetAddress(), to.streetAddress2(), to.city(),
                                              to.postcode(), to.countryId()}
                                      .join(u'\n')}});
    for (const SplitOrder& order : splitOrders()) {
        const auto add = [&](const char* field, const QString& chosen) {
            choices.append({SplitOrder::choiceKey(order.warehouse(), field), {chosen}});
        };
        add("shipcode", order.defaultShip());
        add("useInsurance", order.usesInsurance() ? "1" : "0");
        add("useTariffInsurance", order.usesTariff() ? "1" : "0");
    }
    const bool isTakenOff = TextUtil::isNotEmpty(couponCode()) || usedPoints() > 0;
    choices.append(Choice{savingsKey, {isTakenOff ? "1" : ""}});
    return choices;
}

QByteArrayList PlaceOrderRecord::contents() const {
    const AddressRecord to{address()};
    QByteArrayList contents;
    const auto add = [&](const Json& part) { contents.append(part.serialize()); };
    add(Json::list({countryId(), to.id(), to.fullName(), to.street(), to.parts()}));
    for (const SplitOrder& order : splitOrders()) {
        add(Json::list({order.warehouse(), order.defaultShip(), order.usesInsurance(), order.usesTariff()}));
        for (const Json& line : order.products())
            add(Json::list({order.warehouse(), line.kq_productId(), ProductHandler::getAttributesDesc(line),
                            line.intValueForKey("quantity")}));
    }
    std::ranges::sort(contents);
    return contents;
}

QString PlaceOrderRecord::codFee() const {
    const QString fee = json.safeStringTrim("format_cod_fee");
    return fee == u"0" ? QString() : fee;
}
