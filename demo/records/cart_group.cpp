/*
 * Answers a change of the order with the checkout's record, either as it is or extended for the
 * one-page cart. For the latter, groupReply() first sets ticks and payment, because
 * placeOrderRecord() works from that state. groupOf() then joins the orders that can be placed and
 * those that cannot into one list, and completed() adds the details of the cart rows to both.
 */
#include "demo/records/cart_group.h"

#include "demo/records/cart_cards.h"
#include "demo/records/checkout.h"
#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

// With the keys that only the one-page cart reads.
Json completed(DemoCall& request, Json order, bool canBeOrdered) {
    Json lines = Json::list();
    int pieces = 0;
    for (Json line : order["products"]) {
        const DemoCartRow* row = cartOf(request).find(line["cart_id"].toText());
        // A line without a row in the cart is dropped, and its pieces are not counted.
        if (!row) continue;
        pieces += row->quantity;
        line.set("warehouse", row->warehouse).set("active", int(canBeOrdered));
        if (!canBeOrdered) line.set("noActiveMsg", translated("This item cannot be ordered now.", request));
        if (!row->accessoryId.isEmpty()) line.set("acce", row->accessoryId);
        lines.append(line);
    }
    return order.set("products", lines).set("itemTotal", pieces);
}

Json groupOf(DemoCall& request) {
    Json group = placeOrderRecord(request);
    // With nothing selected the record is an empty list, which has no orders to extend and is
    // passed on as it is.
    if (!group.isDict()) return group;

    Json orders = Json::list();
    for (const Json& order : group["cart_items"]) orders.append(completed(request, order, true));
    for (Json order : group["cart_items_false"]) {
        // The first product speaks for the whole order here.
        const QString warehouse = order["products"].at(0)["cart_warehouse"].toText();
        order.merge({{"warehouse", warehouse},
                     {"warehouseName", DemoProduct::warehouseName(warehouse)},
                     {"defaultShip", "none"},
                     {"defaultShipName", translated("No shipping method is available.", request)}});
        orders.append(completed(request, order, false));
    }
    group.remove("cart_items_false");
    return group.merge({{"cart_items", orders},
                        {"order_num", orders.count()},
                        {"cart_products_num", cartOf(request).pieces()},
                        {"show_promo_tips", 1}});
}

}  // namespace

Json placeOrderReply(DemoCall& request) {
    return success(placeOrderRecord(request));
}

Json groupReply(DemoCall& request) {
    DemoCart& cart = cartOf(request);
    // Loops over a copy, since select() writes to the cart's own rows.
    for (const DemoCartRow& row : QList(cart.rows())) cart.select(row.id, true);
    checkoutOf(request).paysOnDelivery = false;
    return success(groupOf(request)).set("temp_products", savedProductCards(request));
}

Json savedProductCards(DemoCall& request) {
    Json cards = Json::list();
    // A saved row whose product is gone has no card and is left out, though it stays saved.
    for (const DemoCartRow& row : cartOf(request).savedRows())
        if (const Json card = cartProductCard(request, row); card.isDict()) cards.append(card);
    return cards;
}
