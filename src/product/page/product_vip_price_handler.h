#pragma once

#include "platform/json/json.h"

// What a customer is told about a product's VIP price, as HTML. Both take the "vip_info" of a stock reply.
class ProductVipPriceHandler {
public:
    // Empty when there is nothing to say.
    static QString explanation(const Json& vipInfo);
    // The same for a product that has a price for each level.
    static QString getVipPriceDate(const Json& vipInfo);
};
