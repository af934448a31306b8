/*
 * Answers the app's brand pages from two lists, the shipped brands and the shop's own labels,
 * which DemoBrands joins. A product belongs to a brand by its brand id or, for a label, by its
 * drawing, and productsOf() applies that rule for every page here. menuChoice() turns the
 * request's category and order into a query, cardsOfPage() cuts out the page asked for, and
 * categoryMenu() offers the categories in which there is something to find.
 */
#include "demo/pictures/addresses.h"
#include "demo/records/cards.h"
#include "demo/records/categories.h"
#include "demo/records/files.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

// Each has "brand_id" and "name"; a label also the "drawings" of the models that it sells.
struct DemoBrands {
    // An unknown id gives an empty Json, which callers can tell by isNothing() or by finding no
    // products for it.
    Json find(const QString& id) const {
        for (const Json& brand : all)
            if (brand["brand_id"].toText() == id) return brand;
        return {};
    }

    // Read once, when the shop's state is first asked for it. The shipped brands stay in front of
    // the labels, and home() takes its popular ones from the front.
    Json all = shippedJson("brands.json")["result"].toList().appendAll(demoJson("labels.json"));
};

DemoProducts productsOf(DemoCall& request, const Json& brand, const DemoQuery& query = {}) {
    DemoProducts products = request.state<DemoCatalog>().search(query);
    // The query has already narrowed and sorted the list, and removing keeps that order. A product
    // goes only when both tests fail, so one with a foreign brand id still shows under a label
    // that has its drawing.
    products.removeIf([&](const DemoProduct* product) {
        return product->brandId != brand["brand_id"].toText() && !brand["drawings"].contains(product->drawing);
    });
    return products;
}

// From "cat_id", where nothing and 0 mean all, and "sort", where 2 means the newest first.
DemoQuery menuChoice(const DemoCall& request) {
    DemoQuery query;
    if (request.intParam("cat_id") != 0) query.categoryIds = {request.param("cat_id")};
    if (request.intParam("sort") == 2) query.sort = DemoQuery::Sort::Newest;
    return query;
}

// "All", and the top categories of the products.
Json categoryMenu(const DemoCall& request, const DemoProducts& products) {
    Json menu = Json::list();
    menu.append({{"categories_id", "0"}, {"categories_name", translated("All categories", request)}});
    for (const QString& id : DemoCategories::roots()) {
        const DemoQuery below{.categoryIds = {id}};
        // Each top category is tried as a query of its own, and one that matches none of the
        // products is left out, so no menu entry leads to an empty list.
        if (std::ranges::any_of(products, [&](const DemoProduct* product) { return below.matches(*product); }))
            menu.append({{"categories_id", id}, {"categories_name", inLanguage(DemoCategories::name(id), request)}});
    }
    return menu;
}

Json cardsOfPage(const DemoCall& request, const DemoProducts& products) {
    return productCards(request, DemoCatalog::page(products, request.intParam("page", 1)));
}

// A folder must bring its own slash: "cover/" gives "/images/brand/cover/", then the name and
// ".png".
QString logoOf(const DemoCall& request, const Json& brand, const QString& folder = {}) {
    return request.address("images", "/images/brand/" + folder + brand["name"].toText() + ".png");
}

Json brandRecord(const DemoCall& request, const Json& brand) {
    return {{"brands_id", brand["brand_id"]}, {"brands_name", brand["name"]}, {"logo", logoOf(request, brand)}};
}

Json banner(const DemoCall& request, const QString& pictureKey, const QString& name, const QString& page) {
    return Json::dict()
        .set(pictureKey, bannerAddress(request, name, {1050, 390}))
        .set("url", request.address("web", page));
}

DemoReply home(DemoCall& request) {
    Json popular = Json::list();
    // The first six in the order of the joined list, so that list must have at least six.
    for (int index = 0; index < 6; ++index)
        popular.append(brandRecord(request, request.state<DemoBrands>().all.at(index)));
    const Json banners = Json::list({banner(request, "img", "tech", "/brands/nimbrel-b-2.html"),
                                     banner(request, "img", "home", "/brands/hearthwick-b-4.html"),
                                     banner(request, "img", "outdoor", "/brands/trailmere-b-9.html")});
    return success(Json{{"banners", banners},
                        {"popular_brands", popular},
                        {"trending_products", cardsOfPage(request, request.state<DemoCatalog>().search())}});
}

