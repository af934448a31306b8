/*
 * Holds the ids of the products on the customer's wish list for the running app, with a copy on
 * disk. The hearts can thus be drawn from the copy at once, and the shop is asked only when the
 * copy is not known to be whole or a caller wants certainty. A change updates the set, saves it
 * and posts a notification. Saving also raises a counter by which askShop notices that its answer
 * is out of date, so edits through addProdId or removeProdId must be followed by
 * saveWishListToCache.
 */
#include "home/wishes/wish_handler.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/kq_cloud.h"
#include "app/util/text_util.h"
#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/core/visit.h"
#include "platform/queues/main_queue.h"
#include "platform/store/disk_cache.h"
#include "product/product_price_watcher.h"
#include "user/kq_user.h"

namespace {

constexpr auto cacheKey = "wishlistIds";
constexpr double secondsBeforeAsking = 10;

struct Wishes {
    // The first hearts are drawn before the shop has named the customer.
    Wishes() { readCopy(); }

    void readCopy() {
        const Json copy = DiskCache().get(cacheKey);
        const QStringList savedIds = copy.keys();
        ids = QSet<QString>(savedIds.begin(), savedIds.end());
        // A missing copy is no dict and so not whole. An empty dict is whole: it says that nothing
        // is wished for.
        isWhole = copy.isDict();
    }

    QSet<QString> ids;
    // They are all of the customer's, not just those that came up in this run.
    bool isWhole = false;
    int changes = 0;
};

PerApp<Wishes> wishes;

void saveCopy() {
    // readCopy takes whatever is stored for the full list, so a partial set must not be written,
    // and an older copy must not stay either.
    if (!wishes->isWhole) return DiskCache().remove(cacheKey);
    Json copy = Json::dict();
    for (const QString& productId : std::as_const(wishes->ids)) copy.set(productId, "1");
    DiskCache().set(cacheKey, copy);
}

void takeShopList(const Json& productIds) {
    wishes->ids.clear();
    for (const Json& element : productIds) {
        const QString productId = QString::number(element.toInt());
        wishes->ids.insert(productId);
        // The id is already in the set when its listeners are told.
        Notifications::post(Notify::wishProductReset, productId);
    }
    wishes->isWhole = true;
    saveCopy();
}

constexpr auto idsPath = "/index.php?com=customer&t=getWishlistId";

// The list counts even where the reply has no "code", but a refusal may hold an empty one.
bool hasIds(const Json& reply) {
    if (reply.has("code") && !reply.isOK()) return false;
    return reply["result"].isList() || TextUtil::isArrayNoNULL(reply["result"]);
}

void askShop() {
    const auto session = [] { return IContext::getCtx()->user->sessionCount.load(); };
    // Remembers the session and the number of changes at the time of asking. An answer for another
    // session is dropped. If the counter went from 3 to 4 meanwhile, the list may lack that
    // change, so the shop is asked once more.
    const auto take = [=, asked = session(), changes = wishes->changes](const Json& reply) {
        if (asked != session() || !hasIds(reply)) return;
        // The list may be older than what the customer has changed meanwhile.
        changes == wishes->changes ? takeShopList(reply["result"]) : askShop();
    };
    KQCloud::get(idsPath, WishHandler::deviceParams(), take);
}

}  // namespace

QSet<QString> WishHandler::wishlistIds() {
    return wishes->ids;
}

bool WishHandler::isProdInWish(const QString& productId) {
    return wishes->ids.contains(productId);
}

void WishHandler::addProdId(const QString& productId) {
    if (TextUtil::isNotEmpty(productId)) wishes->ids.insert(productId);
}

void WishHandler::removeProdId(const QString& productId) {
    wishes->ids.remove(productId);
    // The alert ends with the wish.
    ProductPriceWatcher::unsubProdId(productId);
}

void WishHandler::removeAllWishs() {
    wishes->ids.clear();
}

void WishHandler::saveWishListToCache() {
    ++wishes->changes;
    saveCopy();
}

void WishHandler::announceChange(const Json& product, bool saved) {
    const QString productId = product.safeString("products_id");
    if (saved) {
        IContext::getCtx()->user->increaseWishCount();
        addProdId(productId);
    } else {
        removeProdId(productId);
    }
    // Updated and saved before anyone is told, so listeners that look the product up find the new
    // state.
    saveWishListToCache();
    if (saved) return Notifications::post(Notify::wishProductAdded, product);
    Notifications::post(Notify::wishProductRemoved, ProductOrId(product));
}

void WishHandler::announceRemoved(const Json& productIds) {
    for (const Json& element : productIds) {
        const QString productId = QString::number(element.toInt());
        Notifications::post(Notify::wishProductRemoved, ProductOrId(productId));
        removeProdId(productId);
    }
    // Saved once after the loop, so a whole group counts as one change. With no ids it still
    // counts and makes a pending askShop ask again.
    saveWishListToCache();
}

void WishHandler::initRemoateWishlistIds() {
    wishes->readCopy();
    // A whole copy is enough, and the shop is then not asked at all.
    if (!wishes->isWhole) MainQueue::after(secondsBeforeAsking, &askShop);
}

void WishHandler::reloadFromShop() {
    // Must go first, as otherwise the copy would be read back as whole and the shop never asked.
    // The hearts stay empty until the answer comes.
    DiskCache().remove(cacheKey);
    initRemoateWishlistIds();
}

void WishHandler::lookAgain() {
    askShop();
}

void WishHandler::lookUp(const QString& productId, bool saved, const Callback<void(bool)>& done) {
    const auto take = [productId, saved, done](const Json& reply) {
        const Json ids = reply["result"];
        const auto isIt = [id = productId.toLongLong()](const Json& element) { return element.toInt() == id; };
        // Tells whether the shop agrees with the state given in saved: an absent product with
        // saved false gives true. A reply without a list gives false in either case.
        done(hasIds(reply) && std::ranges::any_of(ids, isIt) == saved);
    };
    KQCloud::get(idsPath, deviceParams(), {Visit::now(), take});
}

void WishHandler::forgetOnLogout() {
    // Wishes added before the next full list must not be stored as if they were all.
    wishes->isWhole = false;
    removeAllWishs();
    DiskCache().remove(cacheKey);
}

Json WishHandler::deviceParams() {
    return {{"device_id", IContext::getCtx()->user->deviceId}};
}
