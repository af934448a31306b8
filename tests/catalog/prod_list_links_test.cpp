/*
 * Follows the ways that lead from one list to another: related links among the products, shared
 * links, and the path of categories above a product. RelatedLinks is tested alone, by fetching for
 * a query and then asking for the rows it would add, and again inside an open list. Sharing is
 * checked as a record built from a query and as the sheet that needs a short link first. The path
 * tests place a CatePathView on a plain screen and tap its parts.
 */
#include "catalog/list/related_links.h"
#include "catalog/tree/cate_path_view.h"
#include "platform/device/pasteboard.h"
#include "promotions/edm_page_web_view_controller.h"
#include "tests/catalog/prod_list_test.h"

namespace {

class ProdListLinks : public ProdListTest {
protected:
    // With no products to stand among, the links come back as the only row. A query that yields no
    // links gives no row, so this helper is for cases that expect some.
    Json linksFor(const ProdListQuery& query) {
        const auto links = make<RelatedLinks>();
        links->fetchRelateCateDatas(query);
        app.settle();
        return links->appendRelateMockRows(Json::list()).at(0)["mockValue"];
    }
};

TEST_F(ProdListLinks, RelatedItemsBecomeLinksUnlessTheyLeadNowhere) {
    app.start();
    // Unknown category 404, the empty record and the number are dropped. Plain texts are searches
    // and get percent-decoded. A keyword goes before a category, and a filter before a keyword,
    // with the numeric 1696 turned into text.
    kits.answer("objectStore.callFunction", Json::parse(R"([
        {"toCateId": "4010"}, {"toCateId": "404"}, {}, 12, "tea%20pot", {"keyword": "red%20lamp", "toCateId": "4010"},
        {"filterJson": "[1]", "filterName": "Blue", "cateId": 1696, "keyword": "unused"}])"));
    EXPECT_EQ(linksFor({.cateId = electronics}), Json::parse(R"([
        {"name": "Audio", "toCateId": "4010"}, {"name": "🔍tea pot", "keyword": "tea pot"},
        {"name": "🔍red lamp", "keyword": "red lamp"}, {"name": "🔍Blue", "filterJson": "[1]", "cateId": "1696"}])"));

    const auto links = make<RelatedLinks>();
    kits.answer("objectStore.callFunction", Json::list({"of the former category"}));
    links->fetchRelateCateDatas({.cateId = electronics});
    app.settle();
    // A failed fetch for another category must also clear the links fetched before it, or the new
    // list would show those of the old one.
    kits.fail("objectStore.callFunction", "down");
    links->fetchRelateCateDatas({.cateId = homeAndGarden});
    app.settle();
    EXPECT_EQ(links->appendRelateMockRows(Json::list()).count(), 0);
}

// The cut to five comes before the check for texts: the record in third place is dropped, but "f"
// does not move up to fill its place.
TEST_F(ProdListLinks, ASearchOffersTheTextsAmongItsFirstFiveKeywords) {
    app.start();
    shop.reply("/index.php?com=search&t=getHotkeywords&keywords=lamp",
               success(Json::list({"a", "b", Json{{"keyword", "c"}}, "d", "e", "f"})));
    EXPECT_EQ(linksFor({.mode = Mode::Search, .keyword = "lamp"}).path("keyword"), Json::list({"a", "b", "d", "e"}));
}

TEST_F(ProdListLinks, ALateReplyForAFormerKeywordIsDropped) {
    app.start();
    const QString path = "/index.php?com=search&t=getHotkeywords&keywords=";
    shop.reply(path + "lamp", success(Json::list({"bulb"})));
    shop.reply(path + "tea", success(Json::list({"cup"})));
    // Holding this reply turns the order round: tea is asked for last but answered first. When
    // lamp arrives afterwards, its keyword is no longer the current one.
    shop.hold(path + "lamp");
    const auto links = make<RelatedLinks>();
    for (const char* keyword : {"lamp", "tea"}) links->fetchRelateCateDatas({.mode = Mode::Search, .keyword = keyword});
    app.settle();
    shop.release(path + "lamp");
    app.settle();
    EXPECT_EQ(links->appendRelateMockRows(Json::list()).at(0)["mockValue"].path("keyword"), Json::list({"cup"}));
}

TEST_F(ProdListLinks, TheLinksStandOnceInFrontOfTheSecondPage) {
    app.start();
    kits.always("objectStore.callFunction", Json::list({Json{{"toCateId", homeAndGarden}}}));
    open(electronics);
    nearEnd();
    nearEnd();
    // Two pages of ten and the links make 21, so more than that means a third page has come. The
    // last links row is still at index 10, so the later page brought no second one.
    EXPECT_GT(list()->count(), 21);
    EXPECT_EQ(listed().lastIndexOf("links"), 10);

    list()->scrollToItem(10, ScrollPosition::Middle, false);
    app.tap("Home & Garden");
    app.waitForScreens();
    EXPECT_EQ(screen()->currentQueryCateId(), homeAndGarden);
}

TEST_F(ProdListLinks, ACategoryChosenInTheListBringsItsOwnLinks) {
    open(electronics);
    choose([](CateNewestModel& model) { model.chooseCategory(homeAndGarden, "Home & Garden"); });
    // Only the order changes here, so the category's links stay and no third request is made.
    choose([](CateNewestModel& model) { model.lastSelectOrder = 1; });
    QStringList askedFor;
    for (const Json& call : TestKits::asked("objectStore.callFunction"))
        if (call["name"] == Json("relateCates")) askedFor.append(call["parameters"]["cateId"].toText());
    EXPECT_EQ(askedFor, QStringList({electronics, homeAndGarden}));
}

TEST_F(ProdListLinks, ASharedLinkLeadsBackToTheSameList) {
    app.start();
    const QString site = "https://m.shop.example";
    const struct {
        // The path keeps the list's own sort index, while the web address carries the translated
        // value: 5 becomes 3. Hyphens separate the parts of the path, so the one in "t-shirt" is
        // written as %2D there but stays as it is in the address. A title is given only for a
        // single known category, and top sellers have no link at all.
        ProdListQuery query;
        QString title, path, address;
    } cases[] = {
        {{.cateId = electronics, .sort = 2}, "Electronics", "cate-1729-2", ""},
        {{.cateId = "1,2", .sort = 5, .filterJson = colourFilter},
         "",
         "cate-1,2-5-" + QUrl::toPercentEncoding(colourFilter),
         site + "/index.php?com=cate&t=showFilterProduct&cate_id=1,2&sort=3&utm_source=ios&utm_campaign=cate-share"
                "&searchtag=12v345"},
        {{.mode = Mode::Search, .keyword = "t-shirt #1?", .sort = 3},
         "",
         "search-t%2Dshirt%20%231%3F-3",
         site + "/search/t-shirt-%231%3F.html?utm_source=ios&utm_campaign=search-share"},
        {{.mode = Mode::TopSellers, .cateId = electronics}, "", "", ""},
    };
    for (const auto& [query, title, path, address] : cases) {
        const Json record = query.shareRecord(pageOf(1).rows().at(0));
        EXPECT_EQ(record.safeString("$og_title"), title);
        EXPECT_EQ(record.safeString("$deeplink_path"), path);
        EXPECT_EQ(record.safeString("$desktop_url"), address);
        // Without a product to show there is nothing to share, and the record stays empty.
        EXPECT_EQ(query.shareRecord({}).count(), 0);
    }
}

TEST_F(ProdListLinks, TheShareSheetOpensOnlyWithALink) {
    open(electronics);
    // The replies are used in this order, so the first tap fails and the second gets a link. The
    // progress overlay has to go away in both cases, but only the second counts as a share.
    kits.fail("deepLink.shortLink", "down");
    kits.answer("deepLink.shortLink", "https://link.shop.example/a1");
    for (const bool hasLink : {false, true}) {
        screen()->tapTopRightShare(screen()->view());
        clock.advance(1);
        EXPECT_FALSE(app.find("ProgressOverlay"));
        EXPECT_EQ(bool(app.seesPart("link.shop.example/a1")), hasLink);
        EXPECT_EQ(isReported("Product_List Share_List"), hasLink);
    }
}

class CatePath : public ProdListTest {
protected:
    Ref<CatePathView> show(const QString& path, const QString& edmUrl = {}) {
        app.open<KelbViewController>();
        const auto bar = make<CatePathView>(Json{{"products_id", "1001"}, {"cate_path", path}}, edmUrl);
        return app.top<KelbViewController>()->containerView()->addSubview(bar);
    }
    // Joins the parts in the order they were added, separators included, since those belong to the
    // text of each crumb.
    static QString textOf(const Ref<View>& bar) {
        QString text;
        for (const Ref<View>& part : bar->subviews()) text += part->shownText();
        return text;
    }
};

TEST_F(CatePath, ShowsTheKnownCategoriesAndTheId) {
    EXPECT_EQ(textOf(show("1729-404-4010")), "Electronics > Audio > ID1001");
    // Categories repeated in the path appear once, at their first place; 404 in the path above is
    // unknown and skipped.
    EXPECT_EQ(textOf(show("1729-4010-1729-4010-1729-4010-4110")), "Electronics > Audio > Phones > ID1001");
    EXPECT_EQ(show("")->height(), 10);
}

TEST_F(CatePath, EachPartAnswersItsTap) {
    show("1729-4010", "http://www.shop.example/summer.html");
    app.keepPicture("path");
    app.tap("ID1001");
    EXPECT_EQ(Pasteboard::text(), "ID1001");
    EXPECT_TRUE(app.sees("Copied ID1001"));
    // Lets the message about the copied id disappear before the next tap.
    clock.advance(3);

    // This crumb comes from the second argument of show(), the address of a promotion page, and
    // opens exactly that address.
    app.tap("What's Hot");
    app.waitForScreens();
    ASSERT_TRUE(app.top<EDMPageWebViewController>());
    EXPECT_EQ(app.top<EDMPageWebViewController>()->url(), "http://www.shop.example/summer.html");
    app.swipeBack();

    app.tap("Electronics > ");
    app.waitForScreens();
    ASSERT_TRUE(screen());
    EXPECT_EQ(screen()->currentQueryCateId(), electronics);
}

TEST_F(CatePath, ALongPathStartsAtAWholeCrumbWithTheIdInSight) {
    for (const char* language : {"en-GB", "ar-AR"}) {
        app.restart({.userDefaults = {{UserKey::language, language}}});
        const auto bar = show("1100-1200-4320-2000-5110");
        const double offset = bar->contentOffset().x();
        EXPECT_GT(offset, 0);
        // The offset must equal the left edge of some part, so the visible stretch does not begin
        // in the middle of a name.
        EXPECT_TRUE(std::ranges::any_of(bar->subviews(), [&](const Ref<View>& part) { return part->x() == offset; }));
        EXPECT_TRUE(app.sees("ID1001"));
        // Comes after the checks on positions, because mirroring the bar for Arabic could change
        // the numbers they compare.
        bar->rtlToParent();
        app.keepPicture(QString("path-long-") + language);
    }
}

}  // namespace
