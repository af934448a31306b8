#include "analytics/db_service.h"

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
    database().run([&](Sql& sql) { isThere = sql.createTable(table); });
    if (isThere) return log(success);
    log("can't create the table " + table);
    MainQueue::post([] { adviseToReinstall(); });
}

void dropOldProducts() {
    const QDateTime cutOff = Clock::date().addDays(-daysToKeepProducts);
    database().run([&](Sql& sql) {
        sql.exec("delete from products where addTime<?", cutOff);
        sql.exec("delete from recommends where addTime<?", cutOff);
    });
}

}  // namespace

void DBService::onAppStartCheck() {
    if (EXUtil::isFirstTimeUse("KDB-V2.0")) createTable("shopcart");

    if (EXUtil::isFirstTimeUse("KDB-V3.0"))
        for (const char* table : {"products", "cateranks", "history", "tracks", "recommends", "diggs"})
            createTable(table);
    else
        dropOldProducts();

    if (EXUtil::isFirstTimeUse("KDB-V4.1")) createTable("discuss", "db v4 init successfully!");
}
