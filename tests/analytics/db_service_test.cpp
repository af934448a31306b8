/*
 * Checks the upkeep of the app's SQLite database: DBService builds the tables at the start, and
 * its clean-up drops old products and shrinks stored history. The tests bring the database into a
 * state with plain SQL, call the service, and look at the rows, the table definitions or the file
 * size afterwards.
 */
#include "analytics/db_service.h"

#include <QFileInfo>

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
        // The work fills a local variable by reference, so it must be finished before rows
        // returns.
        ctx()->cacheHandler->mainDBQueue.run([&](Sql& sql) { found = sql.rows(statement, values...); });
        return found;
    }
    // The saved list styles have a start-up step of their own.
    static Json tables() {
        return rows(
            "select sql from sqlite_master where type='table' and name not like 'sqlite%' and name<>'catestyle' "
            "order by name");
    }
};

}  // namespace

TEST_F(SchemaCheck, ItBuildsTheShippedTablesOnceInAnInstallation) {
    const Json shipped = tables();
    ASSERT_EQ(shipped.count(), 8);
    // Without the file and the shipped base.sqlite the start leaves an empty database. The sql
    // column holds each full definition, so columns are compared too, not just names.
    QFile::remove(ctx()->cacheHandler->dbPath);
    Resources::hide("base.sqlite");
    ctx()->restoreOnStartup();
    ASSERT_EQ(tables().count(), 0);

    DBService::onAppStartCheck();
    EXPECT_EQ(tables(), shipped);

    // The check has run once by now, so the dropped table stays away: 8 - 1 = 7.
    rows("drop table diggs");
    DBService::onAppStartCheck();
    EXPECT_EQ(tables().count(), 7);
}

TEST_F(SchemaCheck, CleaningUpDropsOldProductsButNothingThatSheHasLookedAt) {
    // The limit lies between 92 and 94 days, so one row of three is left in both product tables.
    for (const int days : {92, 94, 2000}) {
        const QDateTime then = startDate().addDays(-days);
        rows("insert into products (prodId, addTime) values (?, ?)", days, then);
        rows("insert into recommends (prodId, addTime) values (?, ?)", days, then);
        rows("insert into history (prodId, addTime, updateTime) values (?, ?, ?)", days, then, then);
    }
    DBService::cleanUp();
    for (const Json& left : {rows("select prodId from products"), rows("select prodId from recommends")})
        EXPECT_EQ(left.path("prodId").toTexts(), QStringList("92"));
    EXPECT_EQ(rows("select prodId from history").count(), 3);
    // Each product that she views is looked for among all of them.
    const Json search = rows("explain query plan select prodId from history where prodId = ?", "92");
    EXPECT_TRUE(search.at(0)["detail"].toText().contains("historyByProduct"));
}

TEST_F(SchemaCheck, AHistoryOfWholeProductsShrinksToWhatItsListShows) {
    Json product = {{"products_id", "7"}, {"products_name", "Lamp"}, {"reviewAmount", Json{{"average", 4.5}}}};
    // Eleven characters 2000 times make 22,000 for each row, and 50 rows exceed a million. The
    // copy leaves product without the long text.
    const QString whole = Json(product).set("desc", QString("<p>Long</p>").repeated(2000)).serialize();
    for (int row = 0; row < 50; ++row)
        rows("insert into history (prodId, json, updateTime) values (?, ?, ?)", row, whole, startDate());
    rows("update history set json='cut' where prodId='49'");
    const auto size = [] {
        const QString path = ctx()->cacheHandler->dbPath;
        // Recent writes may still be in the -wal file, so both files count.
        return QFileInfo(path).size() + QFileInfo(path + "-wal").size();
    };
    EXPECT_GT(size(), 1'000'000);

    DBService::cleanUp();
    EXPECT_LT(size(), 100'000);
    const Json kept = rows("select json from history order by id").path("json");
    EXPECT_EQ(kept.count(), 50);
    EXPECT_EQ(Json::parse(kept.at(48).toText()), product);
    EXPECT_EQ(kept.at(49), "cut");
}

TEST_F(SchemaCheck, ATableThatCannotBeMadeDoesNotStopTheOthers) {
    rows("drop table shopcart");
    rows("drop table discuss");
    // SQLite keeps tables and indexes under one set of names, so this index makes creating the
    // table shopcart fail.
    rows("create index shopcart on diggs (mediaId)");
    DBService::onAppStartCheck();
    settle();
    EXPECT_THAT(Journal::calls("log"), testing::Contains("can't create the table shopcart"));
    EXPECT_EQ(rows("select 1 from sqlite_master where name = 'discuss'").count(), 1);
}
