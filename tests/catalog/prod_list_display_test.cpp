/*
 * Opens product lists against a scripted shop and checks what the customer sees and where a tap
 * leads: cards or rows, prices, banners, the sort bar and the product page. Replies are set by
 * path before a list opens, because opening it sends the first request. The clock moves only as
 * far as a test advances it, which lets fades and the turning of banners be checked at chosen
 * moments. Some tests also keep pictures, and the parameterised suite repeats a whole category in
 * four languages.
 */
#include "app/core/app_envs.h"
#include "catalog/list/list_mode_switcher.h"
#include "platform/device/device.h"
#include "platform/store/user_defaults.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "routing/web/web_view_controller.h"
#include "tests/catalog/prod_list_test.h"
#include "toolkit/screens/rotation.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/text/text_field.h"
#include "ui/cells/prod_row_cell.h"
#include "ui/widgets/banner_carousel.h"
#include "user/currency/currency_change.h"

namespace {

class ProdListDisplay : public ProdListTest {
protected:
    bool showsRows() { return bool(list()->visibleCells().value(0).as<ProdRowCell>()); }
    double firstItemY() { return list()->frameOf(0).y(); }
};

// Two memories are at work: a style for each category, and the last choice made anywhere, which
// searches use. A category without a style of its own stays with cards even when the last choice
// was rows.
TEST_F(ProdListDisplay, ACategoryKeepsItsStyleAndSearchesFollowTheLastChoice) {
    open(electronics);
    EXPECT_FALSE(showsRows());
    app.tap("TopRightItem");
    EXPECT_TRUE(showsRows());
    EXPECT_TRUE(app.sees(ListModeSwitcher::glyphOf(1)));

    app.restart();
    open(homeAndGarden);
    EXPECT_FALSE(showsRows());
    open("lamp", Mode::Search);
    EXPECT_TRUE(showsRows());
    // This puts the last choice back to cards, so the rows seen next in electronics can only come
    // from that category's own saved style.
    app.tap("TopRightItem");
    open(electronics);
    clock.advance(1);
    EXPECT_TRUE(showsRows());
    EXPECT_TRUE(app.sees(ListModeSwitcher::glyphOf(1)));
}

TEST_F(ProdListDisplay, TheSalePriceOrItsRangeIsShownInTheCustomersCurrency) {
    // The first number is the rate, 2 euros for a dollar.
    shop.reply("/cdn.html?com=detail&t=getCurrencyRate",
               success().set("currencyLoss", 1).set("rate", {{"EUR", Json::list({2, "€", 1, 2})}}));
    // The first product costs 7.25 * 2 = €14.50. The second has a range, which goes before its
    // single price of 3: 4 * 2 and 6.5 * 2 give €8.00~13.00.
    shop.reply(pagePath(1), success(Json::parse(R"([
        {"products_id": 1, "final_price": 7.25, "products_price": 9.5, "format_final_price": "US$7.25"},
        {"products_id": 2, "final_price": 3, "products_price": 11, "attrRange": {"min": 4, "max": 6.5}}])")));
    app.start({.userDefaults = {{UserKey::currency, "EUR"}}});
    open(electronics);
    EXPECT_EQ(list()->cellAt(0).as<ProdCell>()->price->text(), "€14.50");
    EXPECT_EQ(list()->cellAt(1).as<ProdCell>()->price->text(), "€8.00~13.00");

    changeCurrencyLocally("USD");
    // Changing the currency alone is not relied on to redraw the list; the notification makes the
    // visible cells show their prices again.
    Notifications::post(Notify::reloadIndex);
    app.settle();
    EXPECT_EQ(list()->cellAt(0).as<ProdCell>()->price->text(), "US$7.25");
}

TEST_F(ProdListDisplay, WithoutARateTheShopsOwnPricesStand) {
    constexpr auto rates = "/cdn.html?com=detail&t=getCurrencyRate";
    // The rates are first held back and then answered without any content. A restart follows each
    // change, so that the app asks for them afresh.
    const QList<Callback<>> answers{[this] { shop.hold(rates); }, [this] { shop.reply(rates, success()); },
                                    [this] { shop.recover(); }};
    app.start({.userDefaults = {{UserKey::currency, "EUR"}}});
    for (const Callback<>& answer : answers) {
        answer();
        app.restart();
        open(electronics);
        clock.advance(1);
        EXPECT_TRUE(app.seesPart("€"));
        EXPECT_FALSE(app.seesPart("US$"));
        // The product page is checked as well, since it shows prices of its own and must not fall
        // back to dollars either.
        app.tap(list()->cellAt(0));
        app.waitForScreens();
        clock.advance(1);
        EXPECT_TRUE(app.seesPart("€"));
        EXPECT_FALSE(app.seesPart("US$"));
    }
}

TEST_F(ProdListDisplay, BannersOtherThanDealsTurnAboveTheProductsAndOpenTheirPage) {
    open(homeAndGarden);
    // Borrows a picture address from a real reply, so that the made-up banners have an image the
    // shop can deliver.
    const Json picture = screen()->cateNewestModel()->cateListJson["categoryBanners"].at(0)["banners_image"];
    app.swipeBack();
    Json banners = Json::list();
    for (const char* page : {"/first.html", "/deals/today.html", "/second.html"})
        banners.append({{"banners_image", picture}, {"banners_url", shop.address("web", page)}});
    // Banners come only with sort order 0. Choosing order 1 later gives the same products without
    // them.
    shop.reply(pagePath(1) + "&sort=0", pageOf(1).set("categoryBanners", banners));
    shop.reply(pagePath(1) + "&sort=1", pageOf(1));
    open(electronics);
    const double bannerHeight = app.find("BannerCarousel")->height();
    const double below = firstItemY();

    clock.advance(9.5);
    EXPECT_EQ(app.find<BannerCarousel>("BannerCarousel")->current(), 0);
    // The first banner still stands after 9.5 seconds, and two seconds later the next one does.
    // That it opens second.html shows that the deals page was left out and not just passed over.
    clock.advance(2);
    app.tap("BannerCarousel");
    app.waitForScreens();
    ASSERT_TRUE(app.top<WebViewController>());
    EXPECT_EQ(app.top<WebViewController>()->url(), shop.address("web", "/second.html"));
    EXPECT_TRUE(isReported("Product_List Top_Banner_Click"));

    app.swipeBack();
    clock.advance(1);
    EXPECT_EQ(app.find<BannerCarousel>("BannerCarousel")->current(), 0);
    choose([](CateNewestModel& model) { model.lastSelectOrder = 1; });
    EXPECT_FALSE(app.find("BannerCarousel"));
    // The products move up by exactly the banner's height, so no gap is left where it stood.
    EXPECT_EQ(firstItemY(), below - bannerHeight);
}

TEST_F(ProdListDisplay, NewArrivalsKeepNoRoomForABar) {
    open("", Mode::NewArrivals);
    choose([](CateNewestModel& model) { model.lastSelectOrder = 3; });
    EXPECT_FALSE(app.find("SortAndFilterBar"));
    // The first product starts one card spacing from the top, even after a change of order has
    // reloaded the list.
    EXPECT_EQ(firstItemY(), IContext::getCtx()->envs->prodCardSpacing);
}

// A negative drag moves the finger up and the list down. The first 40 points are too few to hide
// the bar near the top, while further down a drag of 60 either way is enough to show or hide it.
TEST_F(ProdListDisplay, TheBarMakesWayOnTheWayDownOnly) {
    open(electronics);
    const Ref<View> bar = app.find("SortAndFilterBar");
    const auto alphaAfterDrag = [&](double by) {
        app.drag("ProductList", {0, by});
        // Gives the fade time to finish, so that alpha is read as 0 or 1 and not in between.
        clock.advance(0.3);
        return bar->alpha();
    };
    EXPECT_EQ(alphaAfterDrag(-40), 1);
    EXPECT_EQ(alphaAfterDrag(-250), 0);
    EXPECT_EQ(alphaAfterDrag(60), 1);
    EXPECT_EQ(alphaAfterDrag(-60), 0);
    screen()->backToTop();
    clock.advance(1);
    EXPECT_EQ(bar->alpha(), 1);
}

TEST_F(ProdListDisplay, ATapOnAProductOpensIt) {
    open(electronics);
    const auto cell = list()->cellAt(1).as<ProdCell>();
    app.tap(cell->image);
    app.waitForScreens();
    ASSERT_TRUE(app.top<ProdDetailNewViewController>());
    EXPECT_EQ(app.top<ProdDetailNewViewController>()->getProdId(), cell->prodId);
}

TEST_F(ProdListDisplay, WhileTheKeyboardIsUpATapOnlyPutsItAway) {
    app.start({.device = [](Device& device) { device.screenKeyboardHeight = 100; }});
    const Ref<View> page = open(electronics)->view();
    // The list has no text field of its own to tap here, so one is added above the keyboard's area
    // just to bring the keyboard up.
    const auto field = page->addSubview(make<TextField>(QRectF(0, 110, 100, 30)));
    app.tap(field);
    ASSERT_TRUE(Keyboard::isShowing());
    app.tap(list()->cellAt(1).as<ProdCell>()->image);
    app.waitForScreens();
    EXPECT_FALSE(Keyboard::isShowing());
    // The list is still on top: the tap on the product was used up by closing the keyboard.
    EXPECT_TRUE(screen());
}

TEST_F(ProdListDisplay, APadShowsAWholeCategoryEitherWayUp) {
    app.start({.device = [](Device& device) {
        device.kind = Device::Kind::Pad;
        device.portraitSize = {768, 1024};
    }});
    for (const bool isLandscape : {false, true}) {
        turnDevice(isLandscape);
        clock.advance(1);
        open(homeAndGarden);
        // Two taps on the switch bring the style back to cards. That matters because it is saved
        // for the category, and the second orientation has to start with cards again.
        for (const QString style : {"cards", "rows"}) {
            clock.advance(1);
            app.keepPicture((isLandscape ? "pad-wide-" : "pad-") + style);
            app.tap("TopRightItem");
        }
        const QSizeF banner = app.find("BannerCarousel")->size();
        // A banner is 35 wide to 13 high, and half as high in landscape: a width of 768 gives
        // about 285 points upright, and 1024 gives about 190 on its side. The tolerance of 1
        // allows for rounding.
        EXPECT_NEAR(banner.height(), banner.width() * 13 / 35 / (isLandscape ? 2 : 1), 1);
        app.scrollToEnd("ProductList");
        // Reaching the end can load another page, which moves the end further down, so a second
        // scroll is needed to get the whole category.
        app.scrollToEnd("ProductList");
        EXPECT_EQ(list()->count(), screen()->cateNewestModel()->cateListJson.intValueForKey("count"));
        app.tap("TopBackBtn");
        app.waitForScreens();
    }
}

class ProdListLanguages : public ProdListTest, public testing::WithParamInterface<const char*> {};

TEST_P(ProdListLanguages, AWholeCategoryCanBeSeenAsCardsAndAsRows) {
    const QString language = GetParam();
    app.start({.userDefaults = {{UserKey::language, language}}, .settings = {{"kits.standIns", true}}});
    open(electronics);
    for (const QString style : {"cards", "rows"}) {
        scrollTo(0);
        clock.advance(1);
        app.keepPicture(language + '-' + style);
        // Loads the next page first, because the row of links stands in front of it and item 10
        // would not be that row otherwise.
        nearEnd();
        list()->scrollToItem(10, ScrollPosition::Middle, false);
        clock.advance(1);
        app.keepPicture(language + '-' + style + "-related");
        app.tap("TopRightItem");
    }
    app.scrollToEnd("ProductList");
    const QStringList ids = listed();
    const int links = language == "jp-JP" ? 0 : 1;
    EXPECT_EQ(ids.count("links"), links);
    // The links row is an item of the list but not a product, so it is taken off before comparing
    // with the shop's count. Japanese lists have no such row.
    EXPECT_EQ(ids.size() - links, screen()->cateNewestModel()->cateListJson.intValueForKey("count"));
}

INSTANTIATE_TEST_SUITE_P(, ProdListLanguages, testing::Values("en-GB", "de-DE", "jp-JP", "ar-AR"));

TEST_F(ProdListDisplay, TheSwitchOfOtherListsStoresTheStyleBeforeItTells) {
    app.start();
    const auto switcher = app.top()->view()->addSubview(make<ListModeSwitcher>(QRectF(100, 200, 40, 40), "Home", 7));
    QStringList told;
    switcher->onChange = [&](int style) {
        // Puts the style passed in beside the one stored at that moment. Equal digits, "11" and
        // "00", show that a listener can already read the new style from the defaults.
        told.append(QString::number(style) + UserDefaults::get(AppEnvs::prodListStyleKey).toText());
    };
    app.tap(switcher);
    EXPECT_TRUE(isReported("Home List_Mode_To_Row"));
    app.tap(switcher);
    EXPECT_TRUE(isReported("Home List_Mode_To_Card"));
    EXPECT_EQ(told.join(u' '), "11 00");
}

}  // namespace
