/*
 * Shuffles rows, wraps a row number as an index path and adds stored campaign fields to request
 * parameters.
 */
#include "app/util/collection_utils.h"

#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/core/random.h"
#include "toolkit/lists/list_changes.h"

Json CollectionUtils::getRandomRows(const Json& rows) {
    // The shuffle works on a copy, so the caller's rows keep their order.
    QList<Json> order(rows.begin(), rows.end());
    Random::shuffle(order);
    Json shuffled = Json::list();
    for (const Json& row : order) shuffled.append(row);
    return shuffled;
}

QList<IndexPath> CollectionUtils::indexPathForRowToArray(int row) {
    return {IndexPath(0, row)};
}

void CollectionUtils::populateAttributionToMap(Json& params) {
    for (const char* key : {"utm_campaign", "utm_source", "utm_medium", "utm_content", "utm_design"}) {
        // An empty value is skipped, which leaves a field already set in the parameters as it is.
        const QString value = EXUtil::getVal(key);
        if (TextUtil::isNotEmpty(value)) params.set(key, value);
    }
}
