/*
 * Creates the tables of the local database on first use and tidies them on later starts.
 * onAppStartCheck goes by first-use marks, one to each group of tables; when the mark of the
 * largest group is already set, cleanUp runs instead. It deletes and shrinks rows first and closes
 * the gaps last, since those steps are what leaves them. The steps enter the database separately,
 * not as one long piece of work.
 */
#include "analytics/db_service.h"

#include "analytics/recommend_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/store/cache_handler.h"
#include "app/util/ex_util.h"
#include "platform/core/journal.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "toolkit/overlays/alert.h"

namespace {

constexpr int daysToKeepProducts = 93;

Database& database() {
    return IContext::getCtx()->cacheHandler->mainDBQueue;
}

void adviseToReinstall() {
    Alert::show("", "can't init database file.Please reinstall from appstore for new version.", KQLanguage::get("OK"));
}

void createTable(const QString& table, const QString& success = "db first time init successfully!") {
    bool isThere = false;
    // isThere is read right after this, so the block has to be finished when run returns.
    database().run([&](Sql& sql) { isThere = sql.createTable(table); });
    if (isThere) return log(success);
    log("can't create the table " + table);
    // The caller is not on the main thread, where an alert has to be shown.
    MainQueue::post([] { adviseToReinstall(); });
}

void dropOldProducts() {
    const QDateTime cutOff = Clock::date().addDays(-daysToKeepProducts);
    database().run([&](Sql& sql) {
        sql.exec("delete from products where addTime<?", cutOff);
        sql.exec("delete from recommends where addTime<?", cutOff);
    });
}

// The history once kept whole products with their descriptions. The file's version says that it keeps cards now. A few
// rows at a time, since screens wait for the database.
void turnHistoryIntoCards() {
    Json rows;
    qint64 last = 0;
    database().run([&](Sql& sql) { rows = sql.rows("pragma user_version"); });
    // SQLite gives 0 for a file whose version was never set; the 1 written at the end keeps this
    // from running again.
    if (rows.at(0)["user_version"] != 0) return;
    do {
        const bool isDone = database().transaction([&](Sql& sql) {
            rows = sql.rows("select id, json from history where id>? order by id limit 20", last);
            for (const Json& row : rows) {
                // Moves on even when the row can't be parsed. After ids 1 to 20 the next batch
                // starts above 20, so no row is met twice and the loop ends.
                last = row["id"].toInt();
                const Json product = Json::parse(row["json"].toText());
                if (product.isDict())
                    sql.exec("update history set json=? where id=?", RecommendTracker::cardOf(product), last);
            }
        });
        // The version stays 0, so the next clean-up starts again from the first row, and cardOf
        // then also gets rows that are cards already.
        if (!isDone) return;
    } while (rows.count() > 0);
    database().run([](Sql& sql) { sql.exec("pragma user_version=1"); });
}

// What is deleted leaves gaps in the file, which never shrinks by itself.
void closeGaps() {
    database().run([](Sql& sql) {
        const Json pages = sql.rows("select freelist_count, page_count from pragma_freelist_count, pragma_page_count");
        // With 60 of 100 pages free the file is rewritten; with 50 of 100 it is left alone.
        if (2 * pages.at(0)["freelist_count"].toInt() <= pages.at(0)["page_count"].toInt()) return;
        sql.exec("vacuum");
        // With a write-ahead log the rewritten pages land there first; this moves them into the
        // file and empties the log.
        sql.exec("pragma wal_checkpoint(truncate)");
    });
}

}  // namespace

void DBService::onAppStartCheck() {
    if (EXUtil::isFirstTimeUse("KDB-V2.0")) createTable("shopcart");

    if (EXUtil::isFirstTimeUse("KDB-V3.0"))
        for (const char* table : {"products", "cateranks", "history", "tracks", "recommends", "diggs"})
            createTable(table);
    else
        cleanUp();

    if (EXUtil::isFirstTimeUse("KDB-V4.1")) createTable("discuss", "db v4 init successfully!");
}

void DBService::cleanUp() {
    dropOldProducts();
    turnHistoryIntoCards();
    // Of thousands the home screen waits for the latest, and each product that she views is looked for.
    database().run([](Sql& sql) {
        sql.exec("create index if not exists historyByTime on history (updateTime)");
        sql.exec("create index if not exists historyByProduct on history (prodId)");
    });
    closeGaps();
}
