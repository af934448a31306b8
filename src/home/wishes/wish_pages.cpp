/*
 * Asks for pages of the wish list and, for lists set up by fill, marks the products of each reply
 * as wished. Hearts switched off between two replies are remembered, so that a reply asked for
 * earlier does not switch them on again.
 */
#include "home/wishes/wish_pages.h"

#include "app/core/notify.h"
#include "home/wishes/wish_handler.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_products.h"

namespace {

// The hearts that were switched off since the last page came: the next one may have been asked for before.
struct Removals : Counted {
    QSet<QString> ids;
};

Json takeProducts(const Json& reply, const QSet<QString>& removedIds) {
    const Json products = reply.rows();
    // If 12 was removed while a page with 11 and 12 was on its way, only 11 is added to the set.
    // Both are still returned as rows.
    for (const Json& product : products)
        if (const QString id = product.safeString("products_id"); !removedIds.contains(id)) WishHandler::addProdId(id);
    return products;
}

}  // namespace

Ref<CloudFuture> WishPages::ask(KelbViewController& screen, const QString& groupId, int page,
                                const KQCloud::Finish& finish) {
    return screen.httpGet(path, WishHandler::deviceParams().set("group_id", groupId).set("page", page), finish);
}

void WishPages::fill(const Ref<PagedProducts>& list) {
    const auto removals = make<Removals>();
    // The exchange empties the remembered ids, so they hold back just the next reply.
    list->rowsOf = [removals](const Json& reply) { return takeProducts(reply, std::exchange(removals->ids, {})); };
    Notifications::observe(Notify::wishProductRemoved, list.get(),
                           [removals, shown = list.get()](const ProductOrId& product) {
                               removals->ids.insert(product.id());
                               if (shown->indexOfId(product.id()) >= 0) shown->didLoseRow();
                           });
}
