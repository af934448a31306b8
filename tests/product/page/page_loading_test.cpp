/*
 * Drives the product page while it loads and reloads. Its data come in two replies, a static and a
 * real-time part, and a card tapped elsewhere can fill the screen until both are there. The tests
 * prepare, hold or drop replies in the demo shop before they open the page, then move the clock by
 * hand and read the views by name. What the page sent is read from the requests that the shop has
 * recorded.
 */
#include "app/core/app_session.h"
#include "app/core/app_state.h"
#include "app/core/notify.h"
#include "app/core/startup_params.h"
#include "platform/device/device.h"
#include "product/page/detail_top_prod_imgs_banner.h"
#include "routing/route_handler.h"
#include "tests/product/page/page_test.h"
#include "user/country/country_select_view_controller.h"
#include "user/currency/currency_handler.h"

namespace {

class PageLoading : public PageTest {
protected:
    void SetUp() override { app.start(); }

    // Fields in more replace these. The prices differ from the US$45.56 and US$68.00 that the shop
    // gives for 1015, so the price on screen tells whether the card or the replies are shown.
    Json card(const Json& more = {}) {
        return Json{{"products_id", 1015},
                    {"products_name", "Name on the card"},
                    {"image_url", shop.address("images", "/thumb/view/square/handbag-red-2.jpg")},
                    {"format_final_price", "US$7.10"},
                    {"format_products_price", "US$9.30"},
                    {"discount", 24}}
            .merge(more);
    }

