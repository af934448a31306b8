/*
 * Keeps the chosen category and its attribute filters in step: choosing another category drops the
 * filters.
 */
#include "catalog/cate_newest_model.h"

#include "catalog/list_codes.h"

void CateNewestModel::chooseCategory(const QString& cateId, const QString& name) {
    // With no category chosen yet the default one is shown, so choosing that keeps the attributes.
    // The comparison must come before the assignment, as this may refer to the very member that is
    // overwritten.
    const QString& shownId = currentQueryCateId.isEmpty() ? defaultCateID : currentQueryCateId;
    if (cateId != shownId) clearAttributes();
    currentQueryCateId = cateId;
    cateName = name;
}

void CateNewestModel::clearAttributes() {
    lastAttributeDic = Json::dict();
    attributeNames = Json::list();
    filterJson.clear();
}

void CateNewestModel::generateFilterJson() {
    filterJson = AttributeFilter::text(lastAttributeDic);
}
