/*
 * Records liked posts in the diggs table, writing through a global queue and reading directly on
 * the database queue while the caller waits.
 */
#include "analytics/product_tracker.h"

#include "app/core/i_context.h"
#include "app/store/cache_handler.h"
#include "platform/core/per_app.h"
#include "platform/queues/global_queue.h"

namespace {

PerApp<ProductTracker> tracker;

}  // namespace

ProductTracker* ProductTracker::sharedInstance() {
    return &*tracker;
}

void ProductTracker::markMediaDiggedGCD(const QString& postKey) {
    GlobalQueue::post([postKey] {
        IContext::getCtx()->cacheHandler->mainDBQueue.run(
            [&](Sql& sql) { sql.exec("insert into diggs (mediaId) values (?)", postKey); });
    });
}

// Asking for "image12" finds a stored "image12" as well as an older bare "12".
bool ProductTracker::isMediaDigged(const QString& postKey) {
    // Likes from earlier versions of the app lack the kind, and count for both.
    constexpr auto query = "select mediaId from diggs where ? in (mediaId, 'image' || mediaId, 'video' || mediaId)";
    bool isLiked = false;
    // Must finish before returning, because it writes to a local by reference.
    IContext::getCtx()->cacheHandler->mainDBQueue.run(
        [&](Sql& sql) { isLiked = sql.rows(query, postKey).count() > 0; });
    return isLiked;
}
