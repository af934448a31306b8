/*
 * Drives the endless product list of the home screen against a scripted shop, comparing the pages
 * asked for with the cells listed. A test prepares replies, failures or held requests, starts the
 * app, then scrolls, taps or posts notifications. The app keeps one page ahead of what it shows,
 * so the request log and the cell count normally differ by a page. Whatever is to affect the first
 * pages has to be prepared before the app starts.
 */
#include "analytics/recommend_tracker.h"
#include "app/core/ad_params.h"
#include "app/core/startup_params.h"
#include "app/store/cache_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "platform/device/application.h"
#include "platform/store/user_defaults.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "tests/home/home_test.h"
#include "toolkit/controls/endless_scroll.h"
#include "ui/cells/prod_card_cell.h"
#include "ui/cells/prod_row_cell.h"

namespace {

class HomeRecommendations : public HomeTest {
protected:
    // Repeats are kept, in the order asked, so a retry shows: "1 2 2" means that page 2 was asked
    // for twice.
    QString askedPages() {
        QStringList pages;
        for (const DemoRequest& request : shop.requests(pagePath)) pages.append(request.param("page"));
        return pages.join(' ');
    }

    // Stops 100 short of the end: with content 3000 high in a list of 800 the offset is 2100, not
    // 2200.
    void scrollNearTheEnd() { scrollTo(list()->contentSize().height() - list()->height() - 100); }

    // The first product lies below the modules, so it is scrolled into view before its cell is
    // taken.
    Ref<ProdCell> firstCell() {
        scrollTo(list()->frameOf(0).top() - 100);
        return list()->cellAt(0).as<ProdCell>();
    }

