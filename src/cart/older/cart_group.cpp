/*
 * Finds the cart in a reply, whichever of two keys it came under, and answers questions about its
 * split orders. The other methods go through json, so a reply without a usable group reads as an
 * absent cart.
 */
#include "cart/older/cart_group.h"

Json CartGroup::json() const {
    const Json group = reply.result().isNothing() ? reply["group_result"] : reply.result();
    return reply.isDict() && (group.isDict() || group.isList()) ? group : Json();
}

QList<SplitOrder> CartGroup::splitOrders() const {
    QList<SplitOrder> orders = record().splitOrders();
    // Orders with equal warehouse numbers keep the order in which the shop sent them.
    std::ranges::stable_sort(orders, {}, [](const SplitOrder& order) { return order.json["warehouse"].toInt(); });
    return orders;
}

bool CartGroup::isBlank() const {
    // An empty list with saved products is not blank, but an absent group is, whatever
    // tempProducts holds.
    return json().isAbsent() || (json().isList() && tempProducts().count() == 0);
}

bool CartGroup::isHasUnableReach() const {
    return std::ranges::any_of(splitOrders(), [](const SplitOrder& order) { return order.defaultShip() == u"none"; });
}

bool CartGroup::analyzePhoneNumState() const {
    static const QStringList carriers{"cndhl_cndhl", "chinapost_chinapost", "cnems_cnems"};
    return std::ranges::any_of(splitOrders(),
                               [](const SplitOrder& order) { return carriers.contains(order.defaultShip()); });
}