DemoReply detail(DemoCall& request) {
    const Json brand = request.state<DemoBrands>().find(request.param("brand_id"));
    const DemoProducts products = productsOf(request, brand);
    // The products decide, not the record, so a known brand that sells nothing is refused too.
    if (products.isEmpty()) return refusal("There is no such brand.");
    // The stars are weighted by the number of reviews. One product with 3 stars from 1 review and
    // another with 5 stars from 4 give (3 + 20) / 5 = 4.6, where the plain mean of the products
    // would be 4. Without any reviews the score is "0.0", and nothing is divided by zero.
    int reviews = 0;
    double stars = 0;
    for (const DemoProduct* product : products) {
        reviews += int(product->reviews.size());
        stars += product->averageStars() * product->reviews.size();
    }
    const QString list = QString("/brands/%1-products-%2.html").arg(brand["name"].toText(), brand["brand_id"].toText());
    const Json offers = banner(request, "banner_image", "deals", list);
    // Searched again for the other order: "hot" takes nine from the default order, "new" six from
    // this one.
    const DemoProducts newest = productsOf(request, brand, {.sort = DemoQuery::Sort::Newest});
    return success(Json{{"background_image", logoOf(request, brand, "cover/")},
                        {"logo", logoOf(request, brand)},
                        {"brand_name", brand["name"]},
                        {"total", int(products.size())},
                        {"review_num", reviews},
                        {"score", QString::number(reviews > 0 ? stars / reviews : 0, 'f', 1)},
                        {"banners", Json::list().append(offers)},
                        {"hot", productCards(request, products.mid(0, 9))},
                        {"banner1", banner(request, "banner_image", "home", "/Wholesale-Home-c-1696.html")},
                        {"new", productCards(request, newest.mid(0, 6))}});
}

DemoReply trending(DemoCall& request) {
    // The menu is made from the whole catalog and not from the filtered search. Otherwise choosing
    // one category would take the others out of the menu.
    const DemoCatalog& catalog = request.state<DemoCatalog>();
    return success(cardsOfPage(request, catalog.search(menuChoice(request))))
        .set("categories", categoryMenu(request, catalog.search()));
}

DemoReply productList(DemoCall& request) {
    const Json brand = request.state<DemoBrands>().find(request.param("brand_id"));
    // The brand's menu likewise ignores the chosen category, so the customer can change to another
    // one.
    return success(cardsOfPage(request, productsOf(request, brand, menuChoice(request))))
        .set("categories", categoryMenu(request, productsOf(request, brand)));
}

// The whole list has every letter, also one without brands.
DemoReply letters(DemoCall& request) {
    const DemoQuery choice = menuChoice(request);
    Json groups = Json::list();
    for (char letter = 'A'; letter <= 'Z'; ++letter) {
        Json brands = Json::list();
        // Goes through all brands once for each letter. The test of the name stands before
        // productsOf(), which searches the catalog, so a brand costs at most one search in the
        // whole loop. A brand without products in the chosen category is not listed.
        for (const Json& brand : request.state<DemoBrands>().all)
            if (brand["name"].toText().startsWith(QChar(letter)) && !productsOf(request, brand, choice).isEmpty())
                brands.append(brandRecord(request, brand));
        // With a category chosen, letters that have no brand are left out.
        if (brands.count() > 0 || choice.categoryIds.isEmpty())
            groups.append({{"l", QString(QChar(letter))}, {"b", brands}});
    }
    return success(groups).set("categories", categoryMenu(request, request.state<DemoCatalog>().search()));
}

DemoReply brandInfo(DemoCall& request) {
    const Json brand = request.state<DemoBrands>().find(request.param("bid"));
    // Here the record decides, unlike in detail(): a known brand without products is answered with
    // an empty list.
    if (brand.isNothing()) return refusal("There is no such brand.");
    return success(Json{{"brand_info", Json{{"brand_name", brand["name"]}}},
                        {"brand_products", cardsOfPage(request, productsOf(request, brand))}});
}

const ComRoutes routes("brands", {{"getBrandIndex", home},
                                  {"getBrandDetailNew", detail},
                                  {"getBrandsTrending", trending},
                                  {"getProductList", productList},
                                  {"getBrandsLettersByCat", letters}});
const ComRoutes categoryRoutes("cate", {{"getBrandInfo", brandInfo}});

}  // namespace
