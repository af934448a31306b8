/*
 * Answers the product lists of categories, searches, new arrivals and rankings. The handlers turn
 * the request into a DemoQuery, adjust it where needed, and let pageOf search the catalogue and
 * make cards of one page. Categories and searches take a longer way through pageWithChoices, which
 * runs a second, wider search to find out which filters to offer. Queries that get changed are
 * copies, so a trial with another filter does not affect the list itself.
 */
#include "demo/pictures/addresses.h"
#include "demo/records/cards.h"
#include "demo/records/categories.h"
#include "demo/records/files.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

// Tries one value in place of those chosen for the same attribute, on a copy of the query, while
// the other filters stay. If red is chosen, blue is tested as blue alone and not together with
// red, so a customer can see what switching or adding would find.
bool findsAny(const DemoProducts& products, DemoQuery query, const QString& attributeId, const QString& valueId) {
    query.attributeValues[attributeId] = {valueId};
    return std::ranges::any_of(products, [&](const DemoProduct* product) { return query.matches(*product); });
}

// A value is offered when it would find something beside the other choices, or is chosen already.
Json attributeGroups(const DemoCall& request, const DemoProducts& products, const DemoQuery& chosen) {
    Json groups = Json::list();
    for (const DemoFeature& attribute : DemoCatalog::attributesOf(products)) {
        Json values = Json::list();
        for (const DemoFeature::Value& value : attribute.values) {
            // For an attribute without a choice, value() gives an empty list, so nothing in it
            // counts as chosen.
            const bool isChosen = chosen.attributeValues.value(attribute.id).contains(value.id);
            // The chosen values skip the trial: they must stay in the list even when they find
            // nothing, or they could not be taken back.
            if (!isChosen && !findsAny(products, chosen, attribute.id, value.id)) continue;
            values.append(
                Json{{"vi", value.id}, {"v", inLanguage(value.name, request)}, {"checkState", isChosen ? "5" : "0"}});
        }
        // An attribute of which no value is left would be an empty heading, so it is dropped.
        if (values.count() == 0) continue;
        groups.append(Json{{"fi", attribute.id}, {"fn", inLanguage(attribute.name, request)}, {"items", values}});
    }
    return groups;
}

// Walks through the activities and not the products, so an activity gets one card however many of
// the products belong to it.
Json activities(const DemoCall& request, const DemoProducts& products) {
    Json cards = Json::list();
    for (const DemoActivity& activity : DemoActivity::all())
        if (std::ranges::any_of(products, [&](const auto* product) { return product->activityId == activity.id; }))
            cards.append(activityCard(request, activity));
    return cards;
}

// The count is that of all finds, not of the cards sent: with 45 finds it is 45 on each page.
Json pageOf(DemoCall& request, const DemoQuery& query) {
    const DemoProducts found = request.state<DemoCatalog>().search(query);
    const DemoProducts page = DemoCatalog::page(found, request.intParam("page", 1));
    return success(productCards(request, page)).set("count", int(found.size()));
}

// The choices are those of the whole category or search, so that a filter that finds nothing can be taken back.
Json pageWithChoices(DemoCall& request) {
    // Two searches with different aims: the full query fills the list, while the one below keeps
    // only categories and keyword. attributeGroups then tests the products of the wider search
    // against the full query, one value at a time.
    const DemoQuery query = DemoQuery::of(request);
    const DemoProducts all =
        request.state<DemoCatalog>().search({.categoryIds = query.categoryIds, .keyword = query.keyword});
    Json warehouses = Json::list();
    for (const QString& code : DemoCatalog::warehousesOf(all)) warehouses.append(code);
    return pageOf(request, query)
        .set("attr", attributeGroups(request, all, query))
        .set("warehouse", warehouses)
        .set("activity_info", activities(request, all));
}

// A top category and its children show their own campaign first; further down there are no banners.
Json banners(DemoCall& request, const QString& categoryId) {
    Json banners = Json::list();
    const QStringList path = DemoCategories::path(categoryId);
    // The path is empty for an unknown category, has one entry for a top category and two for its
    // child.
    if (path.isEmpty() || path.size() > 2) return banners;
    for (const Json& campaign : demoJson("category_banners.json")) {
        // The path begins with the top category, so a child shows the banners of its parent.
        if (!campaign["shownIn"].contains(path.first())) continue;
        const QString page = QString("/Wholesale-Offers-c-%1.html").arg(campaign["leadsTo"].toText());
        banners.append({{"banners_image", bannerAddress(request, campaign["banner"].toText(), {1050, 390})},
                        {"banners_url", request.address("web", page)}});
    }
    return banners;
}

DemoReply category(DemoCall& request) {
    // Without a category in the request, value(0) gives an empty id where at(0) would fail.
    const QString id = DemoQuery::of(request).categoryIds.value(0);
    return pageWithChoices(request)
        .set("cate_name", inLanguage(DemoCategories::name(id), request))
        .set("categoryBanners", banners(request, id));
}

DemoReply search(DemoCall& request) {
    return pageWithChoices(request);
}

DemoReply newArrivals(DemoCall& request) {
    DemoQuery query = DemoQuery::of(request);
    // Popular gives way to Newest even if the request named it; any other order is kept.
    if (query.sort == DemoQuery::Sort::Popular) query.sort = DemoQuery::Sort::Newest;
    return pageOf(request, query);
}

// The app's link to the best sellers names categories that this shop need not have.
template <DemoQuery::Sort usualSort>
DemoReply ranking(DemoCall& request) {
    DemoQuery query = DemoQuery::of(request);
    // Drops the ids that have no path here. If none is left, the query simply names no category,
    // and the ranking is not tied to one.
    query.categoryIds.removeIf([](const QString& id) { return DemoCategories::path(id).isEmpty(); });
    // For getTopSellers this changes nothing, as its usual order is Popular itself; getTrends
    // turns Popular into Reviews.
    if (query.sort == DemoQuery::Sort::Popular) query.sort = usualSort;
    return pageOf(request, query);
}

const ComRoutes indexRoutes("index", {{"getNewarrival", newArrivals},
                                      {"getTopSellers", ranking<DemoQuery::Sort::Popular>},
                                      {"getTrends", ranking<DemoQuery::Sort::Reviews>}});
const ComRoutes categoryRoutes("cate", {{"showFilterProduct", category}});
const ComRoutes searchRoutes("search", {{"getSearchData", search}, {"getDebrisBySearch", plainSuccess}});

}  // namespace
