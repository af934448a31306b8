/*
 * Drives the brand screens with taps, drags and a clock moved by hand, against a shop whose
 * replies can be replaced, failed or held back. A test puts a reply in place before the action
 * that fetches it, acts, advances the clock, and then compares what is on screen with the latest
 * request for that path. The fixture's asked(), title() and listed() shorten those comparisons.
 * Product numbers made by cards() tie a row to its id and price, so a wrong field or a repeated
 * row shows up in the expected text or count. The closing tests also keep pictures, per pad
 * direction and per language.
 */
#include "app/core/app_envs.h"
#include "app/util/ex_util.h"
#include "demo/reply.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "search/brands/brad_all_list_view_controller.h"
#include "search/brands/brand_list_view_controller.h"
#include "search/brands/brand_prods_view_controller.h"
#include "search/brands/brand_products_view_controller.h"
#include "search/brands/brand_recommend_controller.h"
#include "search/brands/new_brand_prod_scroll_view.h"
#include "tests/search/search_test.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/paged_products.h"
#include "ui/drawer/drawer_controller.h"
#include "ui/widgets/banner_carousel.h"
#include "user/currency/currency_change.h"

namespace {

constexpr auto homePath = "/index.php?com=brands&t=getBrandIndex";
constexpr auto detailPath = "/cdn.html?com=brands&t=getBrandDetailNew";
constexpr auto trendingPath = "/cdn.html?com=brands&t=getBrandsTrending";
constexpr auto listPath = "/cdn.html?com=brands&t=getProductList";
constexpr auto lettersPath = "/cdn.html?com=brands&t=getBrandsLettersByCat";
constexpr auto infoPath = "/index.php?com=cate&t=getBrandInfo";
constexpr auto products = "Brand.products";

// Product n costs n + 0.25 dollars; its other prices are there to be passed over.
Json cards(int count, int first = 1) {
    // The range is half open: cards(3, 7) gives ids 1007, 1008 and 1009, so pages can be made to
    // overlap through first. Thing 2 has 102.5, 2.25 and £2.75 as its three prices, which tells a
    // test which field a screen used.
    Json list = Json::list();
    for (int number = first; number < first + count; ++number)
        list.append({{"products_id", QString::number(1000 + number)},
                     {"products_name", QString("Thing %1").arg(number)},
                     {"products_price", number + 100.5},
                     {"final_price", number + 0.25},
                     {"format_final_price", QString("£%1.75").arg(number)}});
    return list;
}

class Brands : public SearchTest {
protected:
    QString title() { return app.top<KelbViewController>()->topNavBar()->titleLabel()->text(); }
    int listed() { return app.find<PagedProducts>(products)->rows()->count(); }

    // "category/sort/page" of the last request.
    QString asked(const QString& path) {
        const DemoRequest request = shop.requests(path).last();
        return QStringList{request.param("cat_id"), request.param("sort"), request.param("page")}.join('/');
    }

