#include "catalog/filter/cate_newest_model.h"

#include "catalog/list/list_codes.h"

void CateNewestModel::chooseCategory(const QString& cateId, const QString& name) {
    const QString& shownId = currentQueryCateId.isEmpty() ? defaultCateID : currentQueryCateId;
    if (cateId != shownId) clearNarrowing();
    currentQueryCateId = cateId;
    cateName = name;
}

void CateNewestModel::clearAttributes() {
    lastAttributeDic = Json::dict();
    attributeNames = Json::list();
    filterJson.clear();
}

void CateNewestModel::clearNarrowing() {
    clearAttributes();
    checkActivity = Json::dict();
    isDiscount = isClearance = isShipInHour = isPresale = "0";
    lastMinPrice = lastMaxPrice = "";
}

void CateNewestModel::clearFilters() {
    clearNarrowing();
    lastSelectWarehouse = 0;
    expansion = false;
}

void CateNewestModel::takeActivities(const Json& named) {
    QStringList keywords;
    for (const Json& activity : named) keywords.append(activity.safeString("filter_keyword"));
    const Json former = std::exchange(activityInfo, named.toList());
    for (const Json& activity : former) {
        const QString keyword = activity.safeString("filter_keyword");
        if (checkActivity.has(keyword) && !keywords.contains(keyword)) activityInfo.append(activity);
    }
}

void CateNewestModel::adoptFilterJson() {
    QStringList wantedIds;
    for (const Json& group : Json::parse(filterJson)) wantedIds += group["filter_value_id"].toTexts();
    for (const Json& group : cateListJson["attr"]) {
        for (const Json& value : group["items"]) {
            const QString id = value.safeString("vi");
            if (!wantedIds.contains(id) || lastAttributeDic.has(id)) continue;
            const Json chosen = Json(value).set("filterId", group.safeString("fi"));
            lastAttributeDic.set(id, chosen);
            attributeNames.append(chosen);
        }
    }
}

void CateNewestModel::generateFilterJson() {
    filterJson = AttributeFilter::text(lastAttributeDic);
}
