#include "platform/store/database.h"

#include <QFileInfo>

#include "platform/core/notifications.h"
#include "platform/queues/clock.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "platform/store/folders.h"
#include "tests/platform/store/full_disk.h"
#include "tests/platform/store/refused_locks.h"
#include "tests/support/platform_test.h"

namespace {

class Databases : public PlatformTest {
protected:
    Databases() {
        database.run([](Sql& sql) { sql.exec("create table cart (id INTEGER PRIMARY KEY, name NOT NULL, extra)"); });
        reopen();
    }

    void reopen() { file_.emplace(path); }

    static bool add(Sql& sql, const QString& name) { return sql.exec("insert into cart (name) values (?)", name); }

    static QStringList names(Database& database) {
        QStringList found;
        database.run([&](Sql& sql) { found = sql.rows("select name from cart order by id").path("name").toTexts(); });
        return found;
    }

    const QString path = Folders::documents() + "/base.sqlite";

private:
    std::optional<Database> file_{std::in_place, path};

protected:
    Database& database = *file_;
};

// What the disk holds at this moment is what a kill would leave.
void copyAsKilled(const QString& path, const QString& copy) {
    for (const char* part : {"", "-wal", "-journal"}) {
        QFile::remove(copy + part);
        QFile::copy(path + part, copy + part);
    }
}

TEST_F(Databases, ValuesAreBoundAndComeBackAsTheyWere) {
    database.run([](Sql& sql) {
        const auto stored = [&](const auto& value) {
            EXPECT_TRUE(sql.exec("insert into cart (name, extra) values ('what?', ?)", value));
            return sql.rows("select extra from cart where id = last_insert_rowid()").at(0)["extra"];
        };
        for (const Json& value :
             Json::list({"'); drop table cart; -- ?", "حقيبة", "", 9007199254740993LL, 0.5, Json::null()}))
            EXPECT_EQ(stored(value), value);
        EXPECT_EQ(stored(Clock::date()), Json(startDate().toSecsSinceEpoch()));
        EXPECT_EQ(stored(Json{{"size", "M"}}), Json(R"({"size":"M"})"));
    });
}

TEST_F(Databases, AListFillsOneMark) {
    database.run([](Sql& sql) {
        for (const char* name : {"bag", "cap", "hat", "pen"}) add(sql, name);
        EXPECT_TRUE(sql.exec("delete from cart where name in (?)", Json::list()));
        EXPECT_TRUE(sql.exec("delete from cart where name != '?' and name in (?) and id > ?",
                             QStringList{"bag", "cap", "pen"}, 1));
    });
    EXPECT_EQ(names(database), (QStringList{"bag", "hat"}));
}

TEST_F(Databases, AWrongStatementDoesNothingAndSaysWhy) {
    database.run([](Sql& sql) {
        EXPECT_FALSE(sql.exec("insert into cart (name, extra) values (?, ?)", "one value short"));
        EXPECT_FALSE(sql.exec("insert into cart (name) values ('a'); drop table cart"));
        EXPECT_EQ(sql.rows("select * from nowhere"), Json::list());
        EXPECT_EQ(sql.error(), "no such table: nowhere");
        EXPECT_TRUE(add(sql, "bag"));
        EXPECT_EQ(sql.error(), "");
    });
    EXPECT_EQ(names(database), QStringList{"bag"});
    Database(rootFolder() + "/no/folder").run([](Sql& sql) { EXPECT_FALSE(sql.exec("select 1")); });
}

TEST_F(Databases, OneOpensWhereItsPlaceIsNamedWithTwoSlashes) {
    Folders::setRoot('/' + rootFolder());
    Database file(Folders::documents() + "/other.sqlite");
    file.run([](Sql& sql) { EXPECT_TRUE(sql.exec("create table cart (id)")); });
}

TEST_F(Databases, ATransactionIsAllOrNothing) {
    const Callback<void(Sql&)> spoilers[] = {
        [](Sql& sql) { sql.exec("insert into cart (name) values (null)"); },
        [](Sql& sql) { sql.rollBack(); },
        [this] { database.transaction([](Sql& sql) { sql.rollBack(); }); },
        [](Sql& sql) {
            const FullDisk full(100'000);
            add(sql, QString(5'000'000, 'x'));
        },
    };
    Notifications::observe("added", [] { ADD_FAILURE() << "told of a change that was undone"; });
    for (const auto& spoil : spoilers) {
        EXPECT_FALSE(database.transaction([&](Sql& sql) {
            add(sql, "before");
            Notifications::post("added");
            spoil(sql);
            add(sql, "after");
        }));
    }
    EXPECT_TRUE(database.transaction([](Sql& sql) { add(sql, "kept"); }));
    reopen();
    EXPECT_EQ(names(database), QStringList{"kept"});
}

TEST_F(Databases, AKillTakesOnlyWhatWasBeingWrittenWhetherOrNotTheDriveGivesLocks) {
    const QString killed = Folders::documents() + "/killed.sqlite";
    const auto drive = [](bool givesLocks) { return givesLocks ? nullptr : std::make_unique<RefusedLocks>(); };
    QStringList kept;
    // Without locks there is a journal, as earlier versions of the app have left it.
    for (const bool before : {true, false}) {
        for (const bool after : {true, false}) {
            {
                const auto locks = drive(before);
                reopen();
                kept << QString(100'000, QChar(int('a' + kept.size())));
                database.run([&](Sql& sql) { EXPECT_TRUE(add(sql, kept.last())); });
                database.transaction([&](Sql& sql) {
                    sql.exec("pragma cache_size=1");
                    sql.exec("update cart set name=upper(name)");
                    copyAsKilled(path, killed);
                    sql.rollBack();
                });
                EXPECT_GT(QFileInfo(killed + (before ? "-wal" : "-journal")).size(), 50'000);
            }
            const auto locks = drive(after);
            Database next(killed);
            EXPECT_TRUE(names(next) == kept) << before << after;
            next.run([](Sql& sql) { EXPECT_TRUE(add(sql, "new")); });
        }
    }
}

// There nothing keeps the app from running on two of them.
TEST_F(Databases, WhereTheDriveGivesNoLocksTwoMachinesSeeEachOthersChanges) {
    const RefusedLocks locks;
    reopen();
    // Each opens on a thread of its own. Nothing guards what they write at the same moment.
    EXPECT_EQ(names(database), QStringList());
    Database other(path);
    EXPECT_EQ(names(other), QStringList());
    QStringList added;
    for (const char* name : {"bag", "cap", "hat", "pen"}) {
        added << name;
        (added.size() % 2 ? database : other).run([&](Sql& sql) { EXPECT_TRUE(add(sql, name)); });
        EXPECT_EQ(names(database), added);
        EXPECT_EQ(names(other), added);
    }
}

TEST_F(Databases, AnotherProgramThatReadsTheFileKeepsNobodyFromItsRows) {
    database.run([](Sql& sql) { add(sql, "bag"); });
    const QString shared = Folders::documents() + "/shared.sqlite";
    copyAsKilled(path, shared);
    sqlite3* other = nullptr;
    ASSERT_EQ(sqlite3_open(qUtf8Printable(shared), &other), SQLITE_OK);
    EXPECT_EQ(sqlite3_exec(other, "select * from cart", nullptr, nullptr, nullptr), SQLITE_OK);
    {
        Database meanwhile(shared);
        meanwhile.run([](Sql& sql) { EXPECT_TRUE(add(sql, "cap")); });
        EXPECT_EQ(names(meanwhile), (QStringList{"bag", "cap"}));
    }
    sqlite3_close(other);
}

TEST_F(Databases, NotificationsComeAfterTheOutermostBlockOnTheCallersThread) {
    QStringList seen;
    Notifications::observe("added", [&] {
        EXPECT_TRUE(MainQueue::isCurrent());
        seen = names(database);
    });
    database.run([this](Sql& sql) {
        database.run([](Sql& inner) { add(inner, "bag"), Notifications::post("added"); });
        add(sql, "cap");
    });
    EXPECT_EQ(seen, (QStringList{"bag", "cap"}));
}

TEST_F(Databases, BlocksOfManyThreadsDoNotMix) {
    for (int worker = 0; worker < 8; ++worker) {
        GlobalQueue::post([this] {
            database.run([](Sql& sql) { add(sql, QString::number(sql.rows("select id from cart").count())); });
        });
    }
    settle();
    EXPECT_EQ(names(database).join(""), "01234567");
}

TEST_F(Databases, ColumnsAreAddedByPlainNamesOnly) {
    database.run([](Sql& sql) {
        EXPECT_FALSE(sql.hasColumn("cart", "sku"));
        EXPECT_FALSE(sql.addColumn("cart", R"(sku" TEXT --)", "TEXT"));
        EXPECT_FALSE(sql.addColumn("cart", "sku", "TEXT CHECK (0)) --"));
        EXPECT_TRUE(sql.addColumn("cart", "sku", "VARCHAR(20)"));
        EXPECT_TRUE(sql.hasColumn("cart", "SKU"));
    });
}

TEST_F(Databases, TheFirstCopyIsMadeAgainAfterAFailureAndNeverOverRows) {
    const QString copy = Folders::documents() + "/copy.sqlite";
    {
        const FullDisk full(1000);
        EXPECT_FALSE(Database::copyFirst(path, copy));
    }
    Database(copy).run([](Sql& sql) { EXPECT_FALSE(add(sql, "lost")); });
    EXPECT_TRUE(Database::copyFirst(path, copy));
    const QString killed = Folders::documents() + "/killed.sqlite";
    {
        Database first(copy);
        first.run([](Sql& sql) { add(sql, "bag"); });
        copyAsKilled(copy, killed);
    }
    EXPECT_TRUE(Database::copyFirst(path, copy));
    Database reopened(copy);
    EXPECT_EQ(names(reopened), QStringList{"bag"});

    // What a lost file has left behind is not played into the new one.
    QFile::remove(killed);
    EXPECT_TRUE(Database::copyFirst(path, killed));
    Database anew(killed);
    EXPECT_EQ(names(anew), QStringList());
}

}  // namespace
