/*
 * Checks what the app sets up at its start: debug switches, layout numbers, cookies, stored state,
 * the chains of start-up tasks, breadcrumbs and language texts. ContextCreation prepares the
 * device, the resources and the defaults first and then makes the context itself, because the
 * settings are read at that moment. Context and StartupTasks begin with a running context and
 * restart it where a later run matters. Texts needs no context.
 */
#include "tests/support/context_test.h"

#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/crash_handler.h"
#include "app/core/kq_language.h"
#include "app/core/push_config.h"
#include "app/core/startup_serial_tasks.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/net/cookies.h"
#include "platform/net/http.h"
#include "platform/net/local_proxy.h"
#include "platform/queues/main_queue.h"
#include "platform/store/resources.h"
#include "platform/store/user_defaults.h"
#include "routing/links/link.h"
#include "tests/support/test_kits.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/window/window.h"
#include "user/currency/currency_handler.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"

using testing::ElementsAre;

namespace {

class ContextCreation : public PlatformTest {
protected:
    ContextCreation() { LocalProxy::use(0); }
};

class Context : public ContextTest {
protected:
    DemoRequest ask(const QString& host) {
        // Sent at once, so the probe is already the shop's last request when it is looked up.
        Http::sendNow({.url = shop.address(host, "/probe")});
        return shop.requests("/probe").last();
    }
};

class StartupTasks : public ContextTest {
protected:
    // A task that notes its start and stays open until the test ends it.
    StartupSerialTasks::Body open(const QString& name) {
        return [this, name](const TaskSource& source) {
            EXPECT_FALSE(MainQueue::isCurrent());
            // The body runs off the main thread while the test reads begun and sources on it, so
            // both are written there. The block takes its variables by reference and has to be
            // done before the body returns.
            MainQueue::now([&] {
                begun.append(name);
                // Keeping this copy keeps the task open; a test can also drop it without calling
                // finish() or fail().
                sources[name] = source;
            });
        };
    }

    QStringList begun;
    std::map<QString, TaskSource> sources;
};

class Texts : public PlatformTest {
protected:
    static void ship(const QString& folder, const Json& texts) {
        Resources::replace(folder + ".lproj.json", texts.serialize());
    }
};

}  // namespace

TEST_F(ContextCreation, TheDebugSwitchesChooseLevelHostAndHttps) {
    // The config's switches need DEBUG_APP_LEVEL in the environment, but the level itself comes
    // from the config: 5 with an empty config gives 0. host_pre wins over host_beta. A stored
    // disableHttps goes before the config, so "0" keeps https on in the fourth row, and it works
    // without a debug run, as the last row shows.
    const struct {
        const char* environment;
        Json config;
        Json disableHttps;
        int level;
        const char* host;
        bool isHttpsOff;
    } cases[] = {
        {"", {{"debug_level", 3}, {"host_beta", "1"}, {"disable_https", "1"}}, {}, 0, "api", false},
        {"5", Json::dict(), {}, 0, "api", false},
        {"1", {{"debug_level", "11"}, {"host_beta", "1"}, {"disable_https", "1"}}, {}, 11, "beta-api", true},
        {"1", {{"host_beta", "1"}, {"host_pre", "1"}, {"disable_https", "1"}}, "0", 0, "pre-api", false},
        {"", Json::dict(), "1", 0, "api", true},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.config.serialize().toStdString());
        // An existing context would keep its old settings, so it has to be gone before the next
        // one is made.
        closeApp();
        ASSERT_EQ(IContext::getCtx(), nullptr);
        Device::current().environment["DEBUG_APP_LEVEL"] = each.environment;
        Resources::replace("debug-config.json", each.config.serialize());
        UserDefaults::set("disableHttps", each.disableHttps);

        const IContext* ctx = IContext::sharedInstance();
        EXPECT_EQ(ctx->ENVS_DEBUG_APP_LEVEL, each.level);
        EXPECT_EQ(ctx->envs->hostServer.get(), QString("http://%1.shop.example").arg(each.host));
        EXPECT_EQ(ctx->ENVS_DISABLE_ALL_HTTPS, each.isHttpsOff);
        // Cookies travel to a plain http address just when https is switched off.
        EXPECT_EQ(Cookies::travelTo(QUrl("http://img.shop.example/")), each.isHttpsOff);
    }
    EXPECT_EQ(AppEnvs::hostServerFor(2), AppEnvs::hostServerFor(1));
}

