/*
 * Checks that what the cache handler keeps on disk outlives restarts, damage and ageing. The tests
 * change shipped or stored files while the app is down, start it, and then look through the
 * handler at what it made of them. Time is set by hand, so the age of an entry is the distance
 * between two clock settings.
 */
#include "app/store/cache_handler.h"

#include <QFile>

#include "app/core/app_session.h"
#include "app/net/address.h"
#include "app/net/banner.h"
#include "app/net/product.h"
#include "platform/core/per_app.h"
#include "platform/store/resources.h"
#include "platform/store/whole_file.h"
#include "tests/support/context_test.h"

namespace {

class Caches : public ContextTest {
protected:
    // Each test calls start() itself, because files such as base.sqlite must be hidden or replaced
    // before the app comes up.
    void SetUp() override {}

    static CacheHandler& handler() { return *ctx()->cacheHandler; }
    // Tells whether the database can be written to. The result is returned straight after run(),
    // so run() has to finish the block before it returns.
    static bool like() {
        bool isSaved = false;
        handler().mainDBQueue.run([&](Sql& sql) { isSaved = sql.exec("insert into diggs (mediaId) values ('7')"); });
        return isSaved;
    }
};

}  // namespace

TEST_F(Caches, TheDatabaseIsCopiedOnceAndAFailedCopyIsMadeUpFor) {
    Resources::hide("base.sqlite");
    start();
    EXPECT_THAT(breadcrumbs(), testing::Contains("can't copy base.sqlite to the documents"));
    EXPECT_FALSE(like());

    restart();
    EXPECT_TRUE(like());
    restart();
    // One row: the first insert failed without a database, the second succeeded, and the last
    // restart did not copy the shipped file over it.
    handler().mainDBQueue.run([](Sql& sql) { EXPECT_EQ(sql.rows("select * from diggs").count(), 1); });
}

TEST_F(Caches, ADamagedDatabaseIsPutAsideAndCopiedAnew) {
    start();
    const QString path = handler().dbPath;
    const QByteArray whole = WholeFile::read(path);
    const QByteArray noise(3000, '\x5a');
    // Three kinds of damage: nothing but noise, a file cut to half, and one whose first 4096 bytes
    // are intact with noise in the next 3000.
    for (const QByteArray& damaged :
         {noise, whole.first(whole.size() / 2), QByteArray(whole).replace(4096, 3000, noise)}) {
        closeApp();
        WholeFile::write(path, damaged);
        // SQLite looks for a rollback journal under this name, and one left from the damaged file
        // does not belong to the new copy.
        WholeFile::write(path + "-journal", noise);
        start();
        EXPECT_TRUE(like());
        EXPECT_TRUE(WholeFile::read(path + ".damaged") == damaged);
        EXPECT_FALSE(QFile::exists(path + "-journal"));
    }
}

TEST_F(Caches, SavedBrandsWinOverTheShippedOnes) {
    for (const char* expected : {"shipped", "saved"}) {
        closeApp();
        Resources::replace("brands.json", R"({"result": ["shipped"]})");
        start();
        EXPECT_EQ(ctx()->session->brands, Json::list({expected}));
        handler().saveBrandDatas({{"code", "00"}, {"result", Json::list({"saved"})}});
    }
}

TEST_F(Caches, EachStoreIsTrimmedToItsOwnAge) {
    start();
    const DiskCache shared;
    // An hour on either side of a week (168 hours), the limit of the shared store, and of a day,
    // the limit of the day store. The file store is not trimmed.
    const QList<int> agesInHours = {169, 167, 25, 23};
    for (const int age : agesInHours) {
        clock.set(startDate().addSecs(-age * 3600));
        for (const DiskCache& cache : {shared, handler().dayStore, handler().fileStore})
            cache.set(QString::number(age), age);
    }
    clock.set(startDate());
    handler().cleanOldData();

    const auto kept = [&](const DiskCache& cache) {
        QList<int> ages = agesInHours;
        ages.removeIf([&](int age) { return !cache.has(QString::number(age)); });
        return ages;
    };
    EXPECT_EQ(kept(handler().fileStore), agesInHours);
    EXPECT_EQ(kept(shared), QList({167, 25, 23}));
    EXPECT_EQ(kept(handler().dayStore), QList({23}));
}

TEST_F(Caches, RecordsAndWarehouseBannersSurviveARestart) {
    start();
    const Address address{"Ann Lee", "1 Mill Road", "2b", "222", "3", "Leeds", "LS1", "Yorkshire", "0113"};
    handler().save("address", address.toJson());
    handler().save("product", Product{.discount = 0.15f, .isInWishList = true}.toJson());
    handler().save("banner", Banner{.action = "product:7", .bgcolor = "#fff"}.toJson());
    ctx()->session->directHouseBanners = {{"US", "us.png"}};
    handler().saveWarehouseBanner();

    restart();
    EXPECT_EQ(Address::fromJson(handler().get("address")).toJson(), address.toJson());
    const Product product = Product::fromJson(handler().get("product"));
    EXPECT_EQ(product.discount, 0.15f);
    EXPECT_TRUE(product.isInWishList);
    const Banner banner = Banner::fromJson(handler().get("banner"));
    EXPECT_EQ(banner.action, "product:7");
    // A saved banner does not carry its colour, so it comes back empty.
    EXPECT_EQ(banner.bgcolor, "");
    handler().loadWarehouseBanner();
    EXPECT_EQ(ctx()->session->directHouseBanners["US"], Json("us.png"));
}
