#pragma once

#include "platform/json/json.h"

// What the beacons, the remote log and the purchase reports have in common.
class Reports {
public:
    struct Order {
        QString orderIds;
        QStringList prodIds;
        double shipping = 0;
        double total = 0;
        // Stands between the language and the pay method.
        Json discounts;
        QString payMethod;
        Json source;
    };

    static constexpr auto ordersTable = "KelbOrders";

    // An order with the device, the campaign, the currency and the language in which it was made.
    static Json orderRecord(const Order& order);
    static QStringList skusOf(const Json& products);
    static QString jsonText(const Json& value);

    // Yes at the debug level from which whole records go to the console.
    static bool isVerbose();
    static void logPost(const Json& record);
};
