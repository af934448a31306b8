#pragma once

#include "checkout/page/place_order_record.h"

// Reads a reply of the one-page cart: the group of split orders, which has the keys of a place-order record, and
// beside it the products saved for later.
struct CartGroup {
    static constexpr auto loadPath = "/index.php?com=shopcart&t=getGroupResult";
    static QString path(const QString& action) { return "/index.php?com=shopcart&t=" + action; }

    // A list for an empty cart; absent when the shop sent nothing, or a text.
    Json json() const;
    PlaceOrderRecord record() const { return {json()}; }
    // By the number of their warehouse.
    QList<SplitOrder> splitOrders() const;
    Json tempProducts() const { return reply["temp_products"].toList(); }

    // Neither a cart nor saved products.
    bool isBlank() const;
    bool isShopcartEmptyMode() const { return record().splitOrders().isEmpty(); }
    bool isHasUnableReach() const;
    bool isNeedShowPhone() const { return analyzePhoneNumState() || record().asksForPhone(); }
    // Whether a parcel goes by a carrier who needs a phone number.
    bool analyzePhoneNumState() const;

    Json reply;
};