    static Json page(std::initializer_list<int> ids) {
        Json rows = Json::list();
        for (const int id : ids) rows.append({{"products_id", QString::number(id)}});
        return success(rows);
    }
};

TEST_F(HomeRecommendations, TheNextPageIsFetchedAheadAndShownNearTheEnd) {
    app.start();
    EXPECT_EQ(askedPages(), "1 2");
    EXPECT_EQ(list()->count(), 10);
    // Lists page 2, which was waiting, and has page 3 fetched in its place.
    scrollNearTheEnd();
    EXPECT_EQ(askedPages(), "1 2 3");
    EXPECT_EQ(list()->count(), 20);
    EXPECT_EQ(shop.requests(pagePath).last().param("uid"), shop.requests(pagePath).first().param("uid"));

    scrollNearTheEnd();
    EXPECT_EQ(list()->count(), 31) << "the third page begins with suggested categories";
}

// Page 1 brings 1, 2, 1 and lists two; page 2 brings 2, 3 and adds only the 3. So ids are compared
// within a page and with earlier pages.
TEST_F(HomeRecommendations, NoProductIsShownTwice) {
    shop.reply(QString(pagePath) + "&page=1", page({1, 2, 1}));
    shop.reply(QString(pagePath) + "&page=2", page({2, 3}));
    app.start();
    EXPECT_EQ(list()->count(), 2);
    scrollNearTheEnd();
    EXPECT_EQ(list()->count(), 3);
}

TEST_F(HomeRecommendations, AFailedPageIsAskedForAgainAtTheEnd) {
    shop.fail(QString(pagePath) + "&page=2", 503);
    app.start();
    app.scrollToEnd("MainCollectionView");
    EXPECT_FALSE(EndlessScroll::of(list())->isLoading());
    shop.recover();
    app.scrollToEnd("MainCollectionView");
    // Page 2 fails at the start and at the first scroll, then arrives at the second; only then is
    // page 3 asked for.
    EXPECT_EQ(askedPages(), "1 2 2 2 3");
    EXPECT_EQ(list()->count(), 20);
}

TEST_F(HomeRecommendations, ACustomerWhoOvertakesThePageUnderWayGetsItWhenItComes) {
    shop.hold(QString(pagePath) + "&page=2");
    app.start();
    app.scrollToEnd("MainCollectionView");
    EXPECT_TRUE(EndlessScroll::of(list())->isLoading());
    shop.recover();
    // No scroll follows the reply: the page has to be listed by its arrival alone.
    app.settle();
    EXPECT_EQ(list()->count(), 20);
    EXPECT_FALSE(EndlessScroll::of(list())->isLoading());
}

TEST_F(HomeRecommendations, AReloadShowsNoPageThatWasAskedForBeforeIt) {
    // In the first round page 2 is still held when the reload comes. In the second the same app
    // runs on, with page 2 already fetched and waiting. Neither may join the reloaded list.
    for (const bool isUnderWay : {true, false}) {
        if (isUnderWay) shop.hold(QString(pagePath) + "&page=2");
        if (isUnderWay) app.start();
        shop.reply(pagePath, page({7}));
        post(Notify::reloadIndex);
        EXPECT_EQ(list()->count(), 1);
        shop.recover();
        post(Notify::reloadIndex);
        EXPECT_EQ(list()->count(), 10);
    }
}

TEST_F(HomeRecommendations, TheNextRunGoesOnWhereTheLastOneStopped) {
    app.start();
    Application::enterBackground();
    app.settle();
    app.restart();
    EXPECT_EQ(askedPages(), "1 2 3 4");
    EXPECT_EQ(list()->count(), 14);

    // Not a plain increment: a stored 30 leads to 31, but 31 leads back to 1, and a stored 1 leads
    // to 1 as well.
    for (const auto& [stored, asked] : {std::pair{"30", "31"}, {"31", "1"}, {"1", "1"}}) {
        app.restart({.userDefaults = {{"HomeLastRecommonPage", stored}}});
        EXPECT_EQ(shop.requests(pagePath).last().param("page"), asked);
    }
}

TEST_F(HomeRecommendations, TheRequestCarriesTheCustomersInterests) {
    app.start();
    EXPECT_FALSE(shop.requests(pagePath).last().has("cate_like"));
    EXPECT_FALSE(shop.requests(pagePath).last().has("pids"));

    ctx()->cacheHandler->mainDBQueue.run([](Sql& sql) {
        for (const auto& [id, rank] : {std::pair{11, 50}, {12, 11}, {13, 0}, {2197, 30}, {-1, 8}, {-99, 1}})
            sql.exec("insert into cateranks (cateId, rankNum, updateTime) values (?, ?, 1)", id, rank);
    });
    ctx()->adParams->customRecPids = QString("1020,1003");
    post(Notify::reloadIndex);
    const QString smart = SmartCateHandler::getSmartCateBySid(-1)->queryStyleDot;
    // Sorted by falling rank, each with a weight: rank 50 gives 7, 11 gives 4, 8 gives 3 and 0
    // gives 1. Category 2197 gets 1 in spite of its rank of 30, -1 is sent as the smart category's
    // own query, and -99 is left out.
    EXPECT_EQ(shop.requests(pagePath).last().param("cate_like"), "11,7|2197,1|12,4|" + smart + ",3|13,1");
    EXPECT_EQ(shop.requests(pagePath).last().param("pids"), "1020,1003");
    EXPECT_EQ(shop.requests(indexPath).last().param("fav_cat_ids").split(',').count(), 4);
}

TEST_F(HomeRecommendations, ADeepLinkStopsCountingAtTheFifthPage) {
    app.start();
    ctx()->startupParams->isDeepLinkOpenMode = true;
    // The start has already asked for pages 1 and 2, so the three scrolls ask for 3, 4 and 5.
    for (const int page : {3, 4, 5}) {
        scrollNearTheEnd();
        EXPECT_EQ(ctx()->startupParams->isDeepLinkOpenMode, page < 5);
    }
}

TEST_F(HomeRecommendations, TheTitleBringsOtherProductsAndItsOverlayAlwaysGoes) {
    app.start();
    const QString before = firstCell()->prodId;
    const auto expectOverlayGone = [&] {
        clock.advance(1);
        EXPECT_FALSE(app.find("ProgressOverlay"));
    };

    shop.fail(pagePath, 503);
    app.tap("RecommendTitle");
    expectOverlayGone();
    // The tap asks for the page after the one fetched ahead; as it fails, the old products stay.
    EXPECT_EQ(askedPages(), "1 2 3");
    EXPECT_EQ(firstCell()->prodId, before);

    shop.recover();
    shop.hold(pagePath);
    app.tap("RecommendTitle");
    EXPECT_TRUE(app.find("ProgressOverlay"));
    // Going to the background must not cancel the fetch: new products are still expected once the
    // reply is let through.
    post(Notification<>{Application::didEnterBackground});
    shop.recover();
    expectOverlayGone();
    EXPECT_NE(firstCell()->prodId, before);
    // Ten, not twenty: the new products replace the old ones.
    EXPECT_EQ(list()->count(), 10);

    // With every reply held, only the cancelling itself can end the waiting.
    shop.hold(indexPath);
    shop.hold(pagePath);
    for (const auto cancelling : {Notify::reloadIndex, Notify::userLogout}) {
        SCOPED_TRACE(cancelling.name);
        app.tap("RecommendTitle");
        post(cancelling);
        expectOverlayGone();
    }
}

TEST_F(HomeRecommendations, CardsBecomeRowsThatOpenTheirProduct) {
    app.start();
    EXPECT_TRUE(firstCell().as<ProdCardCell>());
    clock.advance(1);
    app.tap("ListModeSwitcher");
    const Ref<ProdCell> row = firstCell();
    EXPECT_TRUE(row.as<ProdRowCell>());
    app.keepPicture("home-rows");
    app.tap(row->prodName);
    EXPECT_EQ(app.top<ProdDetailNewViewController>()->getProdId(), row->prodId);
}

TEST_F(HomeRecommendations, BackToTopKeepsTheLastSixProducts) {
    app.start();
    scrollNearTheEnd();
    // Item 14 has to be on screen for its cell to be read. Of 20 items, 14 to 19 are the six that
    // stay, so it becomes the first.
    scrollTo(list()->frameOf(14).top() - 600);
    const QString fifteenth = list()->cellAt(14).as<ProdCell>()->prodId;
    app.tap("StickBarTop");
    clock.advance(0.7);
    EXPECT_EQ(list()->contentOffset().y(), 0);
    EXPECT_EQ(list()->count(), 6);
    EXPECT_EQ(firstCell()->prodId, fifteenth);
}

}  // namespace
