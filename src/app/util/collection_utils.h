#pragma once

#include "platform/core/json.h"

class CollectionUtils {
public:
    // The same rows in random order.
    static Json getRandomRows(const Json& rows);
    // Sets the stored campaign fields that are not empty.
    static void populateAttributionToMap(Json& params);
};
