/*
 * Works the settings page and its language and currency pickers by taps, against a shop whose
 * replies the tests hold back, refuse or replace. The usual path is to wait for the home screen,
 * choose through the page, and then compare the top screen, the value the handler reports and the
 * announcements gathered in one list. To act before the shop answers, a test must hold the reply
 * before the choice and release it after the act.
 */
#include <QFile>

#include "account/service/contact_us_view_controller.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/cookie_utils.h"
#include "app/store/cache_handler.h"
#include "platform/core/notifications.h"
#include "platform/store/folders.h"
#include "platform/store/keychain.h"
#include "platform/store/memory_cache.h"
#include "platform/store/user_defaults.h"
#include "platform/store/whole_file.h"
#include "tests/support/app_test.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/window/window.h"
#include "user/currency/currency_handler.h"
#include "user/currency/currency_view_controller.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"
#include "user/language/language_select_view_controller.h"
#include "user/setting_view_controller.h"

namespace {

constexpr auto setLanguage = "/index.php?com=ajax&t=setLanguage";
constexpr auto setCurrency = "/index.php?com=ajax&t=setCurrency";
constexpr auto currencyList = "/index.php?com=setting&t=getCurrencyList";

class SettingsScreens : public AppTest {
protected:
    void SetUp() override {
        app.start();
        waitForHome();
    }

    void restart(const Json& userDefaults = {}) {
        app.restart({.userDefaults = userDefaults});
        waitForHome();
    }

    // Observing begins after the two seconds, so announcements made while the app starts stay out
    // of the list that the tests compare exactly.
    void waitForHome() {
        clock.advance(2);
        for (const char* name : {Notify::languageChange.name, Notify::reloadIndex.name, Notify::currencyChange.name})
            Notifications::observe(name, [this, name] { news << name; });
    }

    // Takes the name as the list shows it, but looks up the other labels at the moment of each
    // tap. A second choice therefore still works after the first has changed the language.
    void chooseLanguage(const QString& name) {
        app.open<SettingViewController>();
        app.tap(KQLanguage::get("LABEL.ACCOUNT.LANGUAGE"));
        app.tap(name);
        app.tap(KQLanguage::get("YES"));
        app.waitForScreens();
    }

    void chooseCurrency(const QString& code) {
        app.open<SettingViewController>();
        app.tap(KQLanguage::get("LABEL.ACCOUNT.CURRENCY"));
        app.tap("Currency" + code);
        app.waitForScreens();
    }

    bool isMarked(const QString& code) { return app.find("Currency" + code)->background() == QColor("#eeeeee"); }
    static IContext& ctx() { return *IContext::getCtx(); }

