/*
 * Sends visits, log records and campaign data through the app's own handlers and reads back what
 * reaches the demo shop. There are two streams, beacons to the visits address and records to
 * /gelf, and each has a queue that pauses between sends on the test clock. Tests therefore advance
 * the clock before they count. Restarts show what is stored from one run to the next, and
 * expectNoSecret() searches both streams and the Journal for leaked values.
 */
#include <QElapsedTimer>

#include "analytics/iad_handler.h"
#include "analytics/parse_handler.h"
#include "analytics/secrets.h"
#include "analytics/statbox_tracker.h"
#include "analytics/utm_handler.h"
#include "app/net/cookie_utils.h"
#include "app/net/kq_cloud.h"
#include "app/util/ex_util.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/store/user_defaults.h"
#include "tests/support/context_test.h"
#include "tests/support/test_kits.h"
#include "user/kq_user.h"

using testing::ElementsAre;

namespace {

constexpr auto visits = "http://dc.statistics.example/";
// The values of c, encrypt and tm have to go, while com and f keep theirs, as the next constant
// shows.
constexpr auto resetLink = "https://www.shop.example/index.php?com=newpwd&f=mail&c=s3cret1&encrypt=s3cret2&tm=5";
constexpr auto cleanResetLink = "https://www.shop.example/index.php?com=newpwd&f=mail&c=&encrypt=&tm=";

class RemoteReports : public ContextTest {
protected:
    static StatboxTracker* tracker() { return StatboxTracker::sharedIntance(); }

    // settle() lets what is already due reach the shop but doesn't move the test clock, so beacons
    // that wait their turn stay unsent until a test advances it.
    QStringList visitedPages() const {
        settle();
        QStringList pages;
        for (const DemoRequest& beacon : shop.requests(visits)) pages.append(beacon.param("visit_page"));
        return pages;
    }

    Json logRecords() const {
        settle();
        Json records = Json::list();
        for (const DemoRequest& record : shop.requests("/gelf")) records.append(record.json());
        return records;
    }

    // Sees just what has reached the shop, so advance the clock and settle first, for instance
    // through logRecords(). It relies on the test's secrets starting with s3cret.
    void expectNoSecret() const {
        for (const DemoRequest& report : shop.requests(visits) + shop.requests("/gelf"))
            EXPECT_FALSE(report.body.contains("s3cret")) << report.body.constData();
        for (const Journal::Entry& entry : Journal::entries())
            EXPECT_FALSE((entry.call + entry.arguments.serialize()).contains("s3cret")) << qPrintable(entry.call);
    }

