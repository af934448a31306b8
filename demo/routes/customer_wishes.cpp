/*
 * Answers the calls on the wish list: adding, removing and moving products, price alerts, and the
 * groups that the list is divided into. The wishes hold product ids, and wishesOf() gives the
 * record that all handlers read and change. Where products are shown, productsOf() turns the ids
 * into catalog entries first, so the list and the group totals agree.
 */
#include "demo/pictures/addresses.h"
#include "demo/records/cards.h"
#include "demo/records/customers.h"
#include "demo/records/details.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

// The product is looked up before anything is stored, so an id that the catalog lacks is not added
// here.
DemoReply add(DemoCall& request) {
    const DemoProduct* product = request.state<DemoCatalog>().find(request.param("products_id"));
    if (!product) return noSuchProduct(request);
    wishesOf(request).add(product->id, request.param("group_id"));
    return success();
}

DemoReply remove(DemoCall& request) {
    // One id or several joined by commas: "1002,1010" removes two, and a single id is a list of
    // one. The answer is a success in either case.
    for (const QString& id : request.param("products_id").split(',')) wishesOf(request).remove(id);
    return success(translated("Removed from your wish list.", request));
}

DemoReply move(DemoCall& request) {
    const QStringList ids = request.param("products_id").split(',');
    // The ids go over in one call, so an unknown group is refused once for all of them.
    if (!wishesOf(request).move(ids, request.param("group_id"))) return refusal("There is no such group.");
    return success(translated("Moved to the other list.", request));
}

// One body serves both routes. The switch is a template argument, because a route takes a function
// of the call alone.
template <bool isOn>
DemoReply changePriceAlert(DemoCall& request) {
    const DemoProduct* product = request.state<DemoCatalog>().find(request.param("products_id"));
    if (!product) return noSuchProduct(request);
    wishesOf(request).setPriceAlert(product->id, isOn);
    return success();
}

DemoReply ids(DemoCall& request) {
    return success(wishesOf(request).productIds());
}

// Keeps the order of the wishes and leaves out ids that are no longer in the catalog, so callers
// can use the pointers without a check.
DemoProducts productsOf(DemoCall& request, const QString& groupId) {
    DemoProducts products;
    for (const QString& id : wishesOf(request).productIds(groupId))
        if (const DemoProduct* product = request.state<DemoCatalog>().find(id)) products.append(product);
    return products;
}

DemoReply list(DemoCall& request) {
    const DemoProducts wished = productsOf(request, request.param("group_id"));
    Json cards = Json::list();
    // The page is cut before the cards are built, so cards are made for the products on it alone.
    for (const DemoProduct* product : DemoCatalog::page(wished, request.intParam("page")))
        cards.append(productCard(request, *product)
                         .set("wish_group_id", wishesOf(request).groupOf(product->id))
                         .set("price_alert", int(wishesOf(request).hasPriceAlert(product->id))));
    return success(cards).set("share_url", request.address("web", "/wishlist-" + request.param("group_id") + ".html"));
}

// Cover and total come from productsOf() and not from the stored ids, so a wish whose product has
// left the catalog is not counted.
DemoReply groups(DemoCall& request) {
    Json rows = Json::list();
    for (const DemoWishes::Group& group : wishesOf(request).groups()) {
        const DemoProducts products = productsOf(request, group.id);
        // The first product lends its picture; a group without products gets the name of an icon
        // instead, since first() needs a list that is not empty.
        const QString cover =
            products.isEmpty() ? "ic_wish.png" : pictureAddress(request, products.first()->picturePath());
        // Customers choose the group names through renameGroup(), so they are escaped for an app
        // that shows them as HTML.
        rows.append({{"id", group.id},
                     {"group_name", group.name.toHtmlEscaped()},
                     {"cover", Json::list({cover})},
                     {"total", int(products.size())}});
    }
    return success(rows);
}

DemoReply renameGroup(DemoCall& request) {
    const QString name = request.param("name").trimmed();
    // Trimmed before the test, so a name made of spaces is empty. The group is then not touched,
    // because the second half of the condition does not run.
    if (name.isEmpty() || !wishesOf(request).renameGroup(request.param("group_id"), name))
        return refusal("This group cannot be renamed.");
    return success(translated("The list has been renamed.", request));
}

DemoReply removeGroup(DemoCall& request) {
    // The result is empty when the group cannot be removed; otherwise its value is passed on to
    // the app as the answer.
    const auto gone = wishesOf(request).removeGroup(request.param("group_id"));
    if (!gone) return refusal("This group cannot be removed.");
    return success(*gone);
}

const ComRoutes routes("customer", {{"addWishlist", add},
                                    {"deleteWishlist", remove},
                                    {"moveWishlist", move},
                                    {"setPriceAlert", changePriceAlert<true>},
                                    {"deletePriceAlert", changePriceAlert<false>},
                                    {"getWishlistId", ids},
                                    {"wishlist", list},
                                    {"wishGroup", groups},
                                    {"renameWishGroup", renameGroup},
                                    {"removeWishGroup", removeGroup}});

}  // namespace
