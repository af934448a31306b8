/*
 * Checks the splash picture and the full screen advert that can take its place at startup. The
 * handler first draws from stored home data, then receives fresh data, which may fetch an advert's
 * picture, store it and show it at once if the home screen is still in front. While an advert is
 * shown the following startup tasks wait, so the tests probe that chain after failures as well. A
 * new run keeps the stored files and spent rules but builds a new handler, which is how the tests
 * tell a first showing from a later one.
 */
#include <QDir>

#include "app/core/startup_params.h"
#include "app/core/startup_serial_tasks.h"
#include "app/start/startup_screen_handler.h"
#include "platform/core/journal.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/store/folders.h"
#include "routing/web/web_view_controller.h"
#include "tests/support/context_view_test.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/window/status_bar.h"
#include "toolkit/window/window.h"

namespace {

constexpr auto advertPath = "/images/banner/375x667/en/deals.jpg";
constexpr auto advertLink = "http://www.shop.example/help/index.html";

class Splash : public ContextViewTest {
protected:
    void SetUp() override {
        ContextViewTest::SetUp();
        showHome();
    }

    void showHome() {
        const auto home = make<ViewController>();
        // The home screen must be in a window before ctx() is given that window and the handler is
        // made for it.
        stack = app.show(make<NavigationController>(home));
        ctx()->rootWindow = stack->view()->window();
        handler = make<StartupScreenHandler>(home);
    }

    void newRun(const QString& language = {}) {
        // The handler belongs to the old run, so it is let go before the context restarts.
        handler = nullptr;
        restart(language);
        showHome();
    }

    // An advert valid for the whole test day and shown every time; changes replace single fields
    // of it.
    Json homeData(const Json& changes = Json::dict()) {
        Json advert{{"image_url", shop.address("images", advertPath)},
                    {"start_time", "2017-03-15 00:00:00"},
                    {"end_time", "2017-03-15 23:59:59"},
                    {"to", "every"},
                    {"link", advertLink}};
        advert.merge(changes);
        return {{"fullscreenAd", advert}};
    }

    void receive(const Json& data) {
        handler->checkIsFullScreenAD(data);
        app.settle();
    }

    static QString advertFile() { return Folders::documents() + "/adverts/deals.jpg"; }
    static qsizetype pushPrompts() { return Journal::calls("application").count("registerForPush"); }

    bool chainGoesOn() {
        // The task may run after this function has returned, if an advert releases the chain
        // later, and perhaps on another thread. Hence a shared, atomic flag instead of a local
        // one.
        const auto hasRun = std::make_shared<std::atomic<bool>>(false);
        StartupSerialTasks::instance()->addStartupTask("next", [hasRun] { *hasRun = true; });
        app.settle();
        return *hasRun;
    }

