/*
 * Keeps the filter choices consistent while replies come and go. The chosen values live in
 * `lastAttributeDic` and `attributeNames`, which are filled and cleared together here, and
 * `filterJson` is their text form. takeReply merges a new reply with what is still chosen, and
 * adoptFilterJson goes the other way, from text to chosen values.
 */
#include "catalog/filter/cate_newest_model.h"

#include "catalog/list/list_codes.h"

namespace {

// Gives all options of the reply, then those former ones that are chosen but not named. With A and
// B named, A and C chosen and C among the former, the result is A, B, C.
Json namedOrChosen(const Json& named, const Json& former, const char* idKey, QStringList chosenIds) {
    Json options = named.toList();
    for (const Json& option : named) chosenIds.removeAll(option.safeString(idKey));
    for (const Json& option : former)
        if (chosenIds.contains(option.safeString(idKey))) options.append(option);
    return options;
}

}  // namespace

void CateNewestModel::chooseCategory(const QString& cateId, const QString& name) {
    // Refers to the member itself, so the comparison has to come before currentQueryCateId is
    // assigned below.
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

void CateNewestModel::takeReply(const Json& reply, bool isSearch) {
    QStringList groupIds;
    for (const Json& value : attributeNames) groupIds.append(value.safeString("filterId"));
    // The former groups are read from cateListJson, so this must happen before the next line
    // replaces it.
    const Json groups = namedOrChosen(reply["attr"], cateListJson["attr"], "fi", groupIds);
    cateListJson = Json(reply).set("attr", isSearch ? Json::list() : groups);
    activityInfo = namedOrChosen(reply["activity_info"], activityInfo, "filter_keyword", checkActivity.keys());
}

void CateNewestModel::dropMarks() {
    Json groups = Json::list();
    for (Json group : cateListJson["attr"]) {
        Json values = Json::list();
        for (Json value : group["items"]) values.append(value.remove("checkState"));
        groups.append(group.set("items", values));
    }
    cateListJson.set("attr", groups);
}

void CateNewestModel::adoptFilterJson() {
    QStringList wantedIds;
    for (const Json& group : Json::parse(filterJson)) wantedIds += group["filter_value_id"].toTexts();
    for (const Json& group : cateListJson["attr"]) {
        for (const Json& value : group["items"]) {
            const QString id = value.safeString("vi");
            // Skipping ids that are already chosen lets this run after every reply without adding
            // a value twice.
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
