/*
 * Exercises the small helpers for counting uses, dates, adverts, encodings, network, caches, texts
 * and timing in controlled surroundings. The test sets the clock, the network, the device or the
 * answers of the kits, and compares what the helper says with a fixed result. Several helpers
 * store a mark when they are asked, so expectations within a test build on one another and cannot
 * be reordered freely. A restart in the middle of a test shows which marks outlive the run.
 */
#include <QDir>
#include <QTimeZone>

#include "app/store/cache_handler.h"
#include "app/util/app_utils.h"
#include "app/util/collection_utils.h"
#include "app/util/date_utils.h"
#include "app/util/ex_util.h"
#include "app/util/file_utils.h"
#include "app/util/format_utils.h"
#include "app/util/gcd_utils.h"
#include "app/util/measure_util.h"
#include "platform/device/device.h"
#include "platform/net/network.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "platform/store/folders.h"
#include "platform/store/whole_file.h"
#include "platform/text/charset.h"
#include "tests/support/context_test.h"
#include "tests/support/test_kits.h"
#include "user/kq_user.h"

namespace {

class Utilities : public ContextTest {
protected:
    // The answers to four questions in a row, such as "yynn".
    static QString answers(const std::function<bool()>& question) {
        QString letters;
        // Asking may itself change the stored state, so the four letters show the first answer and
        // what it left behind.
        for (int i = 0; i < 4; ++i) letters += question() ? 'y' : 'n';
        return letters;
    }
};

// Ends the measurement inside a named method that takes an argument; the log in the last test must
// show just reload, without class or parameters.
struct Basket {
    static void reload(const QString&) { MeasureUtil::endTimeMeasure(); }
};

}  // namespace

TEST_F(Utilities, SafeTextsConvertNumbersAndNothingButKeepCollections) {
    const Json list = Json::list({1});
    const Json dict = {{"a", 1}};
    for (const auto& [value, safe] : {std::pair<Json, Json>{Json(), ""},
                                      {Json::null(), ""},
                                      {3.5, "3.5"},
                                      {" a", " a"},
                                      {list, list},
                                      {dict, dict}})
        EXPECT_EQ(EXUtil::safeString(value), safe);

    EXUtil::setKey("n", 12);
    EXUtil::setKeyWithVals("n", {});
    EXPECT_EQ(EXUtil::getVals("n"), Json("12"));
    EXPECT_FALSE(EXUtil::getVal("never").isNull());
}

TEST_F(Utilities, UsesAreCountedAcrossRuns) {
    EXPECT_EQ(answers([] { return EXUtil::isTwoTimeUse("two"); }), "yynn");
    EXPECT_EQ(answers([] { return EXUtil::isThreeTimeUse("three"); }), "yyyn");
    // The use is counted left of ||, before the question on the right: after one and two uses the
    // answer is no, from the third on it is yes.
    EXPECT_EQ(answers([] { return EXUtil::increaseTimeUse("n") || EXUtil::isTimeUse("n", 3); }), "nnyy");
    EXPECT_EQ(answers([] { return EXUtil::isKeyChainFirst("mark"); }), "ynnn");

    restart();
    EXPECT_FALSE(EXUtil::isThreeTimeUse("three"));
    EXPECT_FALSE(EXUtil::isKeyChainFirst("mark"));
    // At this debug level an existing mark is ignored and asking writes none, which is why other
    // has no mark afterwards.
    ctx()->ENVS_DEBUG_APP_LEVEL = 1;
    EXPECT_TRUE(EXUtil::isKeyChainFirst("mark") && EXUtil::isKeyChainFirst("other"));
    EXPECT_FALSE(EXUtil::isHasKeyChain("other"));
}

