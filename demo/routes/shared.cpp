// What customers share with others: a product and a wish list, as whoever has no app sees them.

#include "demo/pictures/addresses.h"
#include "demo/records/cards.h"
#include "demo/records/language.h"
#include "demo/records/money.h"
#include "demo/records/titled_page.h"
#include "demo/routes.h"
#include "platform/text/html.h"

namespace {

QString linkIntoApp(const QString& route) {
    return QString("<p><a id='app' href='kelbrin://%1'>Open in the app</a></p>").arg(route);
}

// Both product routes end here with an id, one taken from a parameter and one from the path. An
// unknown id gives a not-found reply instead of a page.
DemoReply productPage(DemoCall& request, const QString& id) {
    const DemoProduct* product = request.state<DemoCatalog>().find(id);
    if (!product) return DemoReply::notFound();
    // The name is escaped because it goes into the markup as plain text.
    return titledPage(
        Html::escape(inLanguage(product->name, request)),
        QString("<img width='100%' src='%1'><p>%2</p>")
                .arg(pictureAddress(request, product->picturePath()), priceText(request, product->finalPrice())) +
            linkIntoApp("prod-" + product->id));
}

DemoReply productByNumber(DemoCall& request) {
    return productPage(request, request.param("products_id"));
}

// "/headphones-p-1001.html"
DemoReply productByName(DemoCall& request) {
    // For the path above, the first section leaves "1001.html" and the second "1001". A path
    // without "-p-" leaves an empty id.
    return productPage(request, request.path().section("-p-", 1).section('.', 0, 0));
}

// The request is not read: the page is the same for each wish list.
DemoReply wishList(DemoCall&) {
    return titledPage("Wish list", "<p>Somebody has shared a wish list with you.</p>" + linkIntoApp("wishlist"));
}

const ComRoutes detailRoutes("detail", {{"index", productByNumber}});
const PathRoute productRoute("web", "/*", productByName);
const PathRoute wishesRoute("web", "/wishlist-*", wishList);

}  // namespace
