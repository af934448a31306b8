#include "demo/records/catalog.h"
#include "demo/records/categories.h"
#include "demo/records/money.h"
#include "platform/text/text_scanner.h"

namespace {

// The customer types the bounds in the currency that is shown; what follows a number does not count ("12,50").
std::optional<double> dollarsOf(const DemoRequest& request, const QString& name) {
    const std::optional<double> amount = TextScanner(request.param(name)).readFloat();
    if (!amount) return {};
    return *amount / DemoCurrency::of(request).perDollar;
}

bool isInAny(const DemoProduct& product, const QStringList& categoryIds) {
    return std::ranges::any_of(DemoCategories::path(product.categoryId),
                               [&](const QString& id) { return categoryIds.contains(id); });
}

bool hasWords(const DemoProduct& product, const QString& keyword) {
    QStringList texts{product.id, product.sku};
    for (const Json& names : {product.name, DemoCategories::name(product.categoryId)})
        for (const auto& [language, name] : names.entries()) texts.append(name.toText());
    const QString text = texts.join(' ');
    return std::ranges::all_of(keyword.split(' ', Qt::SkipEmptyParts),
                               [&](const QString& word) { return text.contains(word, Qt::CaseInsensitive); });
}

bool hasAttributes(const DemoProduct& product, const QMap<QString, QStringList>& wanted) {
    return wanted.size() == std::ranges::count_if(product.attributes, [&](const DemoFeature& attribute) {
               return wanted.value(attribute.id).contains(attribute.values.first().id);
           });
}

bool hasMarks(const DemoProduct& product, const DemoQuery& query) {
    return (!query.onlyDiscounted || product.discount > 0) && (!query.onlyClearance || product.isClearance) &&
           (!query.onlyShippedInADay || product.shipsInADay) && (!query.onlyPreorders || product.isPreorder) &&
           (!query.onlyFlashDeals || product.isFlashDeal);
}

}  // namespace

DemoQuery DemoQuery::of(const DemoRequest& request) {
    DemoQuery query{.categoryIds = request.param("cate_id").replace('-', ',').split(',', Qt::SkipEmptyParts),
                    .keyword = request.param("keyword"),
                    .brandId = request.param("brand_id"),
                    .warehouse = request.param("warehouse"),
                    .leastDollars = dollarsOf(request, "pfrom"),
                    .mostDollars = dollarsOf(request, "pto"),
                    .onlyDiscounted = request.intParam("catDiscount") == 1,
                    .onlyClearance = request.intParam("clearance") == 1,
                    .onlyShippedInADay = request.intParam("catShip24hours") == 1,
                    .onlyPreorders = request.intParam("catPreorder") == 1,
                    .sort = Sort(request.intParam("sort"))};
    for (const Json& group : Json::parse(request.param("filter")))
        query.attributeValues[group["filter_id"].toText()] += group["filter_value_id"].toTexts();
    for (const DemoActivity& activity : DemoActivity::all())
        if (request.param(activity.keyword) == activity.id) query.activityIds.append(activity.id);
    return query;
}

bool DemoQuery::matches(const DemoProduct& product) const {
    if (!categoryIds.isEmpty() && !isInAny(product, categoryIds)) return false;
    if (!brandId.isEmpty() && product.brandId != brandId) return false;
    if (!warehouse.isEmpty() && !product.stock.contains(warehouse)) return false;
    if (leastDollars && product.finalPrice() < *leastDollars) return false;
    if (mostDollars && product.finalPrice() > *mostDollars) return false;
    if (!activityIds.isEmpty() && !activityIds.contains(product.activityId)) return false;
    return hasMarks(product, *this) && hasAttributes(product, attributeValues) &&
           (keyword.isEmpty() || hasWords(product, keyword));
}
