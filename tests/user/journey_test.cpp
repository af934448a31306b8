// The whole app from its real start, through the screens that a customer uses.

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "demo/records/customers.h"
#include "platform/store/keychain.h"
#include "tests/support/app_test.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/screens/view_controller.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Not;

namespace {

// Texts to look for in one language, and the direction that decides on which side each drawer
// opens.
struct Wording {
    bool isRightToLeft;
    QString recommended, settings, category;
};

const Wording english{false, "Just for You", "Settings", "Electronics"};
const Wording arabic{true, "مختارات لك", "الإعدادات", "إلكترونيات"};

// Keeps texts with a symbol directly before a digit, such as €5.49 or US$5.99; a third currency
// would need its symbol added here.
QStringList pricesAmong(const QStringList& texts) {
    return texts.filter(QRegularExpression(R"((€|US\$)\d)"));
}

class RestoredCustomer : public AppTest {
protected:
    // The account has to be in the keychain before the app starts, because the start is what signs
    // the customer in from it.
    void SetUp() override {
        Keychain::set("KelbrinCom", "usermail", DemoCustomer::demoEmail);
        Keychain::set("KelbrinCom", "userpass", DemoCustomer::demoPassword);
        app.start({.userDefaults = {{"currency", "EUR"}}});
        rest();
    }

    // Until drawers have slid and toasts have gone.
    void rest() { clock.advance(4); }

    // Resting after each tap means that a later step never meets a drawer or toast still moving.
    void tap(const Target& what) {
        app.tap(what);
        rest();
    }

    // The label is looked up at the moment of the tap, so this works in whichever language is
    // current.
    void openSetting(const char* key) {
        tap("TopMenuBtn");
        tap("icn_setup");
        tap(KQLanguage::get(key));
    }

    void chooseCurrency(const QString& code) {
        openSetting("LABEL.ACCOUNT.CURRENCY");
        tap("Currency" + code);
    }

    void chooseLanguage(const QString& name) {
        openSetting("LABEL.ACCOUNT.LANGUAGE");
        tap(name);
        // The text of the confirm button is looked up after the language has been picked from the
        // list but before it is confirmed.
        tap(KQLanguage::get("YES"));
    }

    // By a tap on the strip of the home screen that a drawer leaves in sight.
    void closeDrawer(bool liesAtLeft) {
        // A drawer at the left leaves a strip at the right, so the tap goes 3 points inside the
        // opposite edge: in a width of 375, at x 372.
        const double width = IContext::getCtx()->rootViewController->view()->width();
        app.tapAt({liesAtLeft ? width - 3 : 3, 300});
        rest();
    }

    void scrollHomeTo(const QString& module) {
        const Ref<View> view = app.find(module);
        // A failed ASSERT leaves this helper but not the test, so the walk goes on without having
        // scrolled.
        ASSERT_TRUE(view) << qPrintable(module);
        // The y of a view is relative to its parent, so this is right for modules that lie
        // directly in the scroller.
        app.find<ScrollView>("MainCollectionView")->setContentOffset({0, view->y()});
        rest();
    }

    void expectPrices(const QString& place, const QString& symbol) {
        const QStringList prices = pricesAmong(app.texts());
        app.keepPicture(QString("journey-%1-%2").arg(round_).arg(place));
        // An empty list would pass the comparison below, so it is ruled out first. The comparison
        // then demands that each price carries the expected symbol.
        EXPECT_THAT(prices, Not(IsEmpty())) << qPrintable(place);
        EXPECT_EQ(prices.filter(symbol), prices) << qPrintable(place);
    }