TEST_F(ContextCreation, TheModelsSeeTheSwitchesWhileTheyAreMade) {
    Device::current().environment["DEBUG_APP_LEVEL"] = "1";
    Device::current().arguments = {"app", "AUTO_UI_TEST"};
    Resources::replace("debug-config.json", R"({"debug_level": 1, "device_id": "MOCK"})");
    // The user already has the mocked id, so the config was read before the models were made.
    EXPECT_EQ(IContext::sharedInstance()->user->deviceId, "MOCK");
    EXPECT_THAT(TestKits::asked("rating.configure"), testing::IsEmpty());

    closeApp();
    IContext::sharedInstance();
    EXPECT_EQ(TestKits::asked("rating.configure").size(), 1);
}

TEST_F(ContextCreation, TheLayoutNumbersFollowTheScreen) {
    // Columns, card, row, row button, drawer, then whether it is of the middle and of the large class.
    const struct {
        QSizeF screen;
        Device::Kind kind;
        // The two class flags are held as 0 and 1 among the numbers. As an example of the widths,
        // two cards of 199 leave 16 of a 414 wide screen.
        QList<int> numbers;
    } cases[] = {
        {{320, 568}, Device::Kind::Phone, {2, 152, 100, 30, 260, false, false}},
        {{375, 667}, Device::Kind::Phone, {2, 180, 120, 40, 260, true, false}},
        {{400, 700}, Device::Kind::Unknown, {2, 192, 120, 40, 260, false, false}},
        {{414, 736}, Device::Kind::Phone, {2, 199, 120, 40, 260, false, true}},
        {{768, 1024}, Device::Kind::Pad, {3, 242, 120, 40, 320, false, true}},
    };
    for (const auto& each : cases) {
        closeApp();
        Device::current().portraitSize = each.screen;
        Device::current().kind = each.kind;
        const AppEnvs& envs = *IContext::sharedInstance()->envs;
        EXPECT_EQ(QList<int>({envs.cardColumnCount, envs.prodCardWidth, envs.prodRowWidth, envs.cardRowBtnWidth,
                              envs.rightWishWidth, envs.isIPhone6, envs.isIPhone6Plus}),
                  each.numbers);
    }

    // The pad of the last case is still the current context. Turned, it is 1024 wide, the height
    // is 64 less than 768, and three cards of 328 leave 40.
    AppEnvs& pad = *IContext::getCtx()->envs;
    pad.updateCardColumn4Landscape();
    EXPECT_EQ(QList({pad.screenWidth, pad.screenHeightNoNavBar, pad.prodCardWidth}), QList({1024, 704, 328}));
}

TEST_F(ContextCreation, AVersionCountsWithoutItsDots) {
    // The digits are joined, so 5.6.2 gives 562, and an empty version gives 0.
    for (const auto& [version, number] : {std::pair{"5.6.2", 562}, {"5.10", 510}, {"", 0}}) {
        closeApp();
        Device::current().appVersion = version;
        EXPECT_EQ(IContext::sharedInstance()->envs->appVersionInt, number);
    }
}