    // The second that passes lets the page open and the replies arrive, so a part that is to be
    // late must be held before this call.
    void openCard(const Json& card) {
        RouteHandler::openProdDetailFromJson(card);
        clock.advance(1);
    }
};

TEST_F(PageLoading, TheCardStandsInUntilBothPartsHaveCome) {
    shop.hold(realTimePart);
    openCard(card());
    app.keepPicture("predraw");
    EXPECT_EQ(shown("ProdName"), "Name on the card");
    EXPECT_EQ(shown("ProdPrice"), "US$7.10");
    EXPECT_EQ(shown("ProdSourcePrice"), "US$9.30");
    EXPECT_FALSE(app.find("DetailAddToCart"));

    shop.release(realTimePart);
    app.settle();
    EXPECT_FALSE(app.find("ProdPredraw"));
    EXPECT_EQ(shown("ProdPrice"), "US$45.56");
    EXPECT_EQ(shown("ProdSourcePrice"), "US$68.00");
    // The slide show begins with the address that the card brought, so the first picture does not
    // change when the replies come.
    EXPECT_EQ(app.find<DetailTopProdImgsBanner>("ProdSlideShow")->thumbImgs().first(), card()["image_url"].toText());
}

TEST_F(PageLoading, OnAPadAPictureOfAnAbsurdShapeCountsAsSquare) {
    app.restart({.device = [](Device& device) {
        device.kind = Device::Kind::Pad;
        device.portraitSize = {768, 1024};
    }});
    const Json shape{{"image_width", 1}, {"image_height", INT_MAX}};
    shop.hold(realTimePart);
    openCard(card(shape));
    EXPECT_TRUE(app.sees("Name on the card"));
    leave();

    openWith("1004", shape);
    EXPECT_EQ(app.find("ProdSlideShow")->height(), 384);
    EXPECT_TRUE(app.sees("US$27.99"));
}

TEST_F(PageLoading, TheFirstFrameFitsThePictureAndHidesWhatMayNotHold) {
    shop.hold(realTimePart);
    // The frames lie in a square of 375. A picture of 300 by 100 gets a height of 375 / 3 = 125
    // and starts at (375 - 125) / 2 = 125; 60 by 100 becomes 225 wide and starts at 75. Zero and
    // negative sizes count as square, and so does 99 by 100, which would fit exactly at 371.25.
    const std::pair<Json, QRectF> cases[] = {{{{"width", 0}, {"image_width", 0}}, {0, 0, 375, 375}},
                                             {{{"width", 300}, {"height", 100}}, {0, 125, 375, 125}},
                                             {{{"width", 99}, {"height", 100}}, {0, 0, 375, 375}},
                                             {{{"image_width", INT_MIN}, {"image_height", 1}}, {0, 0, 375, 375}},
                                             {{{"image_width", 60}, {"image_height", 100}}, {75, 0, 225, 375}}};
    for (const auto& [size, frame] : cases) {
        openCard(card(size));
        EXPECT_EQ(app.find("ProdPredrawPicture")->frame(), frame);
        leave();
    }

    CurrencyHandler::setCurrentCurrency("EUR");
    context().session->lastSelectedWarehouse = QString("USA");
    // The card's ready text is in dollars, so the euro price is worked out from final_price: 50 x
    // 0.92 = 46.00. The former price, which would be €69.00, stays empty.
    openCard(card({{"final_price", 50}, {"products_price", 75}}));
    EXPECT_EQ(shown("ProdPrice"), "€46.00");
    EXPECT_EQ(shown("ProdSourcePrice"), "");
}

TEST_F(PageLoading, RealTimeValuesWinAndACachedDeadlineNeverCounts) {
    // Both parts bring a final_price, and the real-time 20 wins over 11: 20 x 0.92 = 18.40. The
    // former price is in the static part alone: 30 x 0.92 = 27.60.
    shop.reply(staticPart, success({{"products_name", "Static name"},
                                    {"final_price", 11},
                                    {"products_price", 30},
                                    {"superdeals_expires_date", 500}}));
    shop.reply(realTimePart, success({{"final_price", 20}, {"discount", 33}}));
    CurrencyHandler::setCurrentCurrency("EUR");
    open("1015");
    EXPECT_EQ(shown("ProdName"), "Static name");
    EXPECT_EQ(shown("ProdPrice"), "€18.40");
    EXPECT_EQ(shown("ProdSourcePrice"), "€27.60");
    EXPECT_FALSE(app.find("ProdCountdown"));
    leave();

    // 3661 seconds are 01 : 01 : 01, and one of them has passed when the page is read.
    shop.reply(realTimePart, success({{"superdeals_expires_date", 3661}}));
    open("1015");
    EXPECT_TRUE(app.seesPart("01 : 01 : 00"));
    // Two visits but one request: the second visit took the static part from the cache.
    EXPECT_EQ(shop.requests(staticPart).count(), 1);
}

TEST_F(PageLoading, WhenItsDealEndsThePageLoadsAnewWithThePriceOfTheMoment) {
    shop.reply(realTimePart, success({{"final_price", 20},
                                      {"superdeals_expires_date", 5},
                                      {"warehouse", Json::parse(R"([{"warehouse": "CN"}, {"warehouse": "UK"}])")}}));
    open("1015");
    EXPECT_EQ(shown("ProdPrice"), "US$20.00");
    shop.reply(realTimePart, success({{"final_price", 31}}));
    clock.advance(2);
    EXPECT_EQ(shown("ProdPrice"), "US$20.00");
    app.tap("WarehouseUK");
    // This passes the deal's fifth second. The warehouse tapped before that has to go into the new
    // request.
    clock.advance(4);
    EXPECT_EQ(shown("ProdPrice"), "US$31.00");
    EXPECT_FALSE(app.find("ProdCountdown"));
    EXPECT_EQ(shop.requests(realTimePart).last().param("warehouse"), "UK");
}

TEST_F(PageLoading, WhenADealEndsSheGoesOnReadingWhereSheIs) {
    // Measured on the screen and not within the list, so the value stays the same if content above
    // changes height and the list scrolls to make up for it.
    const auto placeOfText = [this] { return app.find("ProdDescription")->convert(QPointF()).y(); };
    // The full description opens in the page.
    context().state->detailPageDescOpenMode = 0;
    openWith("1001", {{"final_price", 20}, {"superdeals_expires_date", 8}});
    app.tap(text("LABEL.DETAIL.READMORE"));
    app.settle();
    scrollTo(app.find("ProdDescription")->y() + 150);
    const double place = placeOfText(), height = app.find("ProdDescription")->height();
    shop.reply(realTimePart, success({{"final_price", 31}}));
    // Held so that the time between the deadline and the new reply is looked at too; the text must
    // not jump in either phase.
    shop.hold(realTimePart);
    clock.advance(9);
    EXPECT_EQ(placeOfText(), place);
    shop.release(realTimePart);
    app.settle();
    EXPECT_EQ(placeOfText(), place);
    EXPECT_EQ(app.find("ProdDescription")->height(), height);
    scrollTo(0);
    EXPECT_EQ(shown("ProdPrice"), "US$31.00");

    openWith("1001", {{"superdeals_expires_date", 5}});
    shop.drop(realTimePart);
    clock.advance(7);
    EXPECT_TRUE(app.sees(text("RELOAD")));
}

TEST_F(PageLoading, WhatSheChoosesWhileThePageLoadsAnewStays) {
    const auto page = openWith("1015", {{"superdeals_expires_date", 5}});
    // The second load is to get the shop's own answers, not those prepared for the first one.
    shop.recover();
    shop.hold(realTimePart);
    clock.advance(7);
    app.tap("WarehouseUK");
    // The uuid in the name addresses the notification to this page alone.
    Notifications::post(Notify::countrySelected + page->getUuid(), make<ChosenCountry>(Country{.nodeId = "276"}));
    clock.advance(1);
    shop.release(realTimePart);
    app.settle();
    EXPECT_EQ(shop.requests("detail", "modifyShipCountry").count(), 1);
    EXPECT_EQ(shop.requests(realTimePart).last().param("warehouse"), "UK");
    app.tap("DetailAddToCart");
    clock.advance(1);
    EXPECT_EQ(shop.requests(getStock).last().param("warehouse"), "UK");
}

TEST_F(PageLoading, WhenADealEndsTheOpenSelectorShowsThePriceOfTheMomentToo) {
    openWith("1001", {{"superdeals_expires_date", 5}});
    app.tap("DetailAddToCart");
    clock.advance(1);
    EXPECT_TRUE(app.sees("US$51.99"));
    // Set after the selector has shown US$51.99, so US$71.50 can only come from a stock request
    // made later, when the deal ends.
    shop.reply(getStock, success({{"poa_price", 71.5}, {"format_poa_price", "US$71.50"}}));
    clock.advance(7);
    EXPECT_TRUE(app.sees("US$71.50"));
    EXPECT_FALSE(app.sees("US$51.99"));
}

TEST_F(PageLoading, OnlyTheRealTimeRequestTellsWhereTheCustomerCameFrom) {
    context().startupParams->isOpenByPush = true;
    // The card's link has rmmds=list, which wins over the old value stored here. No campaign is
    // stored, so the _push that is added makes up the whole utm_campaign.
    context().session->utmWithURLs.set("1015", {{"utm_source", "emarsys"}, {"utm_medium", "may"}, {"rmmds", "old"}});
    openCard(card({{"url", "http://www.shop.example/bag-p-1015.html?rmmds=list#top"}}));
    const DemoRequest asked = shop.requests(realTimePart).last();
    EXPECT_EQ(asked.param("utm_campaign"), "_push");
    EXPECT_EQ(asked.param("rmmds"), "list");
    EXPECT_FALSE(asked.has("warehouse"));
    EXPECT_FALSE(shop.requests(staticPart).last().has("utm_source"));
    EXPECT_TRUE(shop.requests("edm", "getEdmUrl").isEmpty());
    leave();

    context().startupParams->isDeepLinkOpenMode = true;
    shop.hold("/index.php?com=edm&t=getEdmUrl");
    RouteHandler::openProdDetail("1015", 2);
    clock.advance(1);
    EXPECT_EQ(shop.requests("edm", "getEdmUrl").last().param("utm_medium"), "may");
    // The one request is from the first visit: the page does not ask for its real-time part until
    // the link lookup has been answered.
    EXPECT_EQ(shop.requests(realTimePart).count(), 1);
    shop.recover();
    app.settle();
    for (const char* part : {staticPart, realTimePart}) EXPECT_EQ(shop.requests(part).last().param("warehouse"), "USA");
    EXPECT_TRUE(app.find(text("MENU.HOT")));
}

TEST_F(PageLoading, ALinkChangesNeitherTheProductNorTheCurrencyNorTheRequest) {
    // Put in place of the page's own parameters, these would change the product, the currency and
    // the call itself. The utm_source beside them proves that the rest of the link's parameters
    // still gets through.
    for (const auto& [name, value] : {std::pair("pid", "1002"), {"currency", "EUR"}, {"t", "getData"}}) {
        context().session->utmWithURLs.set("1015", {{"utm_source", name}, {name, value}});
        open("1015");
        EXPECT_EQ(shown("ProdPrice"), "US$45.56") << name;
        EXPECT_EQ(shop.requests(realTimePart).last().param("utm_source"), name);
        leave();
    }
}

TEST_F(PageLoading, AFailureIsToldAndThePageCanBeLeft) {
    // Each case has its own id, so a static part cached for one cannot answer for another. A null
    // image_list reads as a product that does not exist, a list in place of the fields as a failed
    // load.
    const struct {
        const char* id;
        const char* path;
        Json reply;
        QString message;
    } cases[] = {{"1004", staticPart, refusal("Static is down"), "Static is down"},
                 {"1005", realTimePart, refusal("Real time is down"), "Real time is down"},
                 {"1006", realTimePart, success({{"image_list", Json::null()}}), text("PROD.NOT.EXIST")},
                 {"1007", staticPart, success(Json::list()), text("MSG.DATA.LOADFAIL")},
                 {"", realTimePart, success(), text("PROD.NOT.EXIST")}};
    for (const auto& [id, path, reply, message] : cases) {
        shop.reply(path, reply);
        openCard(card({{"products_id", id}}));
        EXPECT_TRUE(app.sees(message));
        EXPECT_FALSE(app.find("PageLoading"));
        EXPECT_FALSE(app.find("DetailAddToCart"));
        app.tap("DetailBackPrevBtn");
        clock.advance(4);
        EXPECT_FALSE(app.top<ProdDetailNewViewController>());
        shop.recover();
    }
    // Five cases but four requests: an empty id is turned down without asking, while a refused
    // static part does not stop the real-time request.
    EXPECT_EQ(shop.requests(realTimePart).count(), 4);
}

TEST_F(PageLoading, WhatTheShopOnceKnewNothingOfOpensByReload) {
    const std::pair<const char*, Json> cases[] = {
        {"1004", Json::list()}, {"1005", ""}, {"1006", {{"products_name", "Gone"}, {"image_list", Json::null()}}}};
    for (const auto& [id, result] : cases) {
        // If one of these replies were cached, the reload after recover would meet the same
        // useless data again.
        shop.reply(staticPart, success(result));
        open(id);
        EXPECT_FALSE(app.find("DetailAddToCart")) << id;
        shop.recover();
        app.tap(text("RELOAD"));
        app.settle();
        EXPECT_TRUE(app.find("DetailAddToCart")) << id;
        leave();
    }
}

TEST_F(PageLoading, NothingKeepsAPageThatWasLeft) {
    // With the reply still outstanding, a request that held the page strongly would keep it alive
    // after leave.
    shop.hold(realTimePart);
    const Weak<ViewController> loading = open("1001");
    leave();
    EXPECT_FALSE(loading);
    shop.recover();

    for (const char* id : {"1001", "1017", "1047"}) {
        const Weak<ViewController> page = open(id);
        const Weak<View> title = app.find("ProdNameRow");
        app.scrollToEnd(listName);
        leave();
        clock.advance(2);
        EXPECT_FALSE(page || title) << id;
    }
}

TEST_F(PageLoading, AnotherCountryRedrawsAllButThePictures) {
    constexpr auto modify = "/index.php?com=detail&t=modifyShipCountry";
    context().remoteConfig->remoteConfigIsShowShipMethod = true;
    const auto page = open("1017");
    const auto chooseCountry = [&] {
        Notifications::post(Notify::countrySelected + page->getUuid(), make<ChosenCountry>(Country{.nodeId = "276"}));
        clock.advance(1);
    };
    // These strong references keep the old views alive, so a new view cannot be given the same
    // address and pass for the old one.
    const Ref<View> pictures = app.find("ProdSlideShow"), title = app.find("ProdNameRow");
    scrollTo(300);
    const QSizeF size = list()->contentSize();

    // A refused change is told on screen but leaves the views as they were.
    shop.reply(modify, success({{"image_list", Json::null()}}));
    chooseCountry();
    EXPECT_TRUE(app.sees(text("PROD.NOT.EXIST")));
    EXPECT_EQ(app.find("ProdNameRow"), title);

    shop.recover();
    chooseCountry();
    EXPECT_EQ(shop.requests(modify).last().param("country"), "276");
    EXPECT_EQ(app.find("ProdSlideShow"), pictures);
    EXPECT_NE(app.find("ProdNameRow"), title);
    EXPECT_EQ(list()->contentSize(), size);
    EXPECT_EQ(list()->contentOffset().y(), 300);
    EXPECT_TRUE(app.find("ShippingMethod") && app.find("Accessory9001"));
    EXPECT_EQ(shop.requests(getStock).last().param("pid"), "1017");
}

}  // namespace
