#pragma once

#include "platform/json/json.h"

// A guest's cart in the table "shopcart" of the device, from which the shop can be told of it again. Main thread.
class LocalCartHandler {
public:
    static void clearLocalShopcartIfNeeded();
    // Of the option selector's item: "pid", "sku", "warehouse", "opt_value", "qty". An equal line grows.
    static void addProdToLocalCart(const Json& item);
    // One line for each of the "products" of each group. The caller clears the table first.
    static void fullyUpdateLocalCart(const Json& groups);

    // The table stays as it is.
    static void syncLocalCartsToRemoate();
    // Takes the count of the home screen's data; when the shop knows of no items, it gets those of the table.
    static void syncUnloginUserCartNumFromIndexData(const Json& indexData);
};
