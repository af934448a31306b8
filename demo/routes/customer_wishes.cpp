#include "demo/records/customers.h"
#include "demo/records/details.h"
#include "demo/routes.h"

namespace {

DemoReply add(DemoCall& request) {
    const DemoProduct* product = request.state<DemoCatalog>().find(request.param("products_id"));
    if (!product) return noSuchProduct();
    wishesOf(request).add(product->id, request.param("group_id"));
    return success();
}

DemoReply remove(DemoCall& request) {
    for (const QString& id : request.param("products_id").split(',')) wishesOf(request).remove(id);
    return success();
}

DemoReply ids(DemoCall& request) {
    return success(wishesOf(request).productIds());
}

const ComRoutes routes("customer", {{"addWishlist", add}, {"deleteWishlist", remove}, {"getWishlistId", ids}});

}  // namespace