    TestKits kits;
};

TEST_F(RemoteReports, AVisitLeavesOneBeaconWhoseFixedFieldsWin) {
    ctx()->user->userId = "77";
    tracker()->trackCall("", {{"v", "mine"}, {"dcApp", "mine"}, {"page", 2}}, "WishListViewController");

    // logRecords() settles, so this line has to come before the beacons are counted. It also shows
    // that a visit without a campaign writes no log record.
    EXPECT_EQ(logRecords().count(), 0);
    ASSERT_EQ(shop.requests(visits).count(), 1);
    // With an empty path the screen's name is the visited page. The caller's v and dcApp lose to
    // the fixed fields, while its page goes through as text.
    EXPECT_EQ(shop.requests(visits).first().params, (Json{{"com", "record"},
                                                          {"t", "visit"},
                                                          {"page", "2"},
                                                          {"visit_page", "WishListViewController"},
                                                          {"device_number", ctx()->user->deviceId},
                                                          {"kqlang", "en-GB"},
                                                          {"customers_id", "77"},
                                                          {"dcApp", "IosApp"},
                                                          {"v", "4.6.0"}}));
}

TEST_F(RemoteReports, AVisitAfterALogoutNamesNoCustomerInTheNextRunEither) {
    UserDefaults::set("userid", "77");
    restart();
    tracker()->trackCall("", {}, "Home", 1);
    ctx()->user->logout();
    // This restart shows that the logout removed the stored customer and not just the one in
    // memory.
    restart();
    tracker()->trackCall("", {}, "Home", 1);
    const auto beacons = shop.requests(visits);
    EXPECT_EQ(beacons.first().param("customers_id"), "77");
    EXPECT_EQ(beacons.last().param("customers_id"), "");
}

TEST_F(RemoteReports, TheVisitedPageIsThePathWithItsParameters) {
    // A path without a question mark gets one, and each parameter follows with an ampersand:
    // Attribution becomes Attribution?&utm_medium=x before it is escaped. A path that has one
    // already, like /a?b=1, gets the ampersand alone. Letters such as é stay unescaped.
    const struct {
        const char* path;
        Json params;
        QString page;
    } cases[] = {
        {"Attribution", {{"utm_medium", "x"}}, "Attribution%3F%26utm_medium%3Dx"},
        {"/a?b=1", {{"keyword", "é 5%"}, {"page", 2}}, "%2Fa%3Fb%3D1%26keyword%3Dé%205%25%26page%3D2"},
        {"[!*'\"(;:@+$,#)]<~|>", {}, "%5B%21%2A%27%22%28%3B%3A%40%2B%24%2C%23%29%5D<~|>"},
    };
    for (const auto& [path, params, page] : cases) {
        // With 1 as the last argument the beacon leaves at once, so it can be read without moving
        // the clock.
        tracker()->trackCall(path, params, "Screen", 1);
        EXPECT_EQ(shop.requests(visits).last().param("visit_page"), page);
    }
}

TEST_F(RemoteReports, BeaconsLeaveInOrderThreeSecondsApartAndALostOneIsNotRepeated) {
    // The shop still lists a request that it drops, so A counts as visited, and must do so just
    // once.
    shop.drop(visits);
    for (const char* screen : {"A", "B", "C"}) tracker()->trackCall("", screen);
    // With -1 as the last argument the beacon is discarded while others wait: Dropped is in none
    // of the lists below.
    tracker()->trackCall("", {}, "Dropped", -1);
    clock.advance(2.9);
    EXPECT_THAT(visitedPages(), ElementsAre("A"));

    shop.recover();
    tracker()->trackCall("", {}, "Urgent", 1);
    // 5.9 seconds have passed by now: Urgent overtook B, and C is still waiting.
    clock.advance(3);
    EXPECT_THAT(visitedPages(), ElementsAre("A", "Urgent", "B"));
    clock.advance(60);
    EXPECT_THAT(visitedPages(), ElementsAre("A", "Urgent", "B", "C"));
    EXPECT_EQ(logRecords().count(), 0);
}

TEST_F(RemoteReports, TheExitWaitsNeitherForAPauseNorForAnAnswer) {
    shop.hold("/gelf");
    for (int count = 0; count < 10; ++count) {
        tracker()->trackCall("", "Screen");
        ParseHandler::saveDataMap({{"code", count}}, "ScanResult");
    }
    settle();

    // Measured in real time, not on the test clock. The limit is shorter than one three-second
    // pause, so an exit that waited for even one would fail.
    QElapsedTimer exit;
    exit.start();
    closeApp();
    EXPECT_LT(exit.elapsed(), 2500);

    shop.recover();
    start();
    clock.advance(60);
    // The first beacon and the first record had left before the exit; the nine others of each kind
    // aren't carried into the next run.
    EXPECT_EQ(visitedPages().count(), 1);
    EXPECT_EQ(logRecords().count(), 1);
}

TEST_F(RemoteReports, AFailedRequestLeavesOneRecordAndOneEvent) {
    const QString path = "/index.php?com=customer&t=confirmEmail";
    shop.fail(path, 503);
    // The 503 is held back for 65 seconds of test time, which gives both the requestTime of 65.00
    // and the time stamp 12:01:05.
    shop.hold(path);
    KQCloud::get(path, {{"encrypt", "s3cret"}}, [] {});
    clock.advance(65);
    shop.release(path);

    // The parameter's name stays in the logged address, its value doesn't.
    const QString api = "http://api.shop.example" + path + "&encrypt=";
    const Json expected = {{"api", api},
                           {"err", "JsonFormatError"},
                           {"errCode", "503"},
                           {"requestTime", "65.00"},
                           {"idfa", ctx()->user->idfaUuid},
                           {"table_name", "ErrLogs"},
                           {"short_message", QString(api + " JsonFormatError")},
                           {"gl_type", "KQI"},
                           {"datetime", "2017-03-15 12:01:05"},
                           {"host", "api.shop.example"},
                           {"deviceId", ctx()->user->deviceId},
                           {"deviceInfo", QString(EXUtil::deviceName() + "-10.0-App4.6.0")},
                           {"version", "4.6.0"}};
    clock.advance(60);
    EXPECT_EQ(logRecords(), Json::list({expected}));
    EXPECT_THAT(kits.asked("facebook.logEvent"), ElementsAre(Json{{"name", "err503"}}));
    expectNoSecret();
}

TEST_F(RemoteReports, TransportErrorsAndForeignAddressesAreNotLogged) {
    // The first is an error of the transport and the second belongs to a foreign host, so neither
    // is logged. The third has no error text and is logged as EmptyJsonError.
    ParseHandler::saveErrLogDatas("http://api.shop.example/a", "Error Domain=Net timed out", "0", startDate());
    ParseHandler::saveErrLogDatas("http://other.example/b", "JsonFormatError", "200", startDate());
    ParseHandler::saveErrLogDatas("http://api.shop.example/c", "", "200", startDate());
    clock.advance(60);
    EXPECT_THAT(logRecords().path("short_message").toTexts(), ElementsAre("http://api.shop.example/c EmptyJsonError"));
}

TEST_F(RemoteReports, LogRecordsLeaveInOrderWithCleanNamesAndTheCommonFieldsLast) {
    // Names lose signs such as -, +, ~ and $, while values keep theirs. The caller's host and
    // version give way to the common fields.
    ParseHandler::saveDataMap({{"utm-source+", "a-b"}, {"~$n", 3}, {"host", "mine"}, {"version", "mine"}}, "First");
    ParseHandler::saveDataMap({}, "Second");
    clock.advance(2.9);
    ASSERT_EQ(logRecords().count(), 1);
    const Json first = logRecords().at(0);
    EXPECT_EQ(first["utmsource"], "a-b");
    EXPECT_EQ(first["n"], 3);
    EXPECT_EQ(first["host"], "api.shop.example");
    EXPECT_EQ(first["version"], "4.6.0");
    // Takes the clock to 3.1 seconds, just past the pause between two log records.
    clock.advance(0.2);
    EXPECT_THAT(logRecords().path("short_message").toTexts(), ElementsAre("First", "Second"));
}

TEST_F(RemoteReports, PaymentsAreLoggedWithThePriceOfTheCartOrOfTheOrder) {
    const Json order = Json::parse(R"({"orders_id": 9, "total_usd": "30.5", "ship_total": 2.5,
                                       "items": [{"products_model": "S1"}, {"products_model": "S2"}]})");
    EXPECT_TRUE(ParseHandler::missPay({}, Json::list(), "Nowhere").isAbsent());
    const Json ofCart = ParseHandler::missPay({}, {{"unsigned_cart_amount_usd", 12.5}}, "PaypalSetCheckout");
    const Json ofOrder = ParseHandler::missPay({{"code", "01"}, {"token", "s3cret"}}, order, "RePaypalSetCheckout");
    const Json repaid = ParseHandler::saveRepayOrderInfo("9", order, "paypal");
    clock.advance(60);

