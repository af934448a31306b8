/*
 * Serves the shop's offers: flash deals, preorders, collections and public coupons. The product
 * handlers set a flag on a DemoQuery, take one page of what it finds and turn it into cards. Flash
 * deals and preorders pass the same query on to categoriesOf, so the categories they list are
 * those that hold such offers.
 */
#include "demo/records/cards.h"
#include "demo/records/categories.h"
#include "demo/records/coupons.h"
#include "demo/records/details.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

constexpr int day = 24 * 60 * 60;

// The top categories in which the query finds something, whichever of them is chosen.
Json categoriesOf(DemoCall& request, DemoQuery query) {
    Json categories = Json::list();
    for (const QString& id : DemoCategories::roots()) {
        // Replaces the chosen category in a copy of the query, while its other filters stay. This
        // costs one search for each top category.
        query.categoryIds = {id};
        if (request.state<DemoCatalog>().search(query).isEmpty()) continue;
        categories.append({{"categories_id", id}, {"categories_name", inLanguage(DemoCategories::name(id), request)}});
    }
    return categories;
}

DemoProducts pageOf(DemoCall& request, const DemoQuery& query) {
    return DemoCatalog::page(request.state<DemoCatalog>().search(query), request.intParam("page", 1));
}

DemoReply flashDeals(DemoCall& request) {
    DemoQuery query = DemoQuery::of(request);
    // Set after the request is read, so the request cannot undo it, and before categoriesOf, which
    // needs it too.
    query.onlyFlashDeals = true;
    return success(productCards(request, pageOf(request, query)))
        .set("categories", categoriesOf(request, query))
        .set("left_time", secondsToMidnight());
}

DemoReply preorders(DemoCall& request) {
    DemoQuery query = DemoQuery::of(request);
    query.onlyPreorders = true;
    Json cards = Json::list();
    // The time left follows from the product's id, so it does not jump between requests: id 25
    // gives 25 % 11 = 3 days, plus the seconds to midnight.
    for (const DemoProduct* product : pageOf(request, query))
        cards.append(
            productCard(request, *product).set("left_time", product->id.toInt() % 11 * day + secondsToMidnight()));
    return success(cards).set("categories", categoriesOf(request, query));
}

// Each is what one top category has on offer.
DemoReply collection(DemoCall& request) {
    static const QMap<QString, QString> categories{
        {"31", "1200"}, {"32", "1500"}, {"33", "1696"}, {"34", "1729"}, {"35", "2000"}};
    const QString category = categories.value(request.param("collection_id"));
    // An unknown collection is answered as an empty list and not as a refusal.
    if (category.isEmpty()) return success(Json::list());
    return success(productCards(request, pageOf(request, {.categoryIds = {category}, .onlyDiscounted = true})))
        .set("title", inLanguage(DemoCategories::name(category), request));
}

DemoReply hotCoupons(DemoCall& request) {
    Json coupons = Json::list();
    // The first page already holds all the coupons. Without this, an app that loads page after
    // page would get the same ones again.
    if (request.intParam("page", 1) > 1) return success(coupons);
    for (const DemoCoupon& coupon : DemoCoupon::publicOnes())
        coupons.append(coupon.record(request).set("is_applied", coupon.code == walletOf(request).appliedCode));
    return success(coupons);
}

const ComRoutes routes("deals",
                       {{"getFlashDeals", flashDeals}, {"getPreorders", preorders}, {"getCollection", collection}});
const ComRoutes couponRoutes("coupon", {{"getHotCoupons", hotCoupons}});

}  // namespace