TEST_F(Utilities, ADayEndsAtLocalMidnight) {
    Clock::setTimeZone(QTimeZone(11 * 3600));
    // The clock starts at noon UTC, which is 23:00 in a zone eleven hours ahead. Two hours later
    // it is 01:00 on the 16th there, so a new day begins although UTC is still on the 15th.
    for (const int hours : {0, 2}) {
        clock.set(startDate().addSecs(hours * 3600));
        EXPECT_EQ(answers([] { return EXUtil::isMoreThanOneDay("daily"); }), "ynnn");
        // The reverse of the line above: it tells whether the task was done before and then marks
        // it done, so the first answer of the day is no.
        EXPECT_EQ(answers([] { return EXUtil::isDayTaskDoneThenSetDone("task"); }), "nyyy");
    }
    EXPECT_EQ(EXUtil::getVal("daily"), "20170316");
    EXPECT_EQ(EXUtil::getVal("task"), "2017-03-16");
}

TEST_F(Utilities, ShowRulesOfAdverts) {
    for (const auto& [rule, expected] : {std::pair{" ", "yyyy"},
                                         {"EVERY", "yyyy"},
                                         {"Guest", "yyyy"},
                                         {"first", "yyyy"},
                                         {"everyday", "ynnn"},
                                         {"EveryDay", "nnnn"},
                                         {"once_42", "ynnn"},
                                         {"onceX", "ynnn"},
                                         {"Once_1", "nnnn"},
                                         {"never", "nnnn"}})
        EXPECT_EQ(answers([text = rule] { return EXUtil::isShowPopAD(text); }), expected) << rule;

    // The mark of once_42 outlives the restart; guest and first are refused because a user is now
    // logged in.
    restart();
    ctx()->user->isLogined = true;
    for (const char* rule : {"guest", "first", "once_42"}) EXPECT_FALSE(EXUtil::isShowPopAD(rule)) << rule;
    ctx()->ENVS_DEBUG_APP_LEVEL = 11;
    EXPECT_TRUE(EXUtil::isShowPopAD("never"));
}

