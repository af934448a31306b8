#include <QCoreApplication>
#include <QDirIterator>
#include <QElapsedTimer>

#include "platform/core/journal.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/queues/clock.h"
#include "platform/queues/global_queue.h"
#include "platform/store/disk_cache.h"
#include "platform/store/folders.h"
#include "platform/store/keychain.h"
#include "platform/store/secret_store.h"
#include "platform/store/user_defaults.h"
#include "platform/store/whole_file.h"
#include "tests/platform/store/full_disk.h"
#include "tests/support/platform_test.h"

namespace {

class Stores : public PlatformTest {
protected:
    QStringList files() const {
        QStringList paths;
        for (QDirIterator found(rootFolder(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
             found.hasNext();)
            paths << found.next();
        return paths;
    }
};

TEST_F(Stores, DefaultsOfManyThreadsAreThereInTheNextRun) {
    for (int number = 0; number < 8; ++number)
        GlobalQueue::post([number] { UserDefaults::set(QString::number(number), {{"n", number}}); });
    settle();
    UserDefaults::remove("3");
    closeApp();
    EXPECT_EQ(UserDefaults::keys().size(), 7);
    EXPECT_EQ(UserDefaults::get("5"), (Json{{"n", 5}}));
}

TEST_F(Stores, TheLanguagesAreTheDevicesUntilTheAppStoresItsOwn) {
    Device::current().languages = QStringList{"ar", "en"};
    EXPECT_EQ(UserDefaults::get("AppleLanguages"), Json::list({"ar", "en"}));
    UserDefaults::set("AppleLanguages", Json::list({"fr"}));
    EXPECT_EQ(UserDefaults::get("AppleLanguages"), Json::list({"fr"}));
}

TEST_F(Stores, DamagedDefaultsArePutAsideAndNotOverwritten) {
    UserDefaults::set("currency", "EUR");
    closeApp();
    const QString path = files().first();
    WholeFile::write(path, R"({"currency":"EU)");
    EXPECT_TRUE(UserDefaults::set("country", "FR"));
    EXPECT_EQ(WholeFile::read(path + ".damaged"), R"({"currency":"EU)");
}

TEST_F(Stores, AFullDiskLeavesWhatWasStoredAndSaysSo) {
    const DiskCache cache;
    UserDefaults::set("note", "short");
    cache.set("note", "short");
    const QString longText(2000, 'x');
    {
        const FullDisk full(1000);
        EXPECT_FALSE(UserDefaults::set("note", longText));
        EXPECT_FALSE(cache.set("note", longText));
    }
    EXPECT_THAT(Journal::calls("log").value(0).toStdString(), testing::StartsWith("Could not write"));
    EXPECT_EQ(UserDefaults::get("note"), Json(longText));
    closeApp();
    EXPECT_EQ(UserDefaults::get("note"), Json("short"));
    EXPECT_EQ(cache.get("note"), Json("short"));
    EXPECT_EQ(files().size(), 2);
}

TEST_F(Stores, ADiskCacheIsTrimmedByAge) {
    const DiskCache cache("dayStore");
    cache.set("old", 1);
    clock.advance(2 * 3600);
    cache.set("young", Json::list());
    const double setAt = Clock::now();
    clock.advance(23 * 3600);
    cache.removeOlderThan(Clock::now() - 24 * 3600);
    EXPECT_FALSE(cache.has("old"));
    EXPECT_EQ(cache.get("young"), Json::list());
    EXPECT_EQ(cache.date("young"), setAt);
    cache.clear();
    EXPECT_EQ(cache.date("young"), std::nullopt);
}

TEST_F(Stores, NoKeyLeavesTheFolderOfItsCache) {
    const DiskCache cache("fileStore");
    const QStringList keys{"../dayStore/x", "../../documents/base.sqlite", "..", "", QString(500, 'k')};
    Folders::documents();
    for (const QString& key : keys) EXPECT_TRUE(cache.set(key, key));
    DiskCache("dayStore").clear();
    for (const QString& key : keys) EXPECT_EQ(cache.get(key), Json(key));
    for (const QString& path : files()) EXPECT_EQ(QFileInfo(path).path(), Folders::caches() + "/fileStore");
}

TEST_F(Stores, TheFoldersAreTheirUsersAloneAlsoWhenTheyWereOpenBefore) {
    const QFile::Permissions ofOthers = QFile::ReadGroup | QFile::ExeGroup | QFile::ReadOther | QFile::ExeOther;
    for (const auto folder : {&Folders::documents, &Folders::caches, &Folders::temporary, &Folders::settings}) {
        const QStringList paths{rootFolder(), folder()};
        for (const QString& path : paths) QFile::setPermissions(path, QFile::permissions(path) | ofOthers);
        folder();
        for (const QString& path : paths) EXPECT_FALSE(QFile::permissions(path) & ofOthers) << qPrintable(path);
    }
}

// A desktop's store with its moods.
struct MoodyStore : MemorySecretStore {
    enum class Mood { Open, Locked, LockedForGood, Missing, Silent };

    void read(const QString& entry, Callback<void(Status, const QString&)> completion) override {
        hasPassword.wait(false);
        if (mood == Mood::Open) return MemorySecretStore::read(entry, completion);
        if (mood != Mood::Silent) completion(mood == Mood::Missing ? Status::Failed : Status::NotFound, "");
    }

    void write(const QString& entry, const QString& text, Callback<void(bool)> completion) override {
        if (mood == Mood::LockedForGood) return completion(false);
        mood = Mood::Open;
        MemorySecretStore::write(entry, text, completion);
    }

    double patience() const override { return mood == Mood::Silent ? silence : 5; }

    void enterPassword() {
        hasPassword = true;
        hasPassword.notify_all();
    }

    std::atomic<Mood> mood = Mood::Open;
    std::atomic<bool> hasPassword = true;
    double silence = 0.05;
};

class Secrets : public Stores {
protected:
    using Mood = MoodyStore::Mood;

    Secrets() {
        SecretStore::setCurrent(store);
        Keychain::set("shop", "device", "device-1");
        Keychain::set("shop", "session", "session-1");
    }

    void restart(Mood mood) {
        closeApp();
        store->mood = mood;
    }

    const std::shared_ptr<MoodyStore> store = std::make_shared<MoodyStore>();
};

TEST_F(Secrets, OutliveTheRunUntilTheyAreRemoved) {
    Keychain::set("shop", "session", "");
    Keychain::set("video", "session", "other");
    Keychain::remove("shop", "device");
    restart(Mood::Open);
    EXPECT_EQ(Keychain::get("shop", "session"), QString(""));
    EXPECT_EQ(Keychain::get("shop", "device"), std::nullopt);
    EXPECT_EQ(Keychain::accounts(), (QList<Keychain::Account>{{"shop", "session"}, {"video", "session"}}));
    Keychain::removeAll();
    restart(Mood::Open);
    EXPECT_TRUE(Keychain::accounts().isEmpty());
}

// She has dismissed the first question for its password, and answers the second.
TEST_F(Secrets, AreThereAsSoonAsALockedStoreIsOpenAndNoneIsLost) {
    restart(Mood::Locked);
    EXPECT_EQ(Keychain::get("shop", "device"), "device-1");
    Keychain::remove("shop", "session");
    Keychain::set("shop", "mark", "1");
    restart(Mood::Open);
    EXPECT_EQ(Keychain::accounts(), (QList<Keychain::Account>{{"shop", "device"}, {"shop", "mark"}}));
}

TEST_F(Secrets, WithoutAStoreTheyLastForTheRunAndAreWrittenNowhere) {
    for (const Mood mood : {Mood::LockedForGood, Mood::Missing, Mood::Silent}) {
        restart(mood);
        const auto stored = store->entries;
        Keychain::set("shop", "session", "session-2");
        settle();
        EXPECT_EQ(Keychain::get("shop", "session"), "session-2");
        EXPECT_EQ(store->entries, stored);
        for (const Journal::Entry& entry : Journal::entries())
            EXPECT_FALSE((entry.call + entry.arguments.serialize()).contains("session-2"));
        closeApp();
        EXPECT_EQ(files(), QStringList());
    }
}

TEST_F(Secrets, WhileTheDesktopAsksForAPasswordTheMainThreadGoesOn) {
    restart(Mood::Open);
    store->hasPassword = false;
    QString device;
    Keychain::open([&] { device = Keychain::get("shop", "device").value_or("none"); });
    QCoreApplication::processEvents();
    EXPECT_EQ(device, "");
    store->enterPassword();
    settle();
    EXPECT_EQ(device, "device-1");
}

TEST_F(Secrets, ASilentStoreDoesNotHoldUpTheExit) {
    restart(Mood::Silent);
    store->silence = 5;
    Keychain::open();
    std::atomic<bool> started = false;
    GlobalQueue::post([&] {
        started = true;
        started.notify_one();
        Keychain::get("shop", "session");
    });
    started.wait(false);
    QElapsedTimer exit;
    exit.start();
    closeApp();
    EXPECT_LT(exit.elapsed(), 2000);
}

}  // namespace
