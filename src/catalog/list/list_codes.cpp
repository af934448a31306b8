/*
 * Turns sort and warehouse indexes into labels and request codes, checks typed prices, and builds
 * the filter text from chosen attribute values. Nothing is kept between calls, so labels are
 * looked up anew each time. The filter text made from the choices is also what the short form for
 * web addresses is parsed from.
 */
#include "catalog/list/list_codes.h"

#include "app/core/kq_language.h"
#include "platform/text/text_scanner.h"

ListSort ListSort::at(int index) {
    switch (index) {
        case 0: return {KQLanguage::get("POPULAR"), 0, 1};
        case 1: return {KQLanguage::get("REVIEWS"), 1, 4};
        case 2: return {KQLanguage::get("NEW"), 2, 2};
        case 3: return {KQLanguage::get("PRICELOW"), 3, 3};
        case 4: return {KQLanguage::get("PRICEHIGH"), 4, 4};
        case 5: return {KQLanguage::get("DISCOUNT"), 7, 3};
        default: return {.requestValue = index};
    }
}

ListWarehouse ListWarehouse::at(int index) {
    switch (index) {
        // Leaves the request value empty, so a query for all warehouses carries no such parameter.
        case 0: return {.code = "CN", .label = KQLanguage::get("WAREHOUSE.ALL")};
        case 1: return {"UK", "UK", "EU", "icon_eu"};
        case 2: return {"USA", "USA", "US", "icon_usa"};
        case 3: return {"HK", "HK", "HK", "icon_china"};
        case 4: return {"FR", "FR", "FR", "icon_fr"};
        case 5: return {"AU", "AU", "AU", "icon_au"};
        default: return {};
    }
}

std::optional<PriceRange::Bound> PriceRange::wrongBound(const QString& lower, const QString& upper) {
    const std::optional<double> from = TextScanner(lower).readFloat(), to = TextScanner(upper).readFloat();
    if (!lower.isEmpty() && !from) return Bound::Lower;
    if (!upper.isEmpty() && !to) return Bound::Upper;
    // An open side is never compared: "" and "10" pass, while "20" and "10" report the upper
    // bound.
    if (from && to && *from > *to) return Bound::Upper;
    return {};
}

QString AttributeFilter::text(const Json& chosenValues) {
    Json idsByGroup = Json::dict();
    for (const Json::Entry& chosen : chosenValues.entries()) {
        const QString groupId = chosen.value.safeString("filterId");
        // Values of one group gather under its id, so 345 and 346 of group 12 end in one entry
        // with two ids.
        idsByGroup.set(groupId, idsByGroup[groupId].toList().append(chosen.value.safeString("vi")));
    }
    Json groups;
    for (const auto& [groupId, ids] : idsByGroup.entries())
        groups.append({{"filter_id", groupId}, {"filter_value_id", ids}});
    // Without choices nothing was appended and this is no list yet, which gives "" rather than
    // "[]".
    return groups.isList() ? QString::fromUtf8(groups.serialize()) : "";
}

QStringList AttributeFilter::valueNames(const Json& chosenValues) {
    QStringList names;
    for (const Json::Entry& chosen : chosenValues.entries()) names.append(chosen.value.safeString("v"));
    // Values of different groups may share a name, so there can be fewer names than chosen values.
    names.removeDuplicates();
    return names;
}

QString AttributeFilter::shortForm(const QString& text) {
    QStringList tags;
    for (const Json& group : Json::parse(text)) {
        const QStringList ids = group["filter_value_id"].toTexts();
        if (!ids.isEmpty()) tags.append(group.safeString("filter_id") + u'v' + ids.first());
    }
    return tags.join(u'-');
}
