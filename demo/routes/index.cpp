/*
 * Builds the app's home screen: banners, link blocks, deals, events and the list of
 * recommendations. The fixed parts come from home.json and are filled with products found in
 * DemoCatalog. indexData sends everything at once with the first round of deals; refreshIndexData
 * then sends only the deals, one round further each time. Both the deals and the recommendations
 * page through pageInRounds, so they do not run dry.
 */
#include "demo/pictures/addresses.h"
#include "demo/records/cards.h"
#include "demo/records/categories.h"
#include "demo/records/customers.h"
#include "demo/records/events.h"
#include "demo/records/files.h"
#include "demo/records/language.h"
#include "demo/records/push_choices.h"
#include "demo/routes.h"

namespace {

constexpr int flashDealsShown = 4;
constexpr int preordersShown = 4;
constexpr QSize bannerSize(750, 330);

// Each refresh moves on to the next deals.
struct DealRound {
    // Stays 0 until the first refresh; indexData shows round 0 without reading this.
    int number = 0;
};

// Where the pages run out they begin again.
DemoProducts pageInRounds(const DemoProducts& products, int number, int size) {
    // Rounds up, so 9 products at 4 a page make 3 pages. An empty list still counts as one page,
    // which keeps the modulo below from dividing by zero.
    const int pageCount = std::max(1, int(products.size() + size - 1) / size);
    // Page numbers start at 1, and smaller ones count as 1. Of 3 pages, number 4 gives 3 % 3 + 1 =
    // 1.
    return DemoCatalog::page(products, (std::max(1, number) - 1) % pageCount + 1, size);
}

Json deals(DemoCall& request, int round) {
    const auto cards = [&](const DemoQuery& query, int count) {
        DemoProducts found = request.state<DemoCatalog>().search(query);
        // A strip has no half-filled rows.
        if (found.size() > count) found.resize(found.size() / count * count);
        // Rounds count from 0, pages from 1.
        return productCards(request, pageInRounds(found, round + 1, count));
    };
    return {{"flashDeal", Json{{"superdeals", cards({.onlyFlashDeals = true}, flashDealsShown)}, {"new_fd", 1}}},
            {"preorder", cards({.onlyPreorders = true}, preordersShown)}};
}

// Each leads to the best-selling product of its category.
Json banners(DemoCall& request, const Json& entries) {
    Json banners = Json::list();
    for (const Json& entry : entries) {
        const DemoProducts found = request.state<DemoCatalog>().search({.categoryIds = {entry["category"].toText()}});
        // A category without products gets no banner, as there would be nothing to lead to.
        if (found.isEmpty()) continue;
        banners.append({{"banner_image", bannerAddress(request, entry["banner"].toText(), bannerSize)},
                        {"products_id", found.first()->id},
                        {"url", ""}});
    }
    return banners;
}

Json links(const DemoCall& request, const Json& entries) {
    Json links = Json::list();
    for (const Json& entry : entries)
        links.append({{"img", iconAddress(request, entry["drawing"].toText(), entry["colour"].toText())},
                      {"text", inLanguage(entry["text"], request)},
                      {"deeplink", entry["deeplink"]}});
    return links;
}

DemoReply indexData(DemoCall& request) {
    const Json home = demoJson("home.json");
    // The ratio is height by width, taken from the same size that the banners are drawn in.
    Json data{{"category_tree_version", DemoCategories::shippedVersion},
              {"disableCates", Json::list()},
              {"iptocountry", Json{{"middle_east_countries", Json::list({"AE", "BH", "KW", "OM", "QA", "SA"})}}},
              {"notify_settings", pushChoicesOf(request)},
              {"banners", banners(request, home["banners"])},
              {"banners_ratio", double(bannerSize.height()) / bannerSize.width()},
              {"blocks", links(request, home["blocks"])},
              {"left_sidebar", links(request, home["menu"])},
              {"middle_banner", Json{{"banner_image", bannerAddress(request, "deals", {750, 200})},
                                     {"url", request.address("mobileWeb", "/flash-deals.html")}}}};
    return success(data.merge(deals(request, 0)).merge(visitorProfile(request)).merge(runningEvents(request)));
}

DemoReply refreshIndexData(DemoCall& request) {
    // Raised before use, so the first refresh already shows the second page of deals.
    return success(deals(request, ++request.state<DealRound>().number));
}

// What the link of a campaign asks for comes first, then the best sellers; those on offer above the list come last.
DemoReply recommendations(DemoCall& request) {
    DemoProducts products = request.state<DemoCatalog>().search();
    const QStringList wanted = request.param("pids").split(u',');
    // The sort is stable, so each of the three groups keeps the order of the search. Being wanted
    // is tested first: a flash deal named in "pids" still goes to the top.
    std::ranges::stable_sort(products, {}, [&](const DemoProduct* product) {
        return wanted.contains(product->id) ? 0 : product->isFlashDeal || product->isPreorder ? 2 : 1;
    });
    // Past the last page the list starts over, so the app can scroll on without end.
    return success(productCards(request, pageInRounds(products, request.intParam("page"), DemoCatalog::pageSize)));
}

DemoReply floatEvent(DemoCall& request) {
    const Json events = runningEvents(request);
    // Without running events the reply is a bare success that lacks both fields.
    if (events.count() == 0) return success();
    return success().set("float_event", events["float_event"]).set("pop_action", Json::list({events["pop_event"]}));
}

const ComRoutes routes("index", {{"getIndexData", indexData},
                                 {"refreshIndexData", refreshIndexData},
                                 {"showRecommendation", recommendations}});
const ComRoutes eventRoutes("event", {{"getFloatEvent", floatEvent}});

}  // namespace
