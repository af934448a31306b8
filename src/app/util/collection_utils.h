#pragma once

#include "platform/json/json.h"

struct IndexPath;

// Small jobs on lists and on the parameters of requests.
class CollectionUtils {
public:
    // The same rows in random order.
    static Json getRandomRows(const Json& rows);
    static QList<IndexPath> indexPathForRowToArray(int row);
    // Sets the stored campaign fields that are not empty.
    static void populateAttributionToMap(Json& params);
};
