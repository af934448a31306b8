#include "demo/records/customers.h"
#include "demo/records/details.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

// The row 0 tells the app that the warehouse has not that many.
DemoReply addToCart(DemoCall& request) {
    const DemoProduct* product = request.state<DemoCatalog>().find(request.param("pid"));
    if (!product) return noSuchProduct(request);
    const std::optional<DemoProduct::Choice> choice = product->choice(request.param("opt_value"));
    if (!choice) return refusal(translated("Please choose one of each option.", request));
    if (product->isPresale) return refusal(translated("This product is not on sale yet.", request));
    const int quantity = request.intParam("qty", 1);
    if (quantity < 1) return refusal("Please choose at least one piece.");

    DemoCart& cart = cartOf(request);
    // The option sheet refuses this too, but may have been opened before the others went into the cart.
    for (const DemoCartRow& row : cart.rows()) {
        const std::optional<int> limit = cart.vipLimitOf(row, request.state<DemoCatalog>());
        if (limit && row.productId == product->id && row.quantity + quantity > *limit)
            return refusal(translated("With those in your cart these are more than %1 pieces.", request).arg(*limit));
    }
    const QString rowId = cart.add(*product, *choice, product->warehouseFor(request.param("warehouse")), quantity);
    if (!rowId.isEmpty())
        cart.addAccessories(*product, request.listParam("accessories"), quantity, request.state<DemoCatalog>());
    return success().set("cart_id", rowId.isEmpty() ? Json(0) : Json(rowId)).set("qty", cart.pieces());
}

const ComRoutes routes("ajax", {{"addToCart", addToCart}});

}  // namespace