    // Walks through the home screen, both drawers and a category, and answers the prices of that category.
    QStringList lookAround(const Wording& wording, const QString& symbol) {
        // The round numbers both the failure messages and the kept pictures, so the five walks do
        // not overwrite each other's files.
        SCOPED_TRACE(++round_);
        EXPECT_TRUE(app.top() == IContext::getCtx()->rootViewController);

        tap("TopMenuBtn");
        // The customer's name in the menu shows that the stored account was signed in.
        EXPECT_THAT(app.texts(), IsSupersetOf({QString("Mia"), wording.settings}));
        // The menu opens at the left in English and the wish list at the right; a right to left
        // language swaps them, hence the opposite arguments of the two calls.
        closeDrawer(!wording.isRightToLeft);

        tap("TopWishBtn");
        expectPrices("wishes", symbol);
        closeDrawer(wording.isRightToLeft);

        tap(wording.category);
        expectPrices("category", symbol);
        // Read before going back, while the category is still on screen.
        const QStringList categoryPrices = pricesAmong(app.texts());
        tap("TopBackBtn");

        scrollHomeTo("FlashdealStrip");
        expectPrices("deals", symbol);
        scrollHomeTo("RecommendHeader");
        EXPECT_TRUE(app.sees(wording.recommended));
        expectPrices("recommended", symbol);
        // Leaves the home screen at its modules again, so that the next walk starts from the same
        // place and finds the category.
        scrollHomeTo("HomeModules");
        return categoryPrices;
    }

private:
    int round_ = 0;
};

TEST_F(RestoredCustomer, ChangesCurrencyAndLanguageAndEveryPriceTextAndCategoryFollows) {
    const QStringList euros = lookAround(english, "€");
    chooseCurrency("USD");
    const QStringList dollars = lookAround(english, "US$");
    chooseLanguage("العربية");
    lookAround(arabic, "US$");
    chooseCurrency("EUR");
    lookAround(arabic, "€");
    chooseLanguage("English");
    // Back at the first combination, the category must show the very same prices, so no conversion
    // may build on an already converted amount.
    EXPECT_EQ(lookAround(english, "€"), euros);

    // Strips one character for the euro sign and three for US$, then compares at the rate 0.92:
    // US$10.00 would give €9.20. A cent of tolerance covers rounding.
    EXPECT_NEAR(euros.value(0).mid(1).toDouble(), dollars.value(0).mid(3).toDouble() * 0.92, 0.01);
    // Changing language or currency must keep the session, so the sign in at the start stays the
    // one login.
    EXPECT_EQ(shop.requests("login", "loginV2").count(), 1);
}

TEST_F(RestoredCustomer, AVisitAFailedRequestAndAPurchaseLeaveTheirRecordsWithoutASecret) {
    constexpr auto visits = "http://dc.statistics.example/";
    // Lets the visits of the start go out first, so that the count taken next separates them from
    // those the test causes.
    clock.advance(60);
    const qsizetype earlierVisits = shop.requests(visits).count();

    shop.fail("/index.php?com=setting&t=getCurrencyList", 503);
    openSetting("LABEL.ACCOUNT.CURRENCY");
    // The token is planted among the purchase data to see whether it turns up in a record.
    KQAnalytics::shopcartPurchase({{"unsigned_cart_amount_usd", 12}, {"token", "s3cret"}}, "paypal", "71");
    clock.advance(60);

    const auto beacons = shop.requests(visits).mid(earlierVisits);
    ASSERT_EQ(beacons.count(), 1);
    EXPECT_EQ(beacons.first().param("visit_page"), "SettingViewController");
    EXPECT_NE(beacons.first().param("customers_id"), "");
    ASSERT_EQ(shop.requests("/gelf").count(), 1);
    EXPECT_TRUE(shop.requests("/gelf").first().json()["api"].toText().contains("t=getCurrencyList"));
    EXPECT_EQ(kits.asked("objectStore.save").size(), 1);

    QStringList events;
    for (const Json& event : kits.asked("facebook.logEvent")) events << event["name"].toText();
    // Events from the start of the app come before the first Setting and are cut off.
    EXPECT_THAT(events.mid(events.indexOf("Setting")), ElementsAre("Setting", "Currency", "err503"));

    // Gathers what left the app as visits and error reports, and the calls recorded in the journal
    // with their arguments. The password, the login data as sent and the planted token must be in
    // none of it.
    QString told;
    for (const DemoRequest& report : shop.requests(visits) + shop.requests("/gelf")) told += report.body;
    for (const Journal::Entry& entry : Journal::entries()) told += entry.call + entry.arguments.serialize();
    const QString credentials = shop.requests("login", "loginV2").last().param("data");
    for (const QString& secret : {QString(DemoCustomer::demoPassword), credentials, QString("s3cret")})
        EXPECT_FALSE(told.contains(secret)) << qPrintable(secret);
}

}  // namespace