TEST_F(Utilities, DigestsEncodingsAndAddresses) {
    EXPECT_EQ(EXUtil::md5HexDigest("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(EXUtil::hmacForSecret("Jefe", "what do ya want for nothing?"),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    EXPECT_EQ(EXUtil::stripNonDigits("+44 (0) 11-3"), "440113");

    for (const auto& [name, bytes] :
         {std::pair{"big5", "\xa4\xa4"}, {"gbk", "\xd6\xd0"}, {"gb2312", "~{VP~}"}, {"utf8", "中"}})
        EXPECT_EQ(decodeText(bytes, EXUtil::getEncoding(name)), "中") << name;
    // The name has to be utf8 without the hyphen. Otherwise the two bytes of é are read as two
    // one-byte characters.
    EXPECT_EQ(decodeText("é", EXUtil::getEncoding("UTF-8")), "Ã©");

    for (const auto& [text, isIp] : {std::pair{"10.0.0.1", true}, {"0x7f.1", true}, {"1.2.3.256", false}, {"", false}})
        EXPECT_EQ(EXUtil::isIp(text), isIp) << text;
    // en0 has two addresses and the later one is returned; pdp_ip0 is passed over even though it
    // comes last.
    Network::setInterfaces({{"en0", "10.0.0.2"}, {"en0", "fe80::1"}, {"pdp_ip0", "100.64.0.9"}});
    EXPECT_EQ(EXUtil::getIPAddress(), "fe80::1");
    Network::setInterfaces({{"lo", "127.0.0.1"}});
    EXPECT_EQ(EXUtil::getIPAddress(), "0.0.0.0");
}

TEST_F(Utilities, AColumnIsAddedToTheNamedFileOnly) {
    EXPECT_FALSE(EXUtil::checkColumnExists("base.sqlite", "diggs", "kind"));
    EXPECT_TRUE(EXUtil::alterDB("base.sqlite", "diggs", "kind", "INTEGER"));
    EXPECT_TRUE(EXUtil::checkColumnExists("base.sqlite", "diggs", "kind"));
    EXPECT_FALSE(EXUtil::alterDB("base.sqlite", "diggs", "x", "INTEGER; drop table diggs"));
    EXPECT_FALSE(EXUtil::checkColumnExists("other.sqlite", "diggs", "kind"));
    // SQLite by default creates a missing file when it opens one, so a mere question must not
    // leave other.sqlite behind.
    EXPECT_FALSE(QFile::exists(FileUtils::documentPath("other.sqlite")));
}

TEST_F(Utilities, TheKindOfNetwork) {
    using enum Network::Radio;
    using enum Network::Connecting;
    // The first flag outranks the radio: Lte without it is NONE. ByHand gives NONE in the third
    // row, where the second flag is off, but not in the fifth, which still goes by its radio. With
    // no radio named the result is MOBILE.
    for (const auto& [state, kind] : {std::pair<Network::State, QString>{{false, true, NotNeeded, Lte}, "NONE"},
                                      {{true, false, OnDemand}, "WIFI"},
                                      {{true, false, ByHand}, "NONE"},
                                      {{true, true, NotNeeded, Lte}, "4G"},
                                      {{true, true, ByHand, Ehrpd}, "3G"},
                                      {{true, true, NotNeeded, Cdma1x}, "2G"},
                                      {{true, true}, "MOBILE"}}) {
        Network::setState(state);
        EXPECT_EQ(AppUtils::networkingStates(), "Network_" + kind);
    }
}

TEST_F(Utilities, PayingByDeviceNeedsANewSystemAndBothAnswers) {
    TestKits::always("devicePay.canPayWith", true);
    EXPECT_FALSE(AppUtils::isCanMakeApplePay());
    EXPECT_EQ(TestKits::asked("devicePay.canPayWith").size(), 1);
    TestKits::always("devicePay.canPay", true);
    EXPECT_TRUE(AppUtils::isCanMakeApplePay());

    Device::current().systemVersion = "8.4";
    EXPECT_FALSE(AppUtils::isCanMakeApplePay());
    EXPECT_EQ(TestKits::asked("devicePay.canPay").size(), 2);
    EXPECT_EQ(breadcrumbs().last(), "Device Not Support Apple Pay");
}

TEST_F(Utilities, CleaningTheCachesSparesTheStoresAndWhatLinksLeadTo) {
    const QList<DiskCache> stores = {DiskCache(), ctx()->cacheHandler->fileStore, ctx()->cacheHandler->dayStore};
    for (const DiskCache& store : stores) store.set("key", "value");
    EXPECT_EQ(AppUtils::cacheFolderSize(), 0);

    DiskCache("images").setData("picture", QByteArray(100'000, 'x'));
    EXPECT_GE(AppUtils::cacheFolderSize(), 100'000);
    const QDir caches(Folders::caches());
    for (const char* name : {".DS_STORE", ".hidden"}) WholeFile::write(caches.filePath(name), "x");
    // The link leads to the folder with the database, so a cleaning that followed it would delete
    // that file, and the size check at the end would show it.
    QFile::link(Folders::documents(), caches.filePath("link"));

    AppUtils::cleanCache();
    EXPECT_THAT(caches.entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot),
                testing::UnorderedElementsAre(".DS_STORE", "shared", "fileStore", "dayStore"));
    for (const DiskCache& store : stores) EXPECT_TRUE(store.has("key"));
    EXPECT_GT(FileUtils::getFileSize(ctx()->cacheHandler->dbPath), 0);
}

TEST_F(Utilities, RequestsGetLanguageCurrencyAndTheStoredCampaign) {
    restart("fr-FR");
    EXUtil::setKey("utm_source", "mail");
    EXUtil::setKey("utm_medium", " ");
    Json params = {{"lang", "xx"}, {"utm_medium", "own"}};
    AppUtils::appendLangCurrency(params);
    // A stored value that is blank does not replace the utm_medium of the request, whereas lang is
    // overwritten with the app's language.
    CollectionUtils::populateAttributionToMap(params);
    EXPECT_EQ(params, Json({{"lang", "fr-FR"}, {"currency", "USD"}, {"utm_source", "mail"}, {"utm_medium", "own"}}));
}

TEST_F(Utilities, SizesAndTimesInWords) {
    // The unit changes above 1024, not at it: 1024 stays in bytes, while 1536 is 1.5 K and rounds
    // to 2. 0x1p51 divided by 2 to the 40th is 2048, which stays in T. Numbers are padded to four
    // places.
    for (const auto& [bytes, text] :
         {std::pair{0., "   0 b"}, {1024, "1024 b"}, {1536, "   2 K"}, {1048577, "   1 M"}, {0x1p51, "2048 T"}})
        EXPECT_EQ(FormatUtils::transformedValue(bytes), text);
    EXPECT_EQ(FormatUtils::transformedValueNoSpace(3 << 20), "3072K");

    const int now = int(startDate().toSecsSinceEpoch());
    for (const auto& [time, text] :
         {std::pair{0, ""}, {now, "just now"}, {now - 15 * 86400, "15 days ago"}, {now + 7300, "2 hours from now"}})
        EXPECT_EQ(DateUtils::getKindlyTime(time), text);
    EXPECT_EQ(DateUtils::currentTimeLong(), "1489579200.000000");
    restart("jp-JP");
    EXPECT_THAT(DateUtils::getKindlyTime(now - 3 * 86400).toStdString(), testing::HasSubstr("日前"));
}

TEST_F(Utilities, ShufflingKeepsEveryRow) {
    const QStringList rows = QString("a b c d e f g h").split(' ');
    const QStringList shuffled = CollectionUtils::getRandomRows(rows).toTexts();
    EXPECT_NE(shuffled, rows);
    EXPECT_THAT(shuffled, testing::UnorderedElementsAreArray(rows));
    EXPECT_EQ(CollectionUtils::getRandomRows({}), Json::list());
}

TEST_F(Utilities, TextFilesStayInTheDocumentsFolder) {
    FileUtils::writeTextToDocument("größe", "note.txt");
    EXPECT_EQ(FileUtils::readTextFromDocument("note.txt"), "größe");
    EXPECT_FALSE(FileUtils::readTextFromDocument("missing.txt"));
    FileUtils::writeTextToDocument("x", "../out.txt");
    EXPECT_FALSE(QFile::exists(Folders::documents() + "/../out.txt"));
}

TEST_F(Utilities, TheFinishComesOnTheMainThreadAfterAllTheWork) {
    int finished = 0;
    // Adds one on the main thread and nothing elsewhere, so the count proves both how often the
    // finish came and where it ran.
    const auto finish = [&] { finished += MainQueue::isCurrent(); };
    Callback<> secondDone;
    GCDUtils::wait([](Callback<> done) { done(); }, [&](Callback<> done) { secondDone = done; }, finish);
    settle();
    EXPECT_EQ(finished, 0);
    GCDUtils::wait(
        [&] {
            // Releases the first wait from the work of the second. On the main thread it would do
            // nothing, and the count below would stay at one.
            if (!MainQueue::isCurrent()) secondDone();
        },
        finish);
    settle();
    EXPECT_EQ(finished, 2);
}

TEST_F(Utilities, TheStopwatchNamesItsCallerInDebugRuns) {
    Journal::clear();
    for (const int level : {0, 1}) {
        ctx()->ENVS_DEBUG_APP_LEVEL = level;
        MeasureUtil::startTimeMeasure();
        clock.advance(2.5);
        Basket::reload("");
    }
    const QString rule(80, '-');
    // Level 0 logs nothing, so the three lines come from level 1; 2.5 seconds are shown as 3.
    EXPECT_EQ(Journal::calls("log"), QStringList({rule, "[MainThread] reload elapsed:3", rule}));
}
