/*
 * Answers the category tree, the brand list and the banners that lead into categories. The tree
 * and the brands come ready from the records. The banners are put together for each request, so
 * that their picture and page addresses carry the hosts from the settings.
 */
#include "demo/pictures/addresses.h"
#include "demo/records/cards.h"
#include "demo/records/categories.h"
#include "demo/records/files.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

// Every version is answered with the present one.
DemoReply smartCategories(DemoCall& request) {
    return success(DemoCategories::smart(languageOf(request)));
}

DemoReply brands(DemoCall& request) {
    // Sent without success(), because the shipped file already has its own "result" around the
    // rows.
    return shippedJson("brands.json");
}

DemoReply warehouseBanners(DemoCall& request) {
    const auto banner = [&](const QString& name, const QString& page) {
        return Json{{"img", bannerAddress(request, name, {770, 630})}, {"banner", request.address("web", page)}};
    };
    return success(Json{{"EU", banner("warehouse-eu", "/Wholesale-Electronics-c-1729.html")},
                        {"US", banner("warehouse-us", "/Wholesale-Home-c-1696.html")}});
}

// Those of the categories that are asked for come first. Each leads to the best product of its campaign.
DemoReply newBanners(DemoCall& request) {
    const QStringList wanted = request.param("cate_id").split(',');
    Json fitting = Json::list(), others = Json::list();
    // The first page holds every banner, so later pages are empty.
    if (request.intParam("page") > 1) return success(fitting);
    for (const Json& campaign : demoJson("category_banners.json")) {
        const DemoProducts found = request.state<DemoCatalog>().search({.categoryIds = {campaign["leadsTo"].toText()}});
        // A campaign without products has nothing to lead to, and first() below needs at least
        // one.
        if (found.isEmpty()) continue;
        const bool fits =
            std::ranges::any_of(wanted, [&](const QString& id) { return campaign["shownIn"].contains(id); });
        (fits ? fitting : others)
            .append({{"banners_image", bannerAddress(request, campaign["banner"].toText(), {1050, 390})},
                     {"banners_url", productCard(request, *found.first())["url"]}});
    }
    // Within both groups the order of the campaign file is kept.
    return success(fitting.appendAll(others));
}

const ComRoutes routes("cate", {{"getCatTree", smartCategories},
                                {"getBrands", brands},
                                {"getNewBanners", newBanners},
                                {"getWarehouseBanners", warehouseBanners}});

}  // namespace