TEST_F(Context, RequestsCarryTheAppsCookiesWithTheLanguageOfTheMoment) {
    restart("de-DE");
    const DemoRequest toApi = ask("api");
    EXPECT_EQ(toApi.cookie("_kqLang"), "de-DE");
    EXPECT_EQ(toApi.cookie("currency"), "USD");

    const DemoRequest toWeb = ask("web");
    EXPECT_EQ(toWeb.cookie("_kqLang"), "");
    EXPECT_EQ(toWeb.cookie("kq_api"), "4");
    EXPECT_EQ(toWeb.cookie("device_number"), ctx()->user->deviceId);

    // No restart comes between these changes and the next request, so cookies fixed at the start
    // would fail here.
    LanguageHandler::setLanguageKey("ar-AR");
    CurrencyHandler::setCurrentCurrency("EUR");
    EXPECT_EQ(ask("api").cookie("_kqLang"), "ar-AR");
    EXPECT_EQ(ask("api").cookie("currency"), "EUR");
}

TEST_F(Context, ALaterRunFindsWhatTheFirstOneStored) {
    EXPECT_TRUE(ctx()->state->isFirstUseApp);
    ctx()->state->setMiddleEastKeys(Json::list({"AE", "SA"}));
    UserDefaults::set("isNoWishAlert", "1");
    // This stored style isn't taken over: the next run has 1.
    UserDefaults::set("prodListStyle2", "7");

    restart();
    EXPECT_FALSE(ctx()->state->isFirstUseApp);
    EXPECT_TRUE(ctx()->pushConfig->isNoWishAlert);
    EXPECT_FALSE(ctx()->pushConfig->isNoCartAlert);
    EXPECT_EQ(ctx()->envs->prodListStyle, 1);
    // An empty list is ignored and the stored keys stay.
    ctx()->state->setMiddleEastKeys(Json::list());
    EXPECT_EQ(ctx()->state->middleEastKeys(), Json::list({"AE", "SA"}));
}

TEST_F(Context, OnlyADescriptionModeOfAFormerVersionIsReset) {
    // KelbrinApp500 serves as a mark that a run leaves behind. In the second round it is removed,
    // so the stored 3 is reset to 1, in the defaults as well; that restart sets the mark again,
    // and the third round keeps its 3.
    for (const int expected : {3, 1, 3}) {
        UserDefaults::set("detailPageDescOpenMode", "3");
        if (expected == 1) UserDefaults::remove("KelbrinApp500");
        restart();
        EXPECT_EQ(ctx()->state->detailPageDescOpenMode, expected);
        EXPECT_EQ(UserDefaults::get("detailPageDescOpenMode").toInt(), expected);
    }
}

TEST_F(Context, TheScreenInFrontIsNotThatOfAPanelWindow) {
    EXPECT_FALSE(ctx()->state->getCurrentVC());
    const auto screen = make<ViewController>();
    const auto window = make<Window>();
    window->setRoot(screen);
    window->makeKeyAndVisible();
    const auto panel = make<Window>();
    panel->setLevel(10);
    panel->setRoot(make<ViewController>());
    // The panel becomes key last, yet the screen of the window below it is the one expected.
    panel->makeKeyAndVisible();
    EXPECT_TRUE(ctx()->state->getCurrentVC() == screen);
}

TEST_F(Context, AScreenStillFindsItWhileTheAppCloses) {
    struct Screen : ViewController {
        explicit Screen(bool& found) : found(found) {}
        ~Screen() override { found = IContext::getCtx() != nullptr; }
        bool& found;
    };
    bool found = false;
    ctx()->rootViewController = make<Screen>(found);
    // Destroys the screen while found is still alive, since the screen's destructor writes to it.
    closeApp();
    EXPECT_TRUE(found);
}

TEST_F(Context, OnlyFormattedBreadcrumbsOfADebugRunReachTheConsole) {
    // Drops what the start logged. Below, logFormat() leaves a breadcrumb at level 0 too and
    // reaches the console at level 1, while log() leaves just the breadcrumb. An empty format
    // leaves neither, and a %@ inside an argument isn't formatted again.
    Journal::clear();
    CrashHandler::logFormat("quiet %i", 1);
    ctx()->ENVS_DEBUG_APP_LEVEL = 1;
    CrashHandler::logFormat("");
    CrashHandler::logFormat("aloud %@", "100%@");
    CrashHandler::log("plain 5%d");
    EXPECT_THAT(breadcrumbs(), ElementsAre("quiet 1", "aloud 100%@", "plain 5%d"));
    EXPECT_THAT(Journal::calls("log"), ElementsAre("aloud 100%@"));
}

