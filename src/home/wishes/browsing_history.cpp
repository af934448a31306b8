/*
 * Serves the products viewed on this device from the local database, dressed as a shop reply, and
 * empties that table once the user has confirmed. A page is read on a background queue and its
 * reply is handed over on the main queue. Clearing ends with a notification, on which lists can
 * load again.
 */
#include "home/wishes/browsing_history.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/cloud_future.h"
#include "app/store/cache_handler.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "ui/base/alert_utils.h"
#include "ui/cells/product_cells.h"

namespace {

constexpr int pageSize = 20;

Json readPage(Database& database, int page) {
    Json stored;
    database.run([&](Sql& sql) {
        // SQLite takes the offset first, then the count: page 1 gives 0,20 and page 3 gives 40,20.
        // The rowid settles equal times, so that rows keep one order from page to page.
        stored = sql.rows("select json from history order by updateTime desc, rowid desc limit ?,?",
                          (page - 1) * pageSize, pageSize);
    });
    Json products = Json::list();
    // She may have seen them in another currency.
    for (const Json& row : stored)
        if (const Json product = Json::parse(row["json"].toText()); product.isDict())
            products.append(inCurrentCurrency(product));
    return products;
}

}  // namespace

Ref<CloudFuture> BrowsingHistory::getHistoryDatas(int page, const KQCloud::Finish& finish) {
    const auto read = [stores = IContext::getCtx()->cacheHandler, page, finish] {
        const Json reply{{"code", "00"}, {"result", readPage(stores->mainDBQueue, page)}};
        MainQueue::post([finish, reply] { finish(reply); });
    };
    GlobalQueue::post(read, GlobalQueue::Priority::High);
    return make<CloudFuture>();
}

void BrowsingHistory::tapTrashHistory() {
    AlertUtils::confirm(KQLanguage::get("CONFIRM.HISTORY.ISSURE"), [] {
        IContext::getCtx()->cacheHandler->mainDBQueue.run([](Sql& sql) { sql.exec("delete from history"); });
        // Posted after the delete, so that whoever reloads on it finds the table already empty.
        Notifications::post(cleared);
    });
}