    // The functions return the very record that is sent, so the results can be compared with the
    // log. The first call returned an absent one and logged nothing.
    EXPECT_EQ(logRecords(), Json::list({ofCart, ofOrder, repaid}));
    // A numeric cart amount is written with two decimals, 12.5 as 12.50, whereas the order's text
    // 30.5 is passed on as it is.
    EXPECT_EQ(ofCart["price"], "12.50");
    EXPECT_EQ(ofCart["serverJson"], "{}");
    EXPECT_FALSE(ofCart.has("orderId"));
    EXPECT_EQ(ofOrder["price"], "30.5");
    EXPECT_EQ(ofOrder["orderId"], "9");
    EXPECT_EQ(repaid["prodIds"], "S1,S2");
    EXPECT_EQ(repaid["totalCart"], 30.5);
    EXPECT_EQ(repaid["table_name"], "KelbOrders");
    expectNoSecret();
}

TEST(Secrets, LoseTheirValuesAndNothingElseChanges) {
    // A value ends at &, # or a space, or at %26 inside an escaped link, and ENCRYPT in capitals
    // counts too. c is no secret by its name alone: it is emptied in the reset link but keeps its
    // value beside com=brands. Longer names such as abc, cid and encrypted aren't touched.
    const std::pair<QString, QString> cases[] = {
        {resetLink, cleanResetLink},
        {"kelbrin://x?ENCRYPT=a/b+c==#top", "kelbrin://x?ENCRYPT=#top"},
        {"/go?to=%2Fr%3Fc%3Dabc%26encrypt%3Dx%2By%26f%3D1&n=2", "/go?to=%2Fr%3Fc%3D%26encrypt%3D%26f%3D1&n=2"},
        {"see /a?token=abc and reply", "see /a?token= and reply"},
        {"/cdn.html?com=brands&t=getProductList&c=api", "/cdn.html?com=brands&t=getProductList&c=api"},
        {"/a?abc=1&cid=2&encrypted=3", "/a?abc=1&cid=2&encrypted=3"},
    };
    for (const auto& [text, clean] : cases) EXPECT_EQ(withoutSecrets(text), clean);
}

