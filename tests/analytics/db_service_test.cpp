#include "analytics/db_service.h"

#include <QFile>

#include "app/store/cache_handler.h"
#include "platform/core/journal.h"
#include "platform/store/resources.h"
#include "tests/support/context_test.h"

namespace {

class SchemaCheck : public ContextTest {
protected:
    template <class... Values>
    static Json rows(Sql::Statement statement, const Values&... values) {
        Json found;
        ctx()->cacheHandler->mainDBQueue.run([&](Sql& sql) { found = sql.rows(statement, values...); });
        return found;
    }
    // The saved list styles have a start-up step of their own.
    static Json tables() {
        return rows("select sql from sqlite_master where name not like 'sqlite%' and name<>'catestyle' order by name");
    }
};

}  // namespace

TEST_F(SchemaCheck, ItBuildsTheShippedTablesOnceInAnInstallation) {
    const Json shipped = tables();
    ASSERT_EQ(shipped.count(), 8);
    QFile::remove(ctx()->cacheHandler->dbPath);
    Resources::hide("base.sqlite");
    ctx()->restoreOnStartup();
    ASSERT_EQ(tables().count(), 0);

    DBService::onAppStartCheck();
    EXPECT_EQ(tables(), shipped);

    rows("drop table diggs");
    DBService::onAppStartCheck();
    EXPECT_EQ(tables().count(), 7);
}

TEST_F(SchemaCheck, LaterRunsDropOldProductsButNoHistory) {
    for (const int days : {92, 94}) {
        const QDateTime added = startDate().addDays(-days);
        rows("insert into products (prodId, addTime) values (?, ?)", days, added);
        rows("insert into recommends (prodId, addTime) values (?, ?)", days, added);
        rows("insert into history (prodId, addTime) values (?, ?)", days, added);
    }
    const auto ids = [] {
        return rows(
                   "select prodId from products union all select prodId from recommends "
                   "union all select prodId from history")
            .path("prodId")
            .toTexts();
    };
    DBService::onAppStartCheck();
    EXPECT_EQ(ids().size(), 6);
    DBService::onAppStartCheck();
    EXPECT_EQ(ids(), QStringList({"92", "92", "92", "94"}));
}

TEST_F(SchemaCheck, ATableThatCannotBeMadeDoesNotStopTheOthers) {
    rows("drop table shopcart");
    rows("drop table discuss");
    rows("create index shopcart on diggs (mediaId)");
    DBService::onAppStartCheck();
    settle();
    EXPECT_THAT(Journal::calls("log"), testing::Contains("can't create the table shopcart"));
    EXPECT_EQ(rows("select 1 from sqlite_master where name = 'discuss'").count(), 1);
}
