/*
 * Takes the application through launches, restarts and returns from the background, and checks
 * what the launch steps did. A test drives the app through the fixture, moves time with the clock,
 * and reads the outcome from the journal of service calls, the requests recorded by the kits or
 * the screens on show. Work that waits for a timer or a reply does not show until the clock is
 * advanced or the reply is released, so the order of these calls is part of the test.
 */
#include <QFile>

#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/startup_params.h"
#include "app/start/app_delegate.h"
#include "platform/core/journal.h"
#include "platform/device/application.h"
#include "platform/kits/push_kit.h"
#include "platform/kits/rating_kit.h"
#include "platform/store/disk_cache.h"
#include "platform/store/folders.h"
#include "platform/store/settings.h"
#include "platform/store/user_defaults.h"
#include "tests/support/app_test.h"
#include "tests/support/blank_screen.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/window/window.h"

namespace {

using StartApp = AppTest;

const Json newVersionPush = {{"aps", Json{{"alert", "New version"}}}};

TEST_F(StartApp, ARestartOpensTheHomeScreenAgainAndKeepsWhatWasStoredButNoTemporaryFile) {
    app.start({.userDefaults = {{"visits", 3}}});
    app.open<BlankScreen>();
    QFile photo(Folders::temporary() + "/photo.jpg");
    // Writing creates the file, and the test stops here if that fails, since the check after the
    // restart would otherwise pass with no file to remove.
    ASSERT_TRUE(photo.open(QFile::WriteOnly));
    app.restart();
    EXPECT_FALSE(photo.exists());
    EXPECT_EQ(app.top()->className(), "HomeViewController");
    EXPECT_EQ(UserDefaults::get("visits").toInt(), 3);
}

TEST_F(StartApp, TheStepsRunOnceAndInOrder) {
    app.start();
    // start() has already launched the app, so this second launch must add nothing: a repeated
    // step would show twice in the joined text below.
    AppDelegate::current()->didLaunch({});
    EXPECT_EQ(Journal::calls(AppDelegate::journalService).join(' '),
              "context direction google facebook errorLog deepLinks searchAds categories smartCategories oneSignal "
              "window others payload cleanOldData");
    EXPECT_TRUE(IContext::getCtx()->state->isAppStarted());
    EXPECT_TRUE(IContext::getCtx()->state->isFullyStarted);
}

// The place of the first entry of the journal whose call begins so, or -1.
qsizetype placeOf(const QString& call) {
    const QList<Journal::Entry> entries = Journal::entries();
    for (qsizetype i = 0; i < entries.size(); ++i)
        if (entries[i].call.startsWith(call)) return i;
    // -1 lies before any real place, so a missing openAddress fails the EXPECT_GT against payload
    // in the next test.
    return -1;
}

TEST_F(StartApp, ALaunchAddressIsOfferedAtOnceAndALaunchPushWaitsForTheHomeScreen) {
    app.start({.address = "kelbrin://cart", .push = newVersionPush});
    EXPECT_GT(placeOf("openAddress"), placeOf("payload"));
    EXPECT_LT(placeOf("openAddress"), placeOf("cleanOldData"));
    const QList<Journal::Entry> entries = Journal::entries();
    const auto storeOpened = std::ranges::find(entries, "otherApps", &Journal::Entry::service);
    // end() minus begin() is the size of the list, more than any place in it, so without this stop
    // a missing otherApps entry would pass the comparison below.
    ASSERT_NE(storeOpened, entries.end());
    EXPECT_GT(storeOpened - entries.begin(), placeOf("cleanOldData"));
}

TEST_F(StartApp, TheSplashAndAStoredAdvertCoverTheHomeScreenAndThePushQuestionFollows) {
    constexpr auto homePath = "/index.php?com=index&t=getIndexData";
    const auto questions = [] { return TestKits::asked("application.registerForPush").size(); };
    shop.hold(homePath);
    app.start();
    EXPECT_EQ(AppDelegate::current()->window()->subviews().last()->identifier(), "Splash");
    shop.recover(homePath);
    app.settle();
    clock.advance(2);
    EXPECT_EQ(questions(), 1);

    Json home = DiskCache().get("indexData");
    home.set("fullscreenAd", {{"image_url", shop.address("images", "/images/banner/375x667/en/deals.jpg")},
                              {"end_time", "2030-01-01 00:00:00"}});
    shop.reply(homePath, success(home));
    // Two restarts are needed: the first receives the advert from the shop, and in the second,
    // with the reply held, the advert has to come from what was stored.
    app.restart();
    shop.hold(homePath);
    app.restart();
    clock.advance(1);
    app.keepPicture("advert-over-home");
    EXPECT_EQ(questions(), 0);
    app.tap("SkipAdvert");
    clock.advance(1);
    EXPECT_FALSE(app.find("Splash") || app.find("Advert"));
    EXPECT_EQ(questions(), 1);
}

TEST_F(StartApp, TheQuestionDoesNotInterruptALaunchByPush) {
    app.start({.push = newVersionPush});
    // Longer than the two seconds after which the previous test finds the question asked, so its
    // absence is not a matter of waiting too briefly.
    clock.advance(3);
    EXPECT_FALSE(app.find("Splash"));
    EXPECT_EQ(kits.asked("application.registerForPush").size(), 0);
}

TEST_F(StartApp, EachLaunchAndReturnIsAUseAndFromTheTwentiethTheHomeScreenAsksForARating) {
    app.start({.userDefaults = {{"rating.uses", 18}}});
    // The count goes from 18 stored to 19 after the launch, 20 on the blank screen and 21 on the
    // home screen. The return at 20 brings no prompt because another screen is on top; the next
    // one does.
    const auto comeBack = [&] {
        Application::enterBackground();
        Application::enterForeground();
        app.settle();
        return kits.asked("rating.promptNow").size();
    };
    EXPECT_EQ(RatingKit::useCount(), 19);
    EXPECT_EQ(kits.asked("rating.promptNow").size(), 0);
    app.open<BlankScreen>();
    EXPECT_EQ(comeBack(), 0);
    EXPECT_EQ(RatingKit::useCount(), 20);
    IContext::getCtx()->rootNavController->popToRoot(false);
    EXPECT_EQ(comeBack(), 1);
}

TEST_F(StartApp, TheRatingPromptSpeaksTheCustomersLanguageAndRemembersARefusal) {
    app.start({.userDefaults = {{"rating.uses", 18}, {"userlanguage", "ar-AR"}}});
    Settings::set("kits.standIns", true);
    // The launch made it 19, so this is the twentieth use and brings the prompt. The use counted
    // after the refusal must not bring another.
    RatingKit::countUse();
    clock.advance(2);
    app.keepPicture("rating-prompt");
    app.tap("لا، شكرًا");
    clock.advance(1);
    RatingKit::countUse();
    EXPECT_EQ(kits.asked("rating.promptNow").size(), 1);
    EXPECT_FALSE(RatingKit::wasAnyVersionRated());
}

TEST_F(StartApp, APushReachesItsHandlerOnceByEveryWayAndTheSystemShowsNoneItself) {
    app.start();
    Application::enterBackground();
    for (const auto deliver : {&Application::receivePush, &Application::showNotification,
                               &Application::answerNotification, &PushKit::deliverMessage}) {
        Journal::clear();
        deliver(newVersionPush);
        EXPECT_EQ(kits.asked("otherApps.open").size(), 1);
        const QList<Json> completions = kits.asked("application.done");
        // A message from PushKit has no system completion to answer, so none is expected. value(0)
        // below then yields a default Json, which reads as false.
        ASSERT_EQ(completions.size(), deliver == &PushKit::deliverMessage ? 0 : 1);
        EXPECT_FALSE(completions.value(0)["systemShowsIt"].toBool());
    }
}

TEST_F(StartApp, AnOpenedAddressGoesToItsFirstTaker) {
    // An empty taker means that nobody accepts the address. The last column lists the services in
    // the order of asking, which ends once one accepts: card comes last, after facebook and vk
    // have declined.
    const struct {
        QString address, taker, asked;
    } cases[] = {
        {"fb1://authorize", "facebook", "facebook"}, {"login:/oauth2callback?code=1", "", "facebook googleSignIn"},
        {"vk1://authorize", "vk", "facebook vk"},    {"KELBRIN.SHOP.PAYMENTS://return", "card", "facebook vk card"},
        {"other://page", "", "facebook vk"},
    };
    app.start();
    for (const auto& [address, taker, expected] : cases) {
        Journal::clear();
        if (!taker.isEmpty()) kits.answer(taker + ".openAddress", true);
        EXPECT_EQ(Application::openAddress(address), !taker.isEmpty()) << qPrintable(address);
        QStringList asked;
        for (const Journal::Entry& entry : Journal::entries())
            if (entry.call == "openAddress" && entry.service != "deepLink") asked.append(entry.service);
        EXPECT_EQ(asked.join(' '), expected);
    }
}

TEST_F(StartApp, ALinkOfTheSiteIsReportedWithoutItsSecretUnlessTheDeepLinkServiceTakesIt) {
    const Activity link{.kind = Activity::webBrowsing, .webAddress = "https://m.shop.example/reset?token=s3cret"};
    const auto reports = [] {
        return std::ranges::count_if(Journal::entries("facebook"), [](const Journal::Entry& entry) {
            return entry.arguments.serialize().contains("Universal_Link");
        });
    };
    app.start();
    // This answer serves one call: the first link is taken by the deep link service and not
    // reported, the second falls through to the report.
    kits.answer("deepLink.continueActivity", true);
    EXPECT_TRUE(Application::continueActivity(link));
    EXPECT_EQ(reports(), 0);
    EXPECT_TRUE(Application::continueActivity(link));
    EXPECT_EQ(reports(), 1);
    for (const Journal::Entry& entry : Journal::entries("crash"))
        EXPECT_FALSE(entry.arguments.serialize().contains("s3cret"));
}

}  // namespace