TEST_F(RemoteReports, AnOpenedLinkAndTheCookiesLeaveNoSecretInAnyReport) {
    ctx()->ENVS_DEBUG_APP_LEVEL = 3;
    CookieUtils::setCookie("http://api.shop.example", "session", "s3cret0");
    ParseHandler::saveDataMap({{"url", resetLink}}, "UniLinks");
    tracker()->trackCall(resetLink, "RouteHandler");
    tracker()->trackCall("Refer", {{"utm_source", "mail"}, {"com", "newpwd"}, {"c", "s3cret1"}}, "UniLinks");
    // Of the four visits this one also writes an AttriUtms record; the Refer call and the
    // Attribution with an empty source give beacons alone.
    tracker()->trackCall("Attribution", {{"utm_source", "mail"}, {"link", Json{{"url", resetLink}}}}, "Deeplink");
    tracker()->trackCall("Attribution", {{"utm_source", ""}}, "AppStart");
    clock.advance(60);

    const Json records = logRecords();
    EXPECT_EQ(visitedPages().count(), 4);
    EXPECT_THAT(records.path("table_name").toTexts(), ElementsAre("UniLinks", "AttriUtms"));
    EXPECT_EQ(records.at(0)["url"], cleanResetLink);
    EXPECT_EQ(Json::parse(records.at(1)["postData"].toText())["utm_source"], "mail");
    EXPECT_TRUE(Json::parse(records.at(1)["response"].toText()).isOK());
    // The record names the cookie, while the check below makes sure that its value was left out.
    EXPECT_TRUE(Json::parse(records.at(1)["cookies"].toText()).contains("session"));
    expectNoSecret();
}

