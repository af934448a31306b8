/*
 * Remembers which products the customer watches for their price. The ids are held in one list for
 * the app, and each change writes the whole list back to storage as one text.
 */
#include "product/product_price_watcher.h"

#include "app/core/i_context.h"
#include "app/util/ex_util.h"
#include "platform/core/per_app.h"
#include "platform/json/json.h"
#include "platform/text/format.h"

namespace {

constexpr auto storedKey = "prod.sub.prod.ids";

struct Watched {
    // Duplicates go on loading, so that a single removeOne() is enough to end a watch.
    Watched() : ids(EXUtil::getVal(storedKey).split(u',', Qt::SkipEmptyParts)) { ids.removeDuplicates(); }

    QStringList ids;
};

PerApp<Watched> watched;

}  // namespace

bool ProductPriceWatcher::isProdSub(const QString& productId) {
    return watched->ids.contains(productId);
}

// True only if the list has changed; an empty id and one already watched both give false.
bool ProductPriceWatcher::subProdId(const QString& productId) {
    if (productId.isEmpty() || isProdSub(productId)) return false;
    watched->ids.append(productId);
    saveProds();
    return true;
}

bool ProductPriceWatcher::unsubProdId(const QString& productId) {
    if (!watched->ids.removeOne(productId)) return false;
    saveProds();
    return true;
}

void ProductPriceWatcher::forgetAll() {
    watched->ids.clear();
    saveProds();
}

void ProductPriceWatcher::saveProds() {
    // The comma separates the ids on loading, so no id may contain one.
    const QString ids = watched->ids.join(u',');
    EXUtil::setKey(storedKey, ids);
    IContext::debugLog(format("watcheds: %@", ids));
}