    QStringList news;
};

// Both kinds of change empty the memory cache and the day store, but the client token goes with a
// currency change and stays through a language change. The first pass announces languageChange and
// reloadIndex, the second one more reloadIndex.
TEST_F(SettingsScreens, AChangeDropsWhatWasKeptIsAnnouncedAndOutlivesTheRun) {
    const Weak<ViewController> drawer = ctx().rootWindow->root();
    for (const bool isLanguage : {true, false}) {
        MemoryCache::shared().set("reply", 1);
        ctx().cacheHandler->dayStore.set("reply", 1);
        ctx().user->brainTreeClientToken = "token";
        isLanguage ? chooseLanguage("Deutsch") : chooseCurrency("GBP");
        EXPECT_FALSE(MemoryCache::shared().has("reply") || ctx().cacheHandler->dayStore.has("reply"));
        EXPECT_EQ(ctx().user->brainTreeClientToken.isEmpty(), !isLanguage);
    }
    EXPECT_EQ(news, QStringList({Notify::languageChange.name, Notify::reloadIndex.name, Notify::reloadIndex.name}));
    EXPECT_TRUE(drawer.ref() == ctx().rootWindow->root());
    EXPECT_EQ(shop.requests(setLanguage).last().param("toLan"), "de-DE");

    // No defaults are passed in, so the German title and the pound must come from what the two
    // choices stored.
    restart();
    app.open<SettingViewController>();
    EXPECT_TRUE(app.sees("Einstellungen"));
    EXPECT_TRUE(app.sees("GBP £"));
}

// The refusal is set up first but matters for the second attempt alone, as No sends no request.
// The question after it shows that the picker still takes taps.
TEST_F(SettingsScreens, ALanguageThatIsDeclinedOrRefusedChangesNothing) {
    shop.reply(setLanguage, refusal("Not today"));
    app.open<LanguageSelectViewController>();
    app.tap("Deutsch");
    EXPECT_TRUE(app.sees("Change the language to Deutsch?"));
    app.tap("No");
    EXPECT_EQ(shop.requests(setLanguage).count(), 0);

    app.tap("Italiano");
    app.tap("Yes");
    EXPECT_TRUE(app.sees("Not today"));
    EXPECT_EQ(LanguageHandler::languageKey(), "en-GB");
    EXPECT_EQ(news, QStringList());
    app.tap("Español");
    EXPECT_TRUE(app.sees("Yes"));
}

// The held reply gives time to leave the picker, so the change has to be completed without it. The
// settings page must go too, because its labels were made in the old language.
TEST_F(SettingsScreens, TheLanguageChangesAlsoWhenThePickerWasLeftMeanwhile) {
    shop.hold(setLanguage);
    chooseLanguage("Français");
    EXPECT_TRUE(app.sees("Réglage de la langue ..."));
    app.swipeBack();
    EXPECT_TRUE(app.top<SettingViewController>());
    shop.release(setLanguage);
    app.waitForScreens();
    EXPECT_EQ(LanguageHandler::languageKey(), "fr-FR");
    EXPECT_FALSE(app.top<SettingViewController>()) << "a page in the former language";
}

// Arabic runs from right to left, so the reply turns the layout around under a sheet opened in the
// meantime. The sheet must stay open and still close by a tap beside it.
TEST_F(SettingsScreens, ASheetStaysInFrontWhenTheWritingDirectionChanges) {
    shop.hold(setLanguage);
    chooseLanguage("العربية");
    const auto sheet = make<FormSheet>(make<ViewController>(), QSizeF(200, 200));
    sheet->setClosesOnBackgroundTap(true);
    sheet->open(false);
    shop.release(setLanguage);
    clock.advance(3);
    EXPECT_TRUE(sheet->isOpen());
    app.tapAt({10, 300});
    EXPECT_FALSE(sheet->isOpen());
}

TEST_F(SettingsScreens, ARefusedCurrencyLosesItsMarkAgain) {
    shop.reply(setCurrency, refusal("Not today"));
    chooseCurrency("EUR");
    EXPECT_TRUE(app.sees("Not today"));
    EXPECT_TRUE(isMarked("USD"));
    EXPECT_FALSE(isMarked("EUR"));
    EXPECT_EQ(CurrencyHandler::usingCurrencyName(), "USD");
    EXPECT_EQ(news, QStringList());
}

// With no text entered, a choice ends on the home screen. With text in the contact form, the
// choice still takes effect, as GBP on the page shows, but the user returns to the settings page
// above the form.
TEST_F(SettingsScreens, AnotherCurrencyOrLanguageLeadsHomeOnlyWhereNothingIsHalfWritten) {
    chooseLanguage("Deutsch");
    EXPECT_EQ(app.top()->className(), "HomeViewController");
    chooseCurrency("EUR");
    EXPECT_EQ(app.top()->className(), "HomeViewController");
    app.open<ContactUsViewController>();
    app.type("ContactMessage", "Hello");
    chooseCurrency("GBP");
    EXPECT_TRUE(app.top<SettingViewController>());
    EXPECT_TRUE(app.seesPart("GBP"));
    chooseLanguage("العربية");
    EXPECT_TRUE(app.top<SettingViewController>());
    EXPECT_FALSE(app.find("Alert"));
}

// A late yes is applied and announced, although it leads to no other screen. A late refusal leaves
// EUR in use and shows no message.
TEST_F(SettingsScreens, AfterThePickerWasLeftOnlyAYesToTheCurrencyIsHeardOf) {
    const auto leaveBeforeTheAnswer = [this](const QString& code) {
        shop.hold(setCurrency);
        chooseCurrency(code);
        app.swipeBack();
        shop.release(setCurrency);
        app.waitForScreens();
        EXPECT_TRUE(app.top<SettingViewController>());
    };
    leaveBeforeTheAnswer("EUR");
    EXPECT_EQ(CurrencyHandler::usingCurrencyName(), "EUR");
    EXPECT_EQ(news, QStringList{Notify::reloadIndex.name});

    shop.reply(setCurrency, refusal("Not today"));
    leaveBeforeTheAnswer("GBP");
    EXPECT_EQ(CurrencyHandler::usingCurrencyName(), "EUR");
    EXPECT_FALSE(app.sees("Not today"));
}

TEST_F(SettingsScreens, OfTwoCurrenciesTheLaterChoiceHoldsWhicheverIsAnsweredFirst) {
    // The added parameter narrows the hold to EUR. The path alone would hold GBP as well, and the
    // yes to EUR could not arrive after the one to GBP.
    const QString slow = QString(setCurrency) + "&toCurrency=EUR";
    shop.hold(slow);
    chooseCurrency("EUR");
    app.swipeBack();
    chooseCurrency("GBP");
    shop.release(slow);
    app.settle();
    EXPECT_EQ(CurrencyHandler::usingCurrencyName(), "GBP");
}

// An empty array is well-formed JSON but does not say that the shop agreed. The two requests
// counted below show that the taps did reach the shop.
TEST_F(SettingsScreens, ABareListIsNoYesToALanguageOrACurrency) {
    for (const char* path : {setLanguage, setCurrency}) shop.replyText(path, "[]");
    chooseLanguage("Français");
    clock.advance(4);
    chooseCurrency("EUR");
    EXPECT_EQ(shop.requests(setLanguage).count() + shop.requests(setCurrency).count(), 2);
    EXPECT_EQ(LanguageHandler::languageKey(), "en-GB");
    EXPECT_EQ(CurrencyHandler::usingCurrencyName(), "USD");
    EXPECT_EQ(news, QStringList());
}

// Opened for the cart, the picker returns to the screen below it instead of the home screen, and
// announces currencyChange after reloadIndex. The code to tap comes from the handler's own list,
// because the shop's list fails.
TEST_F(SettingsScreens, TheCartsPickerGoesBackOneScreenAlsoWithoutTheShopsList) {
    shop.fail(currencyList, 503);
    const auto opener = app.open<SettingViewController>();
    app.waitForScreens();
    ctx().rootNavController->push(CurrencyViewController::initWithShopcart(), false);
    const QString last = CurrencyHandler::allCurrencys().last().name;
    shop.reply(setCurrency, success());
    app.tap("Currency" + last);
    app.waitForScreens();
    EXPECT_EQ(shop.requests(setCurrency).last().param("toCurrency"), last);
    EXPECT_TRUE(app.top() == opener);
    EXPECT_EQ(news, QStringList({Notify::reloadIndex.name, Notify::currencyChange.name}));
}

TEST_F(SettingsScreens, TheCachesAreClearedOnlyAfterConfirming) {
    CacheHandler& caches = *ctx().cacheHandler;
    const QString film = Folders::caches() + "/film";
    // 9 << 20 is 9,437,184 bytes, or 9 MiB, enough for the row to give the size in M.
    WholeFile::write(film, QByteArray(9 << 20, 'x'));
    DiskCache().set("reply", 1);
    caches.dayStore.set("reply", 1);
    // Left out of the five checks below, because this store has to survive the clearing.
    caches.fileStore.set("lasting", 1);
    caches.mainDBQueue.run([](Sql& sql) { sql.exec("insert into cateranks (cateId) values (7)"); });
    CookieUtils::setCookie(ctx().envs->hostServer, "default_ship_country", "81");
    const auto kept = [&] {
        bool hasRanks = false;
        caches.mainDBQueue.run([&](Sql& sql) { hasRanks = sql.rows("select * from cateranks").count() > 0; });
        return QList<bool>{QFile::exists(film), DiskCache().has("reply"), caches.dayStore.has("reply"), hasRanks,
                           CookieUtils::getCookies().has("default_ship_country")};
    };

    app.open<SettingViewController>();
    app.tap("ClearCache");
    app.tap("Cancel");
    EXPECT_EQ(kept(), QList<bool>(5, true));
    EXPECT_TRUE(app.find<Label>("ClearCache")->text().endsWith(" M"));

    app.tap("ClearCache");
    app.tap("OK");
    EXPECT_TRUE(app.sees("Cache cleared"));
    EXPECT_EQ(kept(), QList<bool>(5, false));
    EXPECT_TRUE(caches.fileStore.has("lasting"));
    EXPECT_TRUE(app.find<Label>("ClearCache")->text().endsWith(" 0 b"));
}

// The limit lies between the two scores: 50 does not bring the row, 51 does. Each is stored before
// a restart, so that the new run finds it.
TEST_F(SettingsScreens, OnlyValuedCustomersAreOfferedTheRating) {
    Keychain::set("KelbrinCom", "userValues", "50");
    restart();
    app.open<SettingViewController>();
    EXPECT_FALSE(app.sees("Rate the app"));
    Keychain::set("KelbrinCom", "userValues", "51");
    // After a logout nothing else reads the score.
    restart({{"notAutoLogin", "1"}});
    app.open<SettingViewController>();
    app.tap("Rate the app");
    EXPECT_EQ(kits.asked("rating.promptNow").size(), 1);
}

// The connection for the update check is dropped. That the next tap still opens a screen shows
// that the page is no longer locked.
TEST_F(SettingsScreens, AFailedUpdateCheckUnlocksThePageAndNotificationsNeedALogin) {
    shop.drop("/lookup");
    app.open<SettingViewController>();
    app.tap("Check for updates");
    EXPECT_EQ(shop.requests("/lookup").count(), 1);
    app.tap("Notifications");
    app.waitForScreens();
    EXPECT_EQ(app.top()->className(), "LoginViewController");
}

// Tests the view itself, then its subviews, and stops at the first hit. A view that is no label
// gives a null reference, but its children are still searched.
bool hasCutOffText(const Ref<View>& view) {
    const auto label = view.as<Label>();
    return (label && label->isCutOff()) || std::ranges::any_of(view->subviews(), hasCutOffText);
}

TEST_F(SettingsScreens, EveryLanguageFitsAndArabicIsMirrored) {
    // A score above 50 brings in the rating row, so its text is measured too.
    Keychain::set("KelbrinCom", "userValues", "51");
    for (const QString& language : LanguageHandler::getLanguageKeys()) {
        restart({{"userlanguage", language}});
        const auto look = [&](const Ref<ViewController>& screen) {
            app.waitForScreens();
            app.keepPicture(screen->className() + '-' + language);
            EXPECT_FALSE(hasCutOffText(screen->view())) << (screen->className() + language).toStdString();
        };
        look(app.open<SettingViewController>());
        look(app.open<CurrencyViewController>());
        look(app.open<LanguageSelectViewController>());
        // The comparison works both ways: in Arabic the view must start at x = 0, in the other
        // languages it must not.
        EXPECT_EQ(app.find("CurrentLanguage")->x() == 0, language == "ar-AR");
    }
}

}  // namespace
