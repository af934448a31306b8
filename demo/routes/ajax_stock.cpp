/*
 * Answers how much of one option combination is in stock: "pid" finds the product, "poa" its
 * choice of options, and productStock() makes the result once both are known.
 */
#include "demo/records/details.h"
#include "demo/records/stock.h"
#include "demo/routes.h"

namespace {

DemoReply getStock(DemoCall& request) {
    const DemoProduct* product = request.state<DemoCatalog>().find(request.param("pid"));
    if (!product) return noSuchProduct(request);
    const std::optional<DemoProduct::Choice> choice = product->choiceOfCode(request.param("poa"));
    if (!choice) return refusal("There is no such combination.");
    return success(productStock(request, *product, *choice));
}

const ComRoutes routes("ajax", {{"getStock", getStock}});

}  // namespace
