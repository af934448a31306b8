#pragma once

#include "platform/core/ref.h"
#include "platform/json/json.h"

struct ProdListQuery;

// Searches and categories akin to a product list, which it shows once among its products.
class RelatedLinks : public Counted {
public:
    void fetchRelateCateDatas(const ProdListQuery& query);
    // The rows, behind one row of links when there are any that were not shown yet.
    Json appendRelateMockRows(Json rows);

private:
    void fetchForCategory(const QString& cateId);
    void fetchForKeyword(const QString& keyword);

    Json items_;
    // Only the answer to the latest question counts.
    int question_ = 0;
};