    Weak<NavigationController> stack;
    Ref<StartupScreenHandler> handler;
};

TEST_F(Splash, FadesAndThenAsksForPushesOnce) {
    EXPECT_FALSE(handler->drawAppFakeScreen({}));
    handler->removeSplashScreen();
    // A second removal must not lead to a second prompt. The prompt comes between 1.4 and 1.6
    // seconds, when the splash has already gone.
    handler->removeSplashScreen();
    clock.advance(1.4);
    EXPECT_FALSE(app.find("Splash"));
    EXPECT_EQ(pushPrompts(), 0);
    clock.advance(0.2);
    EXPECT_EQ(pushPrompts(), 1);
}

TEST_F(Splash, ALaunchByLinkOrPushIsNotInterruptedByTheQuestion) {
    // Set before the splash is drawn and removed. The splash still goes, but even after 5 seconds
    // there is no question about pushes.
    ctx()->startupParams->isHasStartupDeepLink = true;
    handler->drawAppFakeScreen({});
    handler->removeSplashScreen();
    clock.advance(5);
    EXPECT_FALSE(app.find("Splash"));
    EXPECT_EQ(pushPrompts(), 0);
}

TEST_F(Splash, EveryDeviceHasAPictureOfItsOwnSize) {
    const struct {
        QSizeF size;
        bool isPad = false;
        double scale = 2;
    } devices[] = {{{320, 480}},        {{320, 568}},        {{375, 667}},           {{414, 736}},
                   {{768, 1024}, true}, {{1024, 768}, true}, {{768, 1024}, true, 1}, {{1024, 768}, true, 1}};
    // Size, kind and scale are set between closing and starting the app, so that the new run finds
    // the device as described. Rows that give no scale use 2, and those without isPad are phones.
    for (const auto& [size, isPad, scale] : devices) {
        handler = nullptr;
        closeApp();
        Device& device = Device::current();
        device.portraitSize = size;
        device.kind = isPad ? Device::Kind::Pad : Device::Kind::Phone;
        device.scale = scale;
        start();
        showHome();
        handler->drawAppFakeScreen({});
        const auto splash = app.find<ImageView>("Splash");
        EXPECT_EQ(splash->size(), size);
        // The picture itself must have the size of the screen. The view's size alone would also
        // fit a picture that was stretched.
        EXPECT_EQ(splash->drawnImage().size(), size);
        app.keepPicture(QString("splash-%1x%2").arg(size.width()).arg(size.height()));
    }
}

TEST_F(Splash, AnAdvertIsDueOnlyInItsTimeAndByItsRule) {
    const struct {
        Json changes;
        bool isDue;
    } cases[] = {
        {{{"start_time", "2017-03-15 12:00:00"}, {"end_time", "2017-03-15 12:00:00"}}, true},
        {{{"start_time", "2017-03-15 12:00:01"}}, false},
        {{{"end_time", "2017-03-15 11:59:59"}}, false},
        {{{"start_time", "soon"}}, true},
        {{{"end_time", "never"}}, false},
        {{{"image_url", " "}}, false},
        {{{"to", "once-spring"}}, true},
        {{{"to", "once-spring"}}, false},
    };
    for (const auto& [changes, isDue] : cases)
        EXPECT_EQ(!StartupScreenHandler::getValidFullScreenADImage(homeData(changes)).isEmpty(), isDue)
            << changes.serialize().toStdString();
}

TEST_F(Splash, AStoredAdvertTakesOverCountsDownAndHoldsBackWhatFollows) {
    // Nothing is stored yet, so the ordinary splash is drawn and the picture is fetched for the
    // next run.
    EXPECT_FALSE(handler->drawAppFakeScreen(homeData()));
    receive(homeData());
    newRun();

    EXPECT_TRUE(handler->drawAppFakeScreen(homeData()));
    receive(homeData());
    // The second run shows the stored file, so the only request is still that of the first.
    EXPECT_EQ(shop.requests(advertPath).count(), 1);
    clock.advance(1.05);
    // The count reads 5 after 1.05 seconds and has run out at 5.95, where the button says just
    // "Skip". The advert is gone by 6.65, and only then are pushes asked for.
    EXPECT_TRUE(app.sees("Skip (5)"));
    EXPECT_FALSE(app.find("Splash"));
    EXPECT_TRUE(StatusBar::isHidden());
    app.keepPicture("advert");
    clock.advance(4.9);
    EXPECT_TRUE(app.sees("Skip"));
    EXPECT_FALSE(chainGoesOn());

    clock.advance(0.7);
    EXPECT_FALSE(app.find("Advert"));
    EXPECT_FALSE(StatusBar::isHidden());
    EXPECT_EQ(pushPrompts(), 1);
    EXPECT_FALSE(app.top<WebViewController>());
}

TEST_F(Splash, SkipOnlyEndsTheAdvertAndATapOpensItsPage) {
    const struct {
        QString target, link;
        bool isOpened;
    } cases[] = {{"SkipAdvert", advertLink, false}, {"Advert", "", false}, {"Advert", advertLink, true}};
    for (const auto& [target, link, isOpened] : cases) {
        // Removing the stored file makes every case begin with a fresh download.
        QFile::remove(advertFile());
        receive(homeData({{"link", link}}));
        clock.advance(2);
        app.tap(target);
        clock.advance(0.75);
        EXPECT_FALSE(app.find("Advert"));
        const auto page = app.top<WebViewController>();
        EXPECT_EQ(bool(page), isOpened);
        // The address is compared only if a page was opened; otherwise link is compared with
        // itself.
        EXPECT_EQ(page ? page->url() : link, link);
    }
}

TEST_F(Splash, AnAdvertThatIsOnItsWayIsNotFetchedAndShownTwice) {
    // Not settled on purpose, so the second call comes while the first download is still running.
    // After 8 seconds a second showing would still be on screen.
    handler->checkIsFullScreenAD(homeData());
    receive(homeData());
    clock.advance(1);
    EXPECT_TRUE(app.find("Advert"));
    clock.advance(7);
    EXPECT_FALSE(app.find("Advert"));
    EXPECT_EQ(shop.requests(advertPath).count(), 1);
}

TEST_F(Splash, AnAdvertThatWouldCoverAnotherScreenWaitsForTheNextRun) {
    const Json data = homeData({{"to", "everyday"}});
    shop.hold(advertPath);
    receive(data);
    // Another screen covers home before the picture arrives. The advert must then stay away, but
    // the startup chain may not wait for it.
    stack->push(make<ViewController>(), false);
    shop.release(advertPath);
    app.settle();
    clock.advance(1);
    EXPECT_FALSE(app.find("Advert"));
    EXPECT_TRUE(chainGoesOn());
    receive(data);

    // The picture was stored without being shown, so its rule for the day was unspent: the next
    // run shows it, and the one after that does not.
    for (const bool isShown : {true, false}) {
        newRun();
        EXPECT_EQ(handler->drawAppFakeScreen(data), isShown);
    }
}

TEST_F(Splash, OnlyAnAdvertThatIsShownSpendsItsRule) {
    for (const char* rule : {"everyday", "once-spring"}) {
        SCOPED_TRACE(rule);
        const Json data = homeData({{"to", rule}});
        // The file left by the previous rule would otherwise be drawn at once and no download
        // would be tried.
        QFile::remove(advertFile());
        // The failed download comes first. That the second run still shows the advert proves that
        // the failure did not use up the rule.
        for (const bool fails : {true, false}) {
            fails ? shop.drop(advertPath) : shop.recover();
            newRun();
            EXPECT_FALSE(handler->drawAppFakeScreen(data));
            receive(data);
            clock.advance(1);
            EXPECT_EQ(bool(app.find("Advert")), !fails);
        }
        newRun();
        EXPECT_FALSE(handler->drawAppFakeScreen(data));
    }
}

TEST_F(Splash, AFailedOrUnreadableDownloadLeavesNothingAndStallsNothing) {
    for (const DemoReply& reply : {DemoReply::notFound(), DemoReply::text("no picture")}) {
        shop.replyWith(advertPath, reply);
        receive(homeData());
        EXPECT_FALSE(app.find("Advert"));
        EXPECT_FALSE(QFile::exists(advertFile()));
        EXPECT_TRUE(chainGoesOn());
    }
    // One request for each reply: a failure is not tried again by itself, nor does it keep the
    // next home data from asking.
    EXPECT_EQ(shop.requests(advertPath).count(), 2);
}

TEST_F(Splash, TheAddressOfAnAdvertCannotReachTheAppsDocuments) {
    const QString database = Folders::documents() + "/base.sqlite";
    const QStringList documents = QDir(Folders::documents()).entryList(QDir::Files);
    // Without this file the comparison below would prove nothing.
    ASSERT_TRUE(QFile::exists(database));
    shop.replyText("/ads/*", "no picture");
    // The name of the stored file comes from the address. These end in the database's own name, in
    // an escaped slash before it, in the parent folder and in no name at all. After each the list
    // of files in the documents folder must be the same as before.
    for (const char* path : {"/ads/base.sqlite", "/ads/..%2Fbase.sqlite", "/ads/..", "/ads/"}) {
        const Json data = homeData({{"image_url", shop.address("images", path)}});
        EXPECT_FALSE(handler->drawAppFakeScreen(data));
        receive(data);
        EXPECT_EQ(QDir(Folders::documents()).entryList(QDir::Files), documents) << path;
    }
}

}  // namespace
