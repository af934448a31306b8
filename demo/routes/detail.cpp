/*
 * Answers calls for a product's description, its related products, its full record and the
 * currency rates. The product calls name their product to aboutProduct and pass the function that
 * builds the reply.
 */
#include "demo/records/details.h"
#include "demo/records/money.h"
#include "demo/routes.h"

namespace {

DemoReply description(DemoCall& request) {
    // "pid" wins when a request carries both names.
    return aboutProduct(request, request.param(request.has("pid") ? "pid" : "products_id"), productDescription);
}

DemoReply related(DemoCall& request) {
    return aboutProduct(request, request.param("pid"), [](DemoCall& request, const DemoProduct& product) {
        // Without a page number the first page is meant.
        return relatedProducts(request, product, request.intParam("page", 1));
    });
}

// Prices and shipping follow the visitor's address, whatever country is named.
DemoReply wholeProduct(DemoCall& request) {
    return aboutProduct(request, request.param("pid"), [](DemoCall& request, const DemoProduct& product) {
        // The offer is merged into the description, so the app gets both in one reply.
        return productDescription(request, product).merge(productOffer(request, product));
    });
}

DemoReply currencyRates(DemoCall&) {
    Json rates;
    // Each code maps to a list in fixed order: rate per dollar, symbol, 1 or 0 for a leading
    // symbol, and 2 or 0 decimals.
    for (const DemoCurrency& currency : DemoCurrency::all())
        rates.set(currency.code, Json::list({currency.perDollar, currency.symbol, int(currency.symbolLeads),
                                             currency.hasCents ? 2 : 0}));
    return success().set("rate", rates).set("currencyLoss", 1).set("currencyKQLoss", 0).set("lossRates", Json::list());
}

const ComRoutes routes("detail", {{"getDetailCDN", description},
                                  {"showRelate", related},
                                  {"modifyShipCountry", wholeProduct},
                                  {"getCurrencyRate", currencyRates}});

}  // namespace
