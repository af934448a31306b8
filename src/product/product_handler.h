#pragma once

#include "platform/core/json.h"

// Rules about lists of products that many screens share.
class ProductHandler {
public:
    // The new rows whose product is neither listed already nor earlier among the new ones.
    static Json filterSameProds(const Json& rows, const Json& newRows);
    // Puts a row with categories of recently viewed products in front of a page.
    static void appendByViewHistoryCateItems(Json& page, int pickCount);
};