    // A menu button takes on the name of the chosen row, so a later call has to name the current
    // choice, or pass the view itself. The waits let the menu open before the row is tapped and
    // let the reload finish before the checks.
    void choose(const Target& menu, const QString& row) {
        app.tap(menu);
        clock.advance(0.5);
        app.tap(row);
        clock.advance(1);
    }
};

TEST_F(Brands, FromTheHomeToABrandAndItsProducts) {
    app.open<BrandListViewController>();
    EXPECT_EQ(shop.requests(homePath).last().method, "POST");
    EXPECT_EQ(shop.requests(homePath).last().param("currency"), "USD");
    const auto carousel = app.find<BannerCarousel>("BannerCarousel");
    // Two seconds are too few for the banner to move on. It stands at 1 two seconds after the
    // later return home, and ten more bring up the banner that leads to brand 9.
    clock.advance(2);
    EXPECT_EQ(carousel->current(), 0);

    app.tap("Brand.logo.4");
    app.tap("More");
    EXPECT_EQ(shop.requests(listPath).last().param("brand_id"), "4");
    // "More" asks with sort 0 and the "View all" link below with an empty sort; both start at page
    // 1 without a category.
    EXPECT_EQ(asked(listPath), "/0/1");
    app.tap("TopBackBtn");
    EXPECT_EQ(title(), "Hearthwick");
    app.tap("View all Hearthwick products");
    EXPECT_EQ(asked(listPath), "//1");
    // The empty category must still be sent as a parameter, which the joined text alone does not
    // prove.
    EXPECT_TRUE(shop.requests(listPath).last().has("cat_id"));
    app.tap("TopBackBtn");
    // This tap happens on the brand page, so two returns are needed: one from the category list to
    // the brand, one from there to the home.
    app.tap("BannerCarousel");
    EXPECT_TRUE(app.top<CategoryProdsViewController>());
    app.tap("TopBackBtn");
    app.tap("TopBackBtn");
    clock.advance(2);
    EXPECT_EQ(carousel->current(), 1);
    clock.advance(10);
    app.tap(carousel);
    EXPECT_EQ(shop.requests(detailPath).last().param("brand_id"), "9");
    app.tap("TopBackBtn");

    app.tap("All");
    EXPECT_TRUE(app.top<BradAllListViewController>());
    app.tap("TopBackBtn");
    app.tap("More");
    EXPECT_EQ(asked(trendingPath), "/1/1");
}

TEST_F(Brands, TheHomeMakesDoWithWhatTheReplyHas) {
    // A brand without a name and with a logo path that yields no picture must still give a tile
    // that can be tapped, and the page it opens is titled "Brands".
    const Json nameless{{"brands_id", 7}, {"logo", "../data/../images/search"}};
    shop.reply(homePath,
               success(Json{{"popular_brands", Json::list().append(nameless)}, {"trending_products", cards(2)}}));
    app.open<BrandListViewController>();
    // 1 + 0.25 is final_price; the home passes over 101.5 and the ready-made £1.75.
    EXPECT_TRUE(app.seesPart("$1.25"));
    EXPECT_TRUE(app.seesPart("$2.25"));
    EXPECT_FALSE(app.find<ImageView>("Brand.logo.7")->drawnImage());
    app.tap("Brand.logo.7");
    EXPECT_EQ(title(), "Brands");
    EXPECT_EQ(shop.requests(detailPath).last().param("brand_id"), "7");
}

TEST_F(Brands, ABrandPageShowsFiguresAndPricesAndLinksOnlyLongBlocks) {
    Json hot = cards(6);
    // The range wins over final_price: 7.1 and 8.2 become $7.10~8.20, and 9.3 must not appear.
    hot.append({{"products_id", "1007"}, {"attrRange", Json{{"min", 7.1}, {"max", 8.2}}}, {"final_price", 9.3}});
    hot.append({{"products_id", "1008"}, {"mockItem", "1"}});
    // The hot block gets 6 + 2 = 8 entries and the new block 9, with ids 1011 to 1019. The counts
    // matter, because the tap on "More" further down has to reach the link of the longer block.
    shop.reply(detailPath, success(Json{{"brand_name", "Acme"},
                                        {"total", 31},
                                        {"review_num", "<b>52"},
                                        {"score", 4.7},
                                        {"hot", hot},
                                        {"new", cards(9, 11)}}));
    app.open<NewBrandProdScrollView>("4", "");
    // The review figure contains a tag on purpose: it has to appear as plain characters instead of
    // being read as markup.
    for (const char* text : {"Acme", "31", "<b>52", "4.7 / 5.0"}) EXPECT_TRUE(app.sees(text));
    EXPECT_LT(app.find("31")->x(), app.find("<b>52")->x());
    const auto priceOf = [&](const QString& id) {
        return app.find("Brand.tile." + id)->subviews().last()->shownText();
    };
    EXPECT_TRUE(priceOf("1002").endsWith("$2.25"));
    EXPECT_TRUE(priceOf("1007").endsWith("$7.10~8.20")) << priceOf("1007").toStdString();

    // A tap on a mockItem entry must open nothing; otherwise the next tap would not find "More" on
    // the brand page.
    app.tap("Brand.tile.1008");
    app.tap("More");
    EXPECT_EQ(asked(listPath), "/2/1");
    app.tap("TopBackBtn");
    app.tap("Brand.tile.1019");
    ASSERT_TRUE(app.top<ProdDetailNewViewController>());
    EXPECT_EQ(app.top<ProdDetailNewViewController>()->getProdId(), "1019");

    // The currency changes while the product page covers the brand page, so the hidden tiles must
    // be up to date on return. €2.07 is 2.25 times 0.92.
    changeCurrencyLocally("EUR");
    clock.advance(1);
    app.tap("DetailBackPrevBtn");
    clock.advance(1);
    EXPECT_EQ(priceOf("1002"), "€2.07");
}

TEST_F(Brands, MenusReloadWithBothChoicesAndTheNoDataViewFollows) {
    const auto screen = app.open<BrandRecommendController>();
    // The other menu closes it.
    app.tap("Categories");
    choose("Sort", "Newest first");
    shop.reply(trendingPath, success(Json::list()));
    choose("Categories", "Electronics");
    // Category 1729 joins the sort chosen before, 2, and the page starts again at 1. A menu that
    // forgot the other one's choice would break this.
    EXPECT_EQ(asked(trendingPath), "1729/2/1");
    EXPECT_TRUE(screen->view()->viewWithTag(-800));

    // Numbers run from 3 to 12, so Thing 3 has id 1003 and costs $3.25. The arrival of rows must
    // also take away the view tagged -800 that the empty list brought up.
    shop.reply(trendingPath, success(cards(10, 3)));
    choose("Newest first", "Most popular");
    EXPECT_EQ(asked(trendingPath), "1729/1/1");
    EXPECT_FALSE(screen->view()->viewWithTag(-800));
    EXPECT_TRUE(app.seesPart("$3.25"));
    app.tap("Thing 3");
    ASSERT_TRUE(app.top<ProdDetailNewViewController>());
    EXPECT_EQ(app.top<ProdDetailNewViewController>()->getProdId(), "1003");
    stack()->pop();
    app.scrollToEnd(products);
    EXPECT_EQ(asked(trendingPath), "1729/1/2");
}

TEST_F(Brands, PagesAreNeitherLostNorMixed) {
    app.open<BrandProductsViewController>("4", "2");
    // The first ten rows are already loaded here, so the failures hit the next page and then the
    // reload.
    shop.fail(listPath, 503);
    app.scrollToEnd(products);
    EXPECT_FALSE(app.find("Brand.bar"));
    // Scrolling down has hidden the bar with the menus; a short pull the other way brings it back
    // so that "Sort" can be tapped.
    app.drag(products, {0, 60});
    clock.advance(1);
    choose("Sort", "Most popular");
    EXPECT_EQ(asked(listPath), "/0/1");
    EXPECT_EQ(listed(), 10);

    shop.recover();
    app.scrollToEnd(products);
    // The reload with sort 0 failed and left the ten rows of sort 2 standing. Loading must
    // therefore go on with page 2 of sort 2, since page 2 of sort 0 would mix two orders in one
    // list.
    EXPECT_EQ(asked(listPath), "/2/2");
    EXPECT_EQ(listed(), 20);

    // Holding just page 3 lets the reload of page 1 through. The late page then arrives for a list
    // that has been replaced and must be dropped: 10 rows remain, not 20, and the list stays at
    // its top.
    const QString third = QString(listPath) + "&page=3";
    shop.hold(third);
    app.scrollToEnd(products);
    app.drag(products, {0, 200});
    clock.advance(1);
    choose("Categories", "All categories");
    shop.release(third);
    EXPECT_EQ(listed(), 10);
    EXPECT_EQ(app.find<PagedProducts>(products)->contentOffset().y(), 0);
}

TEST_F(Brands, TheListOfABrandIdTakesItsNameAndSkipsRepeats) {
    const auto page = [](const Json& rows) {
        return success(Json{{"brand_info", Json{{"brand_name", "Acme"}}}, {"brand_products", rows}});
    };
    // Eight products and one mockItem entry make nine rows. The second page brings 7, 8 and 9, of
    // which two are repeats, so the count ends at 10 instead of 12.
    shop.reply(infoPath, page(cards(8).append({{"mockItem", "1"}})));
    app.open<BrandProdsViewController>(QString("4"));
    EXPECT_EQ(title(), "Acme");
    EXPECT_FALSE(shop.requests(infoPath).last().has("page"));
    // This list shows the ready-made price text, unlike the home, which formats final_price
    // itself.
    EXPECT_TRUE(app.seesPart("£2.75"));

    shop.reply(infoPath, page(cards(3, 7)));
    app.scrollToEnd(products);
    EXPECT_EQ(shop.requests(infoPath).at(1).param("page"), "2");
    EXPECT_EQ(listed(), 10);

    app.tap("StickBarTop");
    clock.advance(1);
    EXPECT_EQ(app.find<PagedProducts>(products)->contentOffset().y(), 0);
    // Each tap flips the stored style as well as the layout: "1" stands for rows, "0" for the
    // other form.
    for (const QString style : {"1", "0"}) {
        app.tap("Brand.listMode");
        EXPECT_EQ(EXUtil::getVal("prodListStyle2"), style);
        EXPECT_EQ(app.find<PagedProducts>(products)->showsRows(), style == "1");
    }
}

TEST_F(Brands, TheIndexJumpsToALetterAndPassesOverOneWithoutBrands) {
    app.open<BradAllListViewController>();
    // The drawer gesture is off, mask 0, while the index is on screen, and back at 4 once a brand
    // page has opened over it.
    EXPECT_EQ(stack()->drawerController()->openDrawerGestureModeMask(), 0);
    EXPECT_FALSE(shop.requests(lettersPath).last().has("cat_id"));
    const auto touch = [&](char letter) {
        // The index has one label per letter starting at A, so M is found at position 12.
        const Ref<View> label = app.find("Brand.index")->subviews().at(letter - 'A');
        app.tapAt(label->convert(label->bounds().center()));
        clock.advance(2);
    };
    touch('M');
    // X has no brands, so the list must stay where M put it, with the first M brand 10 below the
    // bar.
    touch('X');
    EXPECT_EQ(app.find("Marisette")->absY(), KelbNaviBar::barHeight + 10);
    EXPECT_FALSE(app.find("Brand.bubble"));
    app.tap("Marisette");
    EXPECT_EQ(shop.requests(detailPath).last().param("brand_id"), "5");
    EXPECT_EQ(stack()->drawerController()->openDrawerGestureModeMask(), 4);
}

TEST_F(Brands, TheTitleChoosesACategoryAgainAndAgain) {
    // The label is held as a view because its text changes with every choice and could not be used
    // to find it again.
    const Ref<Label> menu = app.open<BradAllListViewController>()->topNavBar()->titleLabel();
    EXPECT_EQ(title(), "All categories");
    choose(menu, "Electronics");
    EXPECT_EQ(shop.requests(lettersPath).last().param("cat_id"), "1729");
    EXPECT_EQ(title(), "Electronics");
    EXPECT_FALSE(app.sees("Belloria"));

    // With no letters in the reply, the old brands must go, and so must the arrow; a tap on the
    // title then opens no menu.
    shop.reply(lettersPath, success(Json::list()));
    choose(menu, "All categories");
    EXPECT_FALSE(app.sees("Nimbrel"));
    EXPECT_FALSE(app.find("Brand.titleArrow"));
    app.tap(menu);
    EXPECT_FALSE(app.find("SelectorRows"));
}

TEST_F(Brands, APadHasFiveColumnsAndSidewaysBannersOfHalfTheHeight) {
    startPad();
    // A width of 768 gives a banner 285 high. Scaled to a width of 1024 that would be 380, and
    // half of it is 190.
    for (const auto& [isLandscape, bannerHeight] : {std::pair(false, 285), {true, 190}}) {
        stack()->popToRoot(false);
        turn(isLandscape);
        const auto look = [&, way = isLandscape ? "pad-wide-" : "pad-tall-"](const QString& name) {
            clock.advance(2);
            app.keepPicture(way + name);
        };
        app.open<BrandListViewController>();
        look("home");
        EXPECT_EQ(app.find("BannerCarousel")->height(), bannerHeight);
        // Five columns: logo 5 shares the row of logo 1, and logo 6 starts the next row beneath
        // it.
        EXPECT_EQ(app.find("Brand.logo.5")->y(), app.find("Brand.logo.1")->y());
        EXPECT_EQ(app.find("Brand.logo.6")->x(), app.find("Brand.logo.1")->x());
        app.open<NewBrandProdScrollView>("4", "Hearthwick");
        look("brand");
        app.open<BrandProductsViewController>("4", "2");
        app.tap("Sort");
        look("menus");
        app.open<BradAllListViewController>();
        look("letters");
    }
}

TEST_F(Brands, TextsFitInEveryDirection) {
    for (const QString language : {"en-GB", "de-DE", "ar-AR"}) {
        start(language);
        const auto look = [&](const QString& name) {
            clock.advance(2);
            app.keepPicture(name + language);
        };
        app.open<BrandListViewController>();
        look("home-");
        app.open<NewBrandProdScrollView>("4", "Hearthwick");
        look("brand-");
        EXPECT_EQ(cutOffTexts(), QStringList());
        app.open<BrandProductsViewController>("4", "2");
        // The menu button is taken by its position, since its text differs in each language.
        app.tap(app.find("Brand.bar")->subviews().at(1));
        look("menus-");
        app.open<BrandProdsViewController>(QString("2"));
        look("list-");
        app.open<BradAllListViewController>();
        look("letters-");
        EXPECT_EQ(cutOffTexts(), QStringList());
    }
}

}  // namespace
