#include "home/wishes/wish_pages.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "home/wishes/wish_handler.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_products.h"
#include "user/kq_user.h"

namespace {

Json takeProducts(const Json& reply) {
    const Json products = reply.rows();
    for (const Json& product : products) WishHandler::addProdId(product.safeString("products_id"));
    return products;
}

}  // namespace

Ref<CloudFuture> WishPages::ask(KelbViewController& screen, const QString& groupId, int page,
                                const KQCloud::Finish& finish) {
    const Json params{{"group_id", groupId}, {"page", page}, {"device_id", IContext::getCtx()->user->deviceId}};
    return screen.httpGet(path, params, finish);
}

void WishPages::fill(const Ref<PagedProducts>& list) {
    list->rowsOf = &takeProducts;
    Notifications::observe(Notify::wishProductRemoved, list.get(), [shown = list.get()](const ProductOrId& product) {
        if (shown->indexOfId(product.id()) >= 0) shown->didLoseRow();
    });
}