TEST_F(RemoteReports, SearchAdDetailsGoToTheLogOnlyForAnAttributedInstall) {
    // The counts are totals, since the shop keeps its requests over the restarts. System 9.3 and
    // an answer that isn't a dictionary add nothing, an install without attribution adds one
    // beacon, and an attributed one adds a beacon and a log record.
    const struct {
        const char* system;
        Json details;
        int beacons, records;
    } cases[] = {
        {"9.3", {{"Version3.1", Json{{"iad-attribution", "true"}}}}, 0, 0},
        {"10.0", "no dictionary", 0, 0},
        {"10.0", {{"Version3.1", Json{{"iad-attribution", "false"}}}}, 1, 0},
        {"10.0", {{"other", 1}, {"Version3.1", Json{{"iad-attribution", "true"}}}}, 2, 1},
    };
    for (const auto& [system, details, beacons, records] : cases) {
        restart();
        Device::current().systemVersion = system;
        kits.answer("searchAds.ask", details);
        iADHandler::initIADData();
        EXPECT_EQ(visitedPages().count(), beacons);
        EXPECT_EQ(logRecords().count(), records);
    }
    EXPECT_EQ(Json::parse(shop.requests(visits).last().param("appleSearchAD")), cases[3].details);
    EXPECT_EQ(logRecords().at(0)["table_name"], "SearchADSource");
}

TEST_F(RemoteReports, TheCartReminderIsAskedForOnceADay) {
    // Returns the total so far and not the requests of this one call, so a repeated 1 means that
    // nothing was added.
    const auto leaveApp = [&] {
        ParseHandler::savePushShopcart();
        settle();
        return shop.requests("device", "setPushShopcart").count();
    };
    ctx()->user->firebasePushToken = "push-1";
    EXPECT_EQ(leaveApp(), 0);
    ctx()->user->shopcartNum = 2;
    EXPECT_EQ(leaveApp(), 1);
    EXPECT_EQ(leaveApp(), 1);
    clock.set(startDate().addDays(1));
    EXPECT_EQ(leaveApp(), 2);
    EXPECT_EQ(shop.requests("device", "setPushShopcart").last().param("token"), "push-1");
}

TEST_F(RemoteReports, TheyStayOutOfWhatATestScriptsForTheShop) {
    // These settings cover the whole shop, and the visit's parameters look like a customer info
    // call. Even so the reports get through and aren't counted among the shop's requests.
    shop.hold("*");
    shop.failEvery(1);
    tracker()->trackCall("Attribution", {{"utm_source", "mail"}, {"com", "customer"}, {"t", "info"}}, "Deeplink");
    EXPECT_TRUE(Json::parse(logRecords().at(0)["response"].toText()).isOK());
    EXPECT_EQ(shop.requests().count(), 0);
    EXPECT_EQ(shop.requests("customer", "info").count(), 0);
}

TEST_F(RemoteReports, SharedLinksCarryTheStoredCampaignOfAnEarlierRun) {
    EXPECT_EQ(UtmHandler::appendUtmToUrl("http://a/p.html"), "http://a/p.html?utm_campaign=ios-share");
    UtmHandler::saveQueryUtms({{"utm_source", "mail & co"}, {"utm_medium", "old"}, {"utm_campaign", "spring"}});
    // The empty utm_source leaves the earlier one in place, a%2Fb replaces old, utmid is added,
    // and what follows the # is ignored.
    UtmHandler::saveQueryUtmsByUrl("kelbrin://x?utm_source=&utm_medium=a%2Fb&utmid=7#utm_term=no");
    restart();
    EXPECT_EQ(UtmHandler::campaign(), "spring");
    // A shared link has ios-share as its campaign, not the stored spring. The parameters go in
    // before the #, joined with & because the address already has a query.
    EXPECT_EQ(UtmHandler::appendUtmToUrl("http://a/p?id=1#top?x"),
              "http://a/p?id=1&utm_source=mail%20%26%20co&utm_campaign=ios-share&utm_medium=a%2Fb&utmid=7#top?x");
}

}  // namespace