TEST_F(StartupTasks, EachWaitsForTheOneBeforeHoweverThatEnds) {
    // All four share one name and still run as separate tasks, in the order in which they were
    // added.
    for (const char* name : {"a", "b", "c", "d"}) StartupSerialTasks::instance()->addStartupTask("same", open(name));
    settle();
    EXPECT_THAT(begun, ElementsAre("a"));
    sources["a"].finish();
    settle();
    EXPECT_THAT(begun, ElementsAre("a", "b"));
    sources["b"].fail("no picture");
    settle();
    // Dropping the last copy of the source ends the task as well, so d can start.
    sources.erase("c");
    settle();
    EXPECT_THAT(begun, ElementsAre("a", "b", "c", "d"));
}

TEST_F(StartupTasks, StartedOnesWaitForTheHomeScreenButNotForTheOtherChain) {
    StartupSerialTasks* tasks = StartupSerialTasks::instance();
    // The advert is never ended, so its chain stays blocked for the whole test. Push can begin
    // nonetheless, since started tasks form a chain of their own.
    tasks->addStartupTask("advert", open("advert"));
    tasks->addStartedTaskDeepLink("kelbrin://cart");
    tasks->addStartedTask("push", open("push"));
    clock.advance(5);
    EXPECT_THAT(begun, ElementsAre("advert"));

    ctx()->state->setAppStarted();
    settle();
    sources["push"].finish();
    tasks->addStartedTask("later", open("later"));
    settle();
    EXPECT_THAT(begun, ElementsAre("advert", "push", "later"));
}

TEST_F(StartupTasks, AWaitingOneRunsNeitherAtTheEndNorInTheNextRun) {
    StartupSerialTasks::instance()->addStartedTask("push", open("push"));
    restart();
    ctx()->state->setAppStarted();
    settle();
    EXPECT_THAT(begun, testing::IsEmpty());
}

TEST_F(Texts, ALanguageKeyFindsItsShippedTable) {
    for (const auto& [key, folder] : {std::pair{"en-GB", "en"}, {"jp-JP", "ja"}, {"nl-NL", "nl-NL"}, {"tr", "tr-TR"}}) {
        KQLanguage::setLanguage(key);
        // A missing text comes back as folder and key, such as ja-NOWHERE, which shows the table
        // in use.
        EXPECT_EQ(KQLanguage::get("NOWHERE"), QString(folder) + "-NOWHERE");
    }
    EXPECT_EQ(KQLanguage::get("OK"), "Tamam");
}

TEST_F(Texts, TheDevicesLanguageCountsUntilOneIsSet) {
    Device::current().languages = {"de-AT", "en"};
    // The device's de-AT finds the table of de. getMLine() prefers the key with .MLINE and
    // otherwise takes the plain text.
    ship("de", {{"A", "eins"}, {"B", "zwei"}, {"B.MLINE", "zw\nei"}});
    EXPECT_EQ(KQLanguage::getQuestion("A"), "eins?");
    EXPECT_EQ(KQLanguage::getMLine("A"), "eins");
    EXPECT_EQ(KQLanguage::getMLine("B"), "zw\nei");
    EXPECT_EQ(KQLanguage::get("C", "other"), "other");

    KQLanguage::setLanguage("zh-CN");
    // Texts missing here give nothing, or the bare colon, and not the folder and key that get()
    // returns.
    EXPECT_EQ(KQLanguage::getMLine("B"), "");
    EXPECT_EQ(KQLanguage::getColon("A"), ":");
}
