/*
 * Opens the promotion lists in a running app and checks what they ask of the shop, what they show
 * and where their rows lead. Most tests put a reply in place with answer(), open a screen by link
 * or by name, move the clock and then look at the texts on screen or at the last request. Replies
 * have to be set before the screen loads, and a second answer() for the same path serves the next
 * load. Countdowns, menus, failures, kept data and changes of language or currency are covered on
 * the way.
 */
#include "analytics/recommend_tracker.h"
#include "app/core/notify.h"
#include "demo/records/coupons.h"
#include "platform/queues/clock.h"
#include "promotions/hot_coupons_view_controller.h"
#include "promotions/snap_up/rudiro_talk_view_controller.h"
#include "promotions/snap_up/rudiro_view_controller.h"
#include "search/search_handler.h"
#include "tests/promotions/promotions_test.h"
#include "tests/support/heard.h"
#include "toolkit/screens/screen_registry.h"
#include "user/currency/currency_change.h"
#include "user/language/language_change.h"
#include "user/user_keys.h"

namespace {

constexpr auto productPage = "ProdDetailNewViewController";

// The caller adds whatever sets its list apart, such as left_time or products_left, to the fields
// that the deals here have in common.
Json deal(const char* id, const char* name, const char* price, const Json& more) {
    return Json{{"products_id", id}, {"products_name", name}, {"format_final_price", price}, {"final_price", 5}}.merge(
        more);
}

class PromotionLists : public PromotionsTest {
protected:
    // The first wait lets the menu open, since its row cannot be tapped before; the second lets
    // the list load with the new choice.
    void choose(const QString& menu, const QString& row) {
        app.tap(menu);
        clock.advance(0.5);
        app.tap(row);
        clock.advance(1);
    }
    // Goes past the links, for screens that a test wants by their class name, and leaves the clock
    // to the caller.
    void open(const char* screen) {
        ctx().rootNavController->push(makeScreen(screen), false);
        app.settle();
    }
    // A missing list counts as having no rows. A PromotionList that is not a PagedRows makes the
    // cast throw std::bad_cast, which fails the test.
    bool hasRows() {
        const auto list = app.find("PromotionList");
        return list && !dynamic_cast<PagedRows&>(*list).rows()->isEmpty();
    }
};

TEST_F(PromotionLists, EachSaysThatItFailedAndThenLoadsAgain) {
    // Pairs each link with the name of the request behind it. The collection and fashion links
    // share one request.
    const struct {
        const char *route, *path;
    } lists[] = {{"deal", "flashDeals"},          {"preorder", "preorders"},    {"best", "bestsellers"},
                 {"trend-1729", "trends"},        {"banners", "promotionWall"}, {"hotcoupons", "hotCoupons"},
                 {"collection-31", "collection"}, {"fashion-35", "collection"}, {"rudiro", "snapUps"}};
    app.start();
    for (const auto& list : lists) {
        SCOPED_TRACE(list.route);
        shop.fail(Assumed::path(list.path), 503);
        follow(list.route);
        // The shop must answer again before Reload is tapped, or the second load would fail like
        // the first.
        shop.recover();
        app.tap("Reload");
        clock.advance(1);
        EXPECT_FALSE(app.sees("Reload"));
        EXPECT_TRUE(hasRows());
        goHome();
    }
    // A list that loads without rows is no failure, so it gets a message of its own.
    follow("collection-99");
    EXPECT_TRUE(app.sees("Nothing here yet"));
}

TEST_F(PromotionLists, SnapUpsDoNotBeginInTheFormerLanguage) {
    app.start();
    for (const bool isForeign : {false, true}) {
        if (isForeign) adoptLanguage("de-DE");
        follow("rudiro");
        // In the first pass the list loads and shows its English name. In the second the reply is
        // held back, so the screen has nothing but kept data to show, and the English name must
        // not be among it.
        EXPECT_EQ(bool(app.sees("Ionic Hair Dryer 1800 W")), !isForeign);
        goHome();
        shop.hold(Assumed::path("snapUps"));
    }
}

TEST_F(PromotionLists, FlashDealsBeginAsTheLinkSaysAndFollowTheirMenus) {
    const Json categories = Json::list({Json{{"categories_id", "7"}, {"categories_name", "Lamps"}},
                                        Json{{"categories_id", "8"}, {"categories_name", "Tents"}}});
    answer("flashDeals", success(Json::list({deal("1001", "Torch", "US$12.34", {{"products_left", 17}})}))
                             .set("categories", categories)
                             .set("left_time", 7290));
    app.start();
    follow("deal?cate_id=8&sort=5");
    clock.advance(1);
    EXPECT_EQ(lastAsked("flashDeals").param("cate_id"), "8");
    // The link and the request number the orders differently: sort=5 in the link is asked for as
    // 7.
    EXPECT_EQ(lastAsked("flashDeals").param("sort"), "7");
    // 7290 seconds are 2 hours, 1 minute and 30 seconds. The last digit is left open, so the check
    // holds while 29 to 20 seconds remain.
    EXPECT_TRUE(app.seesPart("02 : 01 : 2"));
    EXPECT_TRUE(app.sees("US$12.34"));

    // The menus carry the names of what the link chose, so they are found under Tents and
    // Discount.
    choose("Tents", "Lamps");
    choose("Discount", "Reviews");
    EXPECT_EQ(lastAsked("flashDeals").param("cate_id"), "7");
    EXPECT_EQ(lastAsked("flashDeals").param("sort"), "1");
    // The remaining stock must appear once, not twice, in the first style of the list.
    EXPECT_EQ(app.texts().count("17 pcs left"), 1);

    app.tap("DealListStyle");
    EXPECT_TRUE(app.find<PagedProducts>("PromotionList")->showsRows());
    EXPECT_TRUE(app.sees("17 pcs left"));
    app.tap("Torch");
    EXPECT_EQ(topName(), productPage);
}

TEST_F(PromotionLists, OnceTheFlashDealsHaveEndedTheNextTakeTheirPlace) {
    answer("flashDeals", success(Json::list({deal("1001", "Torch", "US$12.34", Json::dict())})).set("left_time", 5));
    app.start();
    open("FlashDealViewController");
    // The first deals are already on screen, so this reply can come into view only through another
    // load.
    answer("flashDeals", success(Json::list({deal("1002", "Coat", "US$31.20", Json::dict())})).set("left_time", 900));
    clock.advance(3);
    EXPECT_TRUE(app.sees("US$12.34"));
    // 3 seconds after opening, the 5 second deal still stands. After 8 it has run out, and the
    // list must have fetched the next one unasked.
    clock.advance(5);
    EXPECT_FALSE(app.sees("US$12.34"));
    EXPECT_TRUE(app.sees("US$31.20"));
}

TEST_F(PromotionLists, APreorderCountsOnWhenItsRowIsDrawnAgain) {
    const Json more{{"format_products_price", "US$45.60"}, {"preorder_num", 23}, {"left_time", 90090}};
    answer("preorders",
           success(Json::list({deal("1002", "Coat", "US$31.20", more)}))
               .set("categories", Json::list({Json{{"categories_id", "7"}, {"categories_name", "Coats"}}})));
    app.start();
    open("PreorderViewController");
    clock.advance(60);
    // Drawing the row again must not start its countdown afresh. 90090 seconds are 1 day, 1 hour,
    // 1 minute and 30 seconds, and after the minute that has passed the row has to show 29 seconds
    // and no minutes.
    app.find<PagedProducts>("PromotionList")->reload();
    for (const char* text : {"US$31.20", "US$45.60", "23 preorders", "01d:01h:00m:29s"}) EXPECT_TRUE(app.sees(text));

    choose("Categories", "Coats");
    EXPECT_EQ(lastAsked("preorders").param("cate_id"), "7");
    app.tap("Coat");
    EXPECT_EQ(topName(), productPage);
}

TEST_F(PromotionLists, APreorderThatEndedAgesAgoIsDrawnAgain) {
    // INT_MIN is the lowest int, so taking the elapsed seconds off it in that type would overflow.
    // The clock therefore moves on before the row is drawn again.
    answer("preorders", success(Json::list({deal("1002", "Coat", "US$31.20", {{"left_time", INT_MIN}})})));
    app.start();
    open("PreorderViewController");
    clock.advance(3);
    app.find<PagedProducts>("PromotionList")->reload();
    EXPECT_TRUE(app.sees("US$31.20"));
}

TEST_F(PromotionLists, BestSellersChangeTheirCategoryAndBackFirstClosesTheSelector) {
    app.start();
    follow("best-1729");
    app.tap("Category");
    clock.advance(2);
    // With the selector open, the back button closes the selector and leaves the screen where it
    // is.
    app.tap("TopBackBtn");
    clock.advance(2);
    EXPECT_EQ(topName(), "BestsellingViewController");
    EXPECT_FALSE(app.sees("Headphones"));

    choose("Category", "Headphones");
    clock.advance(2);
    EXPECT_EQ(lastAsked("bestsellers").param("cate_id"), "4011");
    // The choice has closed the selector, so the same button now leaves the screen.
    app.tap("TopBackBtn");
    EXPECT_EQ(topName(), "HomeViewController");
}

TEST_F(PromotionLists, TheWallHasBannersForTheVisitedCategoriesThatOpenTheirLinks) {
    app.start();
    // The visit has to be counted before the wall opens, because the wall's request names the
    // visited category.
    RecommendTracker::sharedInstance()->increaseCateRanksCountSync("1729", TrackView);
    follow("banners");
    clock.advance(1);
    EXPECT_EQ(lastAsked("promotionWall").param("cate_id"), "1729");
    app.tap("PromotionBanner");
    EXPECT_EQ(topName(), productPage);
}

TEST_F(PromotionLists, AHotCouponGoesToTheCartOrToWhoeverAskedForIt) {
    const auto coupon = [](int index) { return DemoCoupon::publicOnes()[index].record(); };
    // The second coupon counts as applied, so its row offers Remove where the other shows its
    // code.
    answer("hotCoupons", success(Json::list({coupon(1), coupon(2).set("is_applied", 1)})));
    app.start();
    const auto heard = make<Heard>(QStringList{Notify::couponSelected.name, Notify::couponUnselected.name});
    for (const char* target : {"BASKET7", "Remove"}) {
        follow("hotcoupons");
        clock.advance(1);
        app.tap(target);
        EXPECT_EQ(topName(), "HomeViewController");
        // The QString makes this a comparison of texts; two plain char pointers would be compared
        // by address.
        if (target == QString("BASKET7")) EXPECT_TRUE(app.sees("Copied BASKET7"));
    }

    QString picked;
    // In this mode a tapped coupon goes to the callback, and even the applied one has no Remove.
    const auto picker = HotCouponsViewController::withSelectMode();
    picker->setOnSelCoupon([&](const QString& code) { picked = code; });
    ctx().rootNavController->push(picker, false);
    app.settle();
    clock.advance(1);
    EXPECT_FALSE(app.sees("Remove"));
    app.tap("TopRightItem");
    EXPECT_TRUE(ctx().searchHandler->isSearchActive());
    // The search has to go before the list below it can be tapped again.
    ctx().searchHandler->hide();
    clock.advance(1);
    app.tap("Questions about coupons");
    EXPECT_EQ(topName(), "ProdQuestionsViewController");
    EXPECT_EQ(shop.requests("forum", "getCurrentPostTopic").last().param("forum_id"), "9");
    app.tap("TopBackBtn");
    app.tap("BIG15");
    EXPECT_EQ(picked, "BIG15");
    EXPECT_EQ(topName(), "HomeViewController");
    // Both notifications stem from the loop above. Picking BIG15 adds none, since the callback has
    // taken it.
    ASSERT_EQ(heard->names, QStringList({"notify.coupon.selected", "notify.coupon.unselected"}));
    EXPECT_EQ(heard->payloads[0].json()["change_coupon_code"].toText(), "BASKET7");
}

TEST_F(PromotionLists, ASnapUpOffersAReminderUntilItStarts) {
    answer("snapUps", success(Json::list({deal("1047", "Kite", "US$3.21", {{"left_time", 50}})})));
    app.open<RudiroViewController>();
    clock.advance(1);
    app.tap("Alert Me");
    clock.advance(1);
    app.tap("Allow");
    // With the two single seconds before it this makes 49 of 50, so the snap-up has not begun. The
    // next 2 seconds carry it past its start.
    clock.advance(47);
    EXPECT_FALSE(app.sees("Snap Up"));
    clock.advance(2);
    EXPECT_FALSE(app.sees("Alert Me"));
    app.tap("Snap Up");
    EXPECT_EQ(topName(), productPage);
}

TEST_F(PromotionLists, ASnapUpBeginsAlsoWhenTheDeviceHasSlept) {
    answer("snapUps", success(Json::list({deal("1047", "Kite", "US$3.21", {{"left_time", 600}})})));
    app.open<RudiroViewController>();
    // The date jumps 700 seconds at once, as after a sleep, without the ticks between. A countdown
    // that merely counted ticks would still have almost 600 seconds to go, so the start has to be
    // worked out from the date.
    clock.set(Clock::date().addSecs(700));
    clock.advance(3);
    EXPECT_FALSE(app.sees("Alert Me"));
    EXPECT_TRUE(app.sees("Snap Up"));
}

TEST_F(PromotionLists, SnapUpsAreKeptForTheirCurrencyAndReloadAfterAPurchase) {
    answer("snapUps", success(Json::list({deal("1040", "Kite", "US$3.21", {})})));
    app.open<RudiroViewController>();
    // The notification makes the open screen load again, so this second reply is the one to be
    // kept.
    answer("snapUps", success(Json::list({deal("1047", "Ball", "US$6.54", {{"left_time", 50}})})));
    Notifications::post(Notify::rudiroRefresh);
    app.settle();
    goHome();

    clock.advance(60);
    // With the reply held back, the new screen can show only kept rows. Their time has gone on
    // meanwhile: 50 seconds were left and 60 have passed, so Ball can already be bought.
    shop.hold(Assumed::path("snapUps"));
    const auto screen = app.open<RudiroViewController>();
    EXPECT_TRUE(app.sees("US$6.54"));
    EXPECT_TRUE(app.sees("Snap Up"));
    EXPECT_FALSE(app.sees("US$3.21"));

    changeCurrency(*screen, "EUR", [](bool) {});
    app.settle();
    app.open<RudiroViewController>();
    // The kept rows have prices in dollars, so after the change to euros the list stays empty
    // until the shop answers.
    EXPECT_FALSE(hasRows());
}

TEST_F(PromotionLists, PricesFollowAChangeOfCurrency) {
    app.start();
    // Visiting a product first gives the history a row whose price can be checked.
    follow("prod-1020");
    for (const char* route : {"deal", "preorder", "best", "rudiro", "collection-31", "history"}) {
        SCOPED_TRACE(route);
        follow(route);
        clock.advance(1);
        EXPECT_TRUE(app.seesPart("US$"));
        changeCurrencyLocally("EUR");
        Notifications::post(Notify::reloadIndex);
        clock.advance(1);
        EXPECT_TRUE(app.seesPart("€"));
        // Back to dollars, because the next pass begins by looking for them.
        changeCurrencyLocally("USD");
    }

    follow("best");
    // If loading in the new currency fails, the old prices must not stay on screen; Reload takes
    // their place.
    shop.fail(Assumed::path("bestsellers"), 503);
    changeCurrencyLocally("EUR");
    Notifications::post(Notify::reloadIndex);
    clock.advance(1);
    EXPECT_FALSE(app.seesPart("US$"));
    EXPECT_TRUE(app.sees("Reload"));
}

TEST_F(PromotionLists, TheTalkShowsAGivenPageAsPlainTextAndElseLoadsOne) {
    // A page handed to the screen is shown without a request, and its HTML entity appears as the
    // plain character.
    app.open<RudiroTalkViewController>(
        success(Json::list({Json{{"nickname", "Ann"}, {"content", "Fast &amp; cheap"}}})));
    EXPECT_TRUE(app.sees("Fast & cheap"));
    EXPECT_EQ(shop.requests("rudiro", "getTalk").count(), 0);
    app.open<RudiroTalkViewController>();
    clock.advance(1);
    EXPECT_TRUE(app.seesPart("Got one at last!"));
    // Markers that begin with [em_ must not reach the reader as text.
    EXPECT_FALSE(app.seesPart("[em_"));
}

TEST_F(PromotionLists, TheDemoFillsEachInThreeLanguages) {
    for (const QString language : {"en-GB", "de-DE", "ar-AR"}) {
        const StartOptions options{.userDefaults = Json{{UserKey::language, language}}};
        language == "en-GB" ? app.start(options) : app.restart(options);
        // Expects the screen to be open already and ends at home, so that the next one starts from
        // there. Pictures are named by language and screen, as in de-deal.
        const auto look = [&](const QString& name) {
            clock.advance(1.5);
            EXPECT_TRUE(hasRows()) << qPrintable(name);
            app.keepPicture(language.left(2) + '-' + name);
            goHome();
        };
        for (const char* route : {"deal", "preorder", "rudiro", "best", "collection-32", "banners", "hotcoupons"}) {
            follow(route);
            look(route);
        }
        // These two are opened by their class names and not through a link.
        for (const char* screen : {"RecommendationViewController", "RudiroTalkViewController"}) {
            open(screen);
            look(screen);
        }
    }
}

}  // namespace
