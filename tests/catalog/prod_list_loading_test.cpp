/*
 * Drives the product list screen against the demo shop and checks which requests go out, which
 * replies still count, and what the rows, title and bar show afterwards. A test opens a list,
 * changes its model through choose(), which posts the reload and settles, and then reads the
 * shop's log of requests. A path given to the shop may name just some parameters, so categoryPath
 * alone covers all pages and orders of a category. Held, failed or prepared replies must be set
 * before the action that sends the request.
 */
#include "analytics/recommend_tracker.h"
#include "app/core/app_session.h"
#include "app/core/kq_language.h"
#include "platform/queues/clock.h"
#include "routing/route_handler.h"
#include "tests/catalog/prod_list_test.h"
#include "tests/support/sight.h"
#include "tests/support/test_web.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/window/phone_screen.h"
#include "ui/drawer/drawer_controller.h"
#include "user/currency/currency_change.h"

namespace {

class ProdListLoading : public ProdListTest {
protected:
    // Moves the clock on by a second before it looks, which gives an indicator time to come or go,
    // so a call is not free of effects.
    bool isWaiting() {
        clock.advance(1);
        return app.find("PageLoading") || app.find("ProgressOverlay");
    }
};

TEST_F(ProdListLoading, EachKindOfListSendsItsOwnParameters) {
    // The expected names stand in the order in which the loop below tries them. AutoDayCache and
    // warehouse are tried too but occur in no case, so they must be absent from all four requests.
    const struct {
        Mode mode;
        // May hold escapes already: in "100% red%20tea" the %20 is read as a space while the lone
        // percent sign stays, so the keyword sent is "100% red tea".
        const char* target;
        const char* path;
        const char* names;
    } cases[] = {
        {Mode::Category, electronics, "/cdn.html?com=cate&t=showFilterProduct&cate_id=1729",
         "catDiscount catPreorder catShip24hours cate_id clearance filter"},
        {Mode::Search, "100% red%20tea", "/cdn.html?com=search&t=getSearchData&keyword=100%25%20red%20tea",
         "catDiscount catPreorder catShip24hours cate_id clearance keyword"},
        {Mode::NewArrivals, "", "/index.php?com=index&t=getNewarrival&currency=USD", "filter"},
        {Mode::TopSellers, electronics, "/index.php?com=index&t=getTopSellers&currency=USD", "cate_id filter"},
    };
    for (const auto& [mode, target, path, names] : cases) {
        open(target, mode);
        const DemoRequest request = shop.requests(path).first();
        QStringList sent;
        for (const char* name : {"AutoDayCache", "catDiscount", "catPreorder", "catShip24hours", "cate_id", "clearance",
                                 "filter", "keyword", "warehouse"})
            if (request.has(name)) sent.append(name);
        EXPECT_EQ(sent.join(u' '), names) << path;
        // Page 2 is asked for as soon as page 1 is there, before anyone scrolls.
        EXPECT_EQ(askedPages(path), "1 2") << path;
    }
}

TEST_F(ProdListLoading, ChoicesReachEveryPage) {
    open(electronics);
    nearEnd();
    choose([](CateNewestModel& model) {
        model.lastSelectOrder = 3;
        model.lastSelectWarehouse = 2;
        model.lastMinPrice = "1";
        model.lastMaxPrice = "900";
        model.isDiscount = "1";
        model.isShipInHour = "1";
        model.checkActivity = {{"summer", Json{{"filter_keyword", "summer"}, {"activityID", 7}}}};
    });
    // Warehouse 2 is sent as USA, the activity's filter_keyword becomes a name and its activityID
    // the value, giving summer=7, and the switches left alone still go out as 0.
    const QString chosen =
        "&sort=3&warehouse=USA&pfrom=1&pto=900&catDiscount=1&clearance=0&catShip24hours=1&catPreorder=0&summer=7";
    EXPECT_EQ(askedPages(categoryPath + chosen), "1 2");
    EXPECT_EQ(IContext::getCtx()->session->lastSelectedWarehouse.get(), "USA");
    EXPECT_EQ(list()->contentOffset().y(), 0);

    // Warehouse 0 stands for no choice: the parameter is left out rather than sent empty, and the
    // session's copy is emptied.
    choose([](CateNewestModel& model) { model.lastSelectWarehouse = 0; });
    EXPECT_FALSE(shop.requests(categoryPath).last().has("warehouse"));
    EXPECT_EQ(IContext::getCtx()->session->lastSelectedWarehouse.get(), "");
}

TEST_F(ProdListLoading, ProductsAreAskedForInTheWarehouseOfTheListInSight) {
    open(electronics);
    const auto american = make<CategoryProdsViewController>(QString(homeAndGarden));
    american->updateWarehouse(2);
    push(american);
    EXPECT_EQ(IContext::getCtx()->session->lastSelectedWarehouse.get(), "USA");
    app.tap(list()->cellAt(0).as<ProdCell>()->image);
    app.waitForScreens();
    // The detail request still carries the warehouse of the list it was tapped in, though the
    // session's value is gone once the product covers that list.
    EXPECT_EQ(shop.requests("/cdn.html?com=detail&t=getDetailCDN").last().param("warehouse"), "USA");
    EXPECT_EQ(IContext::getCtx()->session->lastSelectedWarehouse.get(), "");
    app.tap("DetailBackPrevBtn");
    app.waitForScreens();
    // The drawer hides the list without popping its screen, so the session must lose the warehouse
    // here and get it back when the drawer has closed.
    RouteHandler::openWishListRight();
    clock.advance(1);
    EXPECT_EQ(IContext::getCtx()->session->lastSelectedWarehouse.get(), "");
    IContext::getCtx()->rootViewController->drawerController()->closeDrawerAnimated(true);
    clock.advance(1);
    EXPECT_EQ(IContext::getCtx()->session->lastSelectedWarehouse.get(), "USA");
    open("lamp", Mode::Search);
    EXPECT_EQ(IContext::getCtx()->session->lastSelectedWarehouse.get(), "");
    app.swipeBack();
    EXPECT_EQ(IContext::getCtx()->session->lastSelectedWarehouse.get(), "USA");
    app.swipeBack();
    EXPECT_EQ(IContext::getCtx()->session->lastSelectedWarehouse.get(), "");

    // The variable keeps this screen alive after it is popped, so emptying the session cannot
    // depend on its destruction.
    push(american);
    IContext::getCtx()->rootNavController->popToRoot(false);
    app.settle();
    EXPECT_EQ(IContext::getCtx()->session->lastSelectedWarehouse.get(), "");
}

TEST_F(ProdListLoading, OrderAndFilterOfALinkOutlastTheFirstChoice) {
    app.start();
    const auto linked = make<CategoryProdsViewController>(QString(electronics));
    // Set before the push, as the first request has to carry them. Order 5 goes out as sort=7, so
    // the model's number and the query's are not interchangeable.
    linked->setDeepLinkOrderAndFilterJsons({"cate", electronics, "5", QUrl::toPercentEncoding(colourFilter)});
    push(linked);
    EXPECT_EQ(askedPages(categoryPath + QString("&sort=7")), "1 2");

    choose([](CateNewestModel& model) { model.isClearance = "1"; });
    const DemoRequest request = shop.requests(categoryPath).last();
    EXPECT_EQ(request.param("filter"), colourFilter);
    EXPECT_EQ(request.param("sort"), "7");
    EXPECT_EQ(linked->cateNewestModel()->lastSelectOrder, 5);
}

TEST_F(ProdListLoading, ThePageFetchedAheadShowsNearTheEndWithoutRepeats) {
    // Page 2 repeats 9 and 10 and adds 11 and 12, page 3 holds nothing but repeats, and page 4
    // adds 20.
    shop.reply(pagePath(1), pageOf(1));
    shop.reply(pagePath(2), pageOf(9, 4));
    shop.reply(pagePath(3), pageOf(1));
    shop.reply(pagePath(4), pageOf(20, 1));
    open(electronics);
    scrollTo(200);
    EXPECT_EQ(list()->count(), 10);
    nearEnd();
    EXPECT_EQ(listed().mid(8).join(u' '), "9 10 11 12");
    EXPECT_EQ(askedPages(), "1 2 3");

    // Page 3 adds no row, so the same scroll has to go on to page 4. The rows from index 11 are
    // then 12 and 20.
    app.scrollToEnd("ProductList");
    EXPECT_EQ(listed().mid(11).join(u' '), "12 20");
    EXPECT_FALSE(EndlessScroll::of(list())->isLoading());
}

TEST_F(ProdListLoading, AFailedPageIsAskedForAgain) {
    shop.fail(pagePath(2), 503);
    open(electronics);
    app.scrollToEnd("ProductList");
    // Page 2 may not be skipped: no rows are added, page 3 is not asked for, and the scroller is
    // left ready for another attempt.
    EXPECT_EQ(list()->count(), 10);
    EXPECT_FALSE(EndlessScroll::of(list())->isLoading());
    EXPECT_TRUE(shop.requests(pagePath(3)).isEmpty());

    shop.reply(pagePath(2), pageOf(1));
    app.scrollToEnd("ProductList");
    EXPECT_EQ(listed().value(10), "1");
}

TEST_F(ProdListLoading, AFailedFirstPageSaysSoUntilItComes) {
    app.start();
    // Both are set: the hold keeps the load open long enough to see the indicator, and the failure
    // is what arrives on release.
    shop.fail(categoryPath, 503);
    shop.hold(categoryPath);
    open(electronics);
    EXPECT_TRUE(isWaiting());
    shop.release(categoryPath);
    app.settle();
    EXPECT_FALSE(isWaiting());
    EXPECT_TRUE(app.sees(KQLanguage::get("RELOAD")));
    EXPECT_EQ(askedPages(), "1 1");

    shop.recover();
    EndlessScroll::of(list())->trigger();
    app.settle();
    EXPECT_EQ(list()->count(), 10);
    EXPECT_FALSE(app.sees(KQLanguage::get("RELOAD")));
    EXPECT_TRUE(app.sees("Electronics"));
}

TEST_F(ProdListLoading, RepliesForEarlierChoicesAreDropped) {
    const QString secondOrder = categoryPath + QString("&sort=2");
    // Held are page 2, fetched ahead for the first order, and everything for order 2, so both
    // replies arrive after order 3 was chosen.
    shop.hold(pagePath(2) + "&sort=0");
    shop.hold(secondOrder);
    shop.reply(categoryPath + QString("&sort=3"), pageOf(1));
    open(electronics);
    choose([](CateNewestModel& model) { model.lastSelectOrder = 2; });
    EXPECT_EQ(list()->count(), 0);
    EXPECT_TRUE(isWaiting());
    choose([](CateNewestModel& model) { model.lastSelectOrder = 3; });

    shop.recover();
    // Page 2 of order 3 repeats page 1 and adds no row, so an eleventh row would have to come from
    // a late reply.
    nearEnd();
    EXPECT_EQ(listed().join(u' '), "1 2 3 4 5 6 7 8 9 10");
}

// Unlike the rows, the bar has been there before.
TEST_F(ProdListLoading, WhoeverTapsOnTheBarDuringALoadIsHeardRightAfterIt) {
    open(electronics);
    PhoneScreen::open();
    const QPointF filter = aimAt("FilterButton")->point;
    const auto click = [&](double after) {
        clock.advance(after);
        clickWindow(filter, Clock::monotonic());
        app.waitForScreens();
    };
    shop.hold(categoryPath);
    choose([](CateNewestModel& model) { model.lastSelectOrder = 3; });
    click(1);
    shop.release(categoryPath);
    app.settle();
    // The click during the load must leave nothing behind that swallows this one, 0.3 seconds
    // after the list has settled.
    click(0.3);
    EXPECT_TRUE(app.find("FilterTitle"));
}

TEST_F(ProdListLoading, AChoiceFurtherDownDoesNotShowThePageFetchedBeforeIt) {
    open(electronics);
    scrollTo(200);
    shop.hold(categoryPath);
    choose([](CateNewestModel& model) { model.lastSelectOrder = 2; });
    EXPECT_EQ(list()->count(), 0);
    // The choice asks for page 1 anew. Emptying a scrolled list must not count as reaching its end
    // and bring in page 2 of the former order.
    EXPECT_EQ(askedPages(), "1 2 1");
}

TEST_F(ProdListLoading, AListTooShortToScrollTakesFurtherPagesByItself) {
    shop.reply(pagePath(1), pageOf(1, 1));
    shop.reply(pagePath(2), pageOf(2, 1));
    shop.reply(pagePath(3), pageOf(3));
    open(electronics);
    // 1 + 1 + 10 rows: the two short pages leave room to fill, the third ends that, and page 4 is
    // merely fetched ahead.
    EXPECT_EQ(list()->count(), 12);
    EXPECT_EQ(askedPages(), "1 2 3 4");
}

TEST_F(ProdListLoading, AVisitRaisesTheCategorysRank) {
    open(homeAndGarden);
    EXPECT_EQ(RecommendTracker::sharedInstance()->getLastUpdateCateIds(1), homeAndGarden);
}

TEST_F(ProdListLoading, ANewTargetFinishesWhatTheOvertakenLoadBegan) {
    shop.hold(categoryPath);
    // The category's load is still held when the new target is set, so the search has to end the
    // waiting that the former load began.
    open(electronics)->reloadCardListPageWithSearchKey("lamp");
    app.settle();
    EXPECT_FALSE(isWaiting());
    ASSERT_TRUE(list());
    EXPECT_TRUE(app.sees("lamp"));
    EXPECT_TRUE(app.seesPart("Lamp"));

    shop.recover();
    shop.hold(searchPath);
    choose([](CateNewestModel& model) { model.lastSelectOrder = 2; });
    const Ref<View> bar = app.find("SortAndFilterBar");
    EXPECT_FALSE(bar->userInteraction());
    screen()->reloadCardListPageWithCateId(homeAndGarden);
    app.settle();
    EXPECT_FALSE(isWaiting());
    EXPECT_TRUE(bar->userInteraction());
    EXPECT_TRUE(app.sees("Home & Garden"));
}

TEST_F(ProdListLoading, ANewTargetLeavesTheChoicesForTheLastOneBehind) {
    open(electronics);
    const auto narrowAudio = [](CateNewestModel& model) {
        model.chooseCategory("4010", "Audio");
        model.lastAttributeDic = {{"345", Json{{"vi", "345"}, {"filterId", "12"}}}};
        model.generateFilterJson();
        model.lastMinPrice = "55";
        model.lastMaxPrice = "60";
        model.isDiscount = "1";
        model.checkActivity = {{"summer", Json{{"filter_keyword", "summer"}, {"activityID", 7}}}};
        model.lastSelectWarehouse = 5;
    };
    const auto expectFresh = [this](const char* path, const QString& cateId, const QString& title) {
        const DemoRequest asked = shop.requests(path).last();
        EXPECT_EQ(asked.param("cate_id"), cateId);
        for (const char* name : {"filter", "pfrom", "pto", "summer", "warehouse"})
            EXPECT_EQ(asked.param(name), "") << name;
        // Compared with 1 instead of empty, because an unchosen switch may be sent as 0.
        EXPECT_NE(asked.param("catDiscount"), "1");
        EXPECT_TRUE(app.sees(title));
    };
    choose(narrowAudio);
    // Proves that the choices had reached the shop; otherwise the checks for their absence would
    // pass for nothing.
    EXPECT_EQ(shop.requests(categoryPath).last().param("pto"), "60");
    screen()->reloadCardListPageWithCateId(homeAndGarden);
    app.settle();
    expectFresh(categoryPath, homeAndGarden, "Home & Garden");
    // A later choice sends the model again, which would bring back whatever had been cleared from
    // the request but not from the model.
    choose([](CateNewestModel& model) { model.lastSelectOrder = 1; });
    expectFresh(categoryPath, homeAndGarden, "Home & Garden");

    choose(narrowAudio);
    screen()->reloadCardListPageWithSearchKey("lamp");
    app.settle();
    expectFresh(searchPath, "", "lamp");
    choose([](CateNewestModel& model) { model.lastSelectOrder = 2; });
    expectFresh(searchPath, "", "lamp");
}

TEST_F(ProdListLoading, ANewTargetIsNotCoveredByWhatWasOpenOverTheFormerOne) {
    for (const char* button : {"CategoryButton", "SortButton"}) {
        SCOPED_TRACE(button);
        open(electronics);
        clock.advance(1);
        app.tap(button);
        clock.advance(1);
        screen()->reloadCardListPageWithSearchKey("lamp");
        clock.advance(2);
        // Were the panel still there, the tap would not reach the row. screen() is null once a
        // product page has taken the list's place.
        app.tap(list()->cellAt(0));
        EXPECT_FALSE(screen());
    }
}

TEST_F(ProdListLoading, ACategoryChosenWithinASearchTakesTheWordsPlace) {
    open("lamp", Mode::Search);
    for (const char* step : {"CategoryButton", "Home & Garden", "Kitchen"}) {
        app.tap(step);
        clock.advance(1);
    }
    EXPECT_TRUE(app.sees("Kitchen"));
    EXPECT_EQ(list()->count(), 9);
}

TEST_F(ProdListLoading, APriceRangeEndsWithItsCurrency) {
    open(electronics);
    choose([](CateNewestModel& model) { model.lastMaxPrice = "30"; });
    const int affordable = list()->count();
    open(homeAndGarden);
    // The currency changes while the list is covered, so the limit of 30 has to be dropped on
    // return: 30 yen would be a different limit.
    changeCurrencyLocally("JPY");
    app.swipeBack();
    EXPECT_GT(list()->count(), affordable);
    EXPECT_EQ(screen()->cateNewestModel()->lastMaxPrice, "");
}

TEST_F(ProdListLoading, ACoveredListKeepsItsOwnChoicesUntilItIsDropped) {
    // Weak, so that the test itself does not keep the screen alive and can see it go.
    const Weak<CategoryProdsViewController> covered = open("lamp", Mode::Search);
    open(homeAndGarden);
    choose([](CateNewestModel& model) {
        model.chooseCategory("4010", "Audio");
        model.lastMinPrice = "900";
    });
    app.swipeBack();
    EXPECT_TRUE(app.sees("lamp"));
    EXPECT_TRUE(app.seesPart("Lamp"));
    // The choice was posted with the upper screen's model; the covered list must not take it for
    // its own and load again.
    EXPECT_EQ(askedPages(searchPath), "1 2");

    IContext::getCtx()->rootNavController->popToRoot(false);
    app.waitForScreens();
    EXPECT_FALSE(covered);
}

TEST_F(ProdListLoading, ASearchWithoutResultsIsReportedOnce) {
    open("unicorn", Mode::Search);
    app.scrollToEnd("ProductList");
    clock.advance(1);
    EXPECT_TRUE(app.sees(KQLanguage::get("NO.DATA")));
    EXPECT_EQ(shop.requests("/index.php?com=search&t=getDebrisBySearch&keyword=unicorn").count(), 1);
    EXPECT_TRUE(isReported("fb_mobile_search"));
    app.keepPicture("list-empty");
}

TEST_F(ProdListLoading, BackClosesTheCategoriesBeforeItLeaves) {
    open(electronics);
    app.tap(KQLanguage::get("LABEL.BESTSELLING.CATE"));
    clock.advance(1);
    app.tap("TopBackBtn");
    clock.advance(1);
    EXPECT_TRUE(screen());
    app.tap("TopBackBtn");
    app.waitForScreens();
    EXPECT_FALSE(screen());
    EXPECT_EQ(IContext::getCtx()->session->lastPopViewControllerClass.get(), "CategoryProdsViewController");
}

}  // namespace
