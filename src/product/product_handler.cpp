#include "product/product_handler.h"

#include "platform/core/pending.h"

Json ProductHandler::filterSameProds(const Json& rows, const Json& newRows) {
    QSet<QString> listed;
    for (const Json& row : rows) listed.insert(row["products_id"].toText());

    Json kept = Json::list();
    for (const Json& row : newRows) {
        const QString id = row["products_id"].toText();
        if (!listed.contains(id)) kept.append(row);
        listed.insert(id);
    }
    return kept;
}

void ProductHandler::appendByViewHistoryCateItems(Json& page, int pickCount) {
    PENDING("ProductHandler::appendByViewHistoryCateItems");
}
