/*
 * Follows a purchase from the product page: what the cart button offers, which price and stock
 * text are shown, how a login changes them, and how a snap-up is paid on a web page and becomes an
 * order. Price and button depend on stock answers that arrive later than the taps, so the tests
 * prepare, hold or fail these answers first, tap, and then let the clock run. The SnapUp tests
 * build on the same helpers but begin with a logged-in customer on a sale that is already open.
 * Changes to the demo catalog come before the page is opened, since the page works from what it
 * has loaded.
 */
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "demo/records/ledger.h"
#include "orders/order_detail_view_controller.h"
#include "platform/queues/clock.h"
#include "product/page/detail_price_row.h"
#include "reviews/write/write_review_view_controller.h"
#include "routing/route_handler.h"
#include "tests/product/page/page_test.h"
#include "tests/support/heard.h"
#include "tests/support/logged_events.h"
#include "user/currency/currency_handler.h"
#include "user/kq_user.h"
#include "user/language/language_change.h"
#include "user/login/login_view_controller.h"

namespace {

constexpr auto buyProduct = "/min_rudiro_buyProduct.php?com=rudiro&t=buyProduct";

class PagePurchase : public PageTest {
protected:
    // The price text is repeated in msg, so both the price and the stock line tell which answer
    // the page has taken. The numeric poa_price stays 1 whatever the text says, unless more
    // replaces it.
    static Json stock(const QString& price, const Json& more = {}) {
        return success(Json{{"msg", "Stock at " + price}, {"poa_price", 1}, {"format_poa_price", price}}.merge(more));
    }

    // The second lets the answer to the tap arrive. Tests that need the moment right after a tap
    // call app.tap instead.
    void tap(const Target& what) {
        app.tap(what);
        clock.advance(1);
    }

    // Of the chosen method.
    QString shipping() { return app.find("ShippingMethod")->subviews().first()->shownText().simplified(); }
};

TEST_F(PagePurchase, TheButtonFollowsTheProductsState) {
    // hideBuy greys the button but keeps its title, so a preorder still reads as one. ispreSell
    // wins over ispreOrder and turns the button into a reminder. An empty shipmentList greys it
    // too and changes the stock line.
    const struct {
        Json fields;
        const char *title, *colour;
        bool canBuy;
    } cases[] = {{{}, "LABEL.DETAIL.TOCART", "#fd5200", true},
                 {{{"hideBuy", 1}}, "LABEL.DETAIL.TOCART", "#dddddd", false},
                 {{{"ispreOrder", 1}}, "PREORDER", "#fd5200", true},
                 {{{"ispreOrder", 1}, {"hideBuy", 1}}, "PREORDER", "#dddddd", false},
                 {{{"ispreOrder", 1}, {"ispreSell", 1}}, "ALERT.ME", "#3bc6a5", true},
                 {{{"shipmentInfo", Json{{"shipmentList", Json::list()}}}}, "LABEL.DETAIL.TOCART", "#dddddd", false}};
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.fields.serialize().constData());
        openWith("1077", expected.fields);
        EXPECT_EQ(shown("DetailAddToCartLabel"), text(expected.title));
        EXPECT_EQ(app.find("DetailAddToCartLabel")->background(), QColor(expected.colour));
        EXPECT_EQ(canBuy(), expected.canBuy);
        EXPECT_EQ(shown("ProdStock"), expected.fields.has("shipmentInfo") ? text("WH.NOT.SHIP.LOC") : "In stock");
        leave();
    }
    // Title, colour and state came from the product's fields; no stock was asked for in any of the
    // rounds.
    EXPECT_TRUE(shop.requests(getStock).isEmpty());
}

TEST_F(PagePurchase, WhatIsNotOnSaleYetNeedsALoginAndShowsHowManyWait) {
    openWith("1077", {{"sold", 512}});
    EXPECT_FALSE(app.find("ProdSold"));
    leave();

    openWith("1034", {{"sold", 345}});
    EXPECT_EQ(shown("ProdSold"), "345");
    tap("DetailAddToCart");
    EXPECT_TRUE(app.top<LoginViewController>());
    // The first leave closes the login screen, the second the product page.
    leave();
    leave();

    openWith("1008", {});
    tap("DetailAddToCart");
    logInOnScreen();
    // The count covers the whole test, so this single request is the one that followed the login;
    // as a guest she caused none.
    EXPECT_EQ(shop.requests(getStock).count(), 1);
    tap("DetailAddToCart");
    EXPECT_TRUE(app.find("SelectorButton"));
}

TEST_F(PagePurchase, ALateAnswerAboutAnotherWarehouseIsNeverShown) {
    open("1001");
    // Each warehouse gets its own answer, told apart by the end of the path. Both are held, so the
    // test decides when each arrives.
    shop.reply(QString(getStock) + "&warehouse=UK", stock("US$61.10"));
    shop.reply(QString(getStock) + "&warehouse=USA", stock("US$57.30", {{"isOversea", 1}, {"discount", 35}}));
    shop.hold(QString(getStock) + "&warehouse=USA");
    shop.hold(QString(getStock) + "&warehouse=UK");
    tap("WarehouseUK");
    tap("WarehouseUSA");
    // The request for USA waits until the one for UK has been answered.
    EXPECT_EQ(shop.requests(getStock).count(), 1);

    shop.release(QString(getStock) + "&warehouse=UK");
    app.settle();
    // The answer for UK has come, but USA is chosen by now: its US$61.10 is dropped and the page
    // goes on checking.
    EXPECT_EQ(shown("ProdPrice"), "US$51.99");
    EXPECT_TRUE(shown("ProdStock").contains(text("CHECKING.STOCKS")));

    shop.release(QString(getStock) + "&warehouse=USA");
    app.settle();
    EXPECT_EQ(shown("ProdPrice"), "US$57.30");
    EXPECT_EQ(shown("ProdStock"), "Stock at US$57.30");
    // The answer is marked isOversea, and no former price appears although it names a discount of
    // 35. In the VIP test below a discount of 30 without that mark does bring one.
    EXPECT_FALSE(app.find("ProdSourcePrice") || app.find("ProdCountdown"));
    EXPECT_EQ(shop.requests(getStock).last().param("selectWarehouse"), "1");

    shop.recover();
    // A refusal clears the stock line but leaves the button usable, so she can try again.
    shop.reply(getStock, refusal("No stock today"));
    tap("WarehouseFR");
    EXPECT_TRUE(app.sees("No stock today"));
    EXPECT_EQ(shown("ProdStock"), "");
    EXPECT_TRUE(canBuy());
}

TEST_F(PagePurchase, WarehouseAndTicksGoIntoTheCartAndTheBadgeFollowsTheFlight) {
    open("1017");
    EXPECT_EQ(shown("DetailCartNumber"), "");
    tap("WarehouseUK");
    tap("DetailAddToCart");
    // Tapped without letting a second pass, because the flight to the cart has to be caught half a
    // second after it starts.
    app.tap("SelectorButton");
    const DemoRequest added = shop.requests("ajax", "addToCart").last();
    EXPECT_EQ(added.param("warehouse"), "UK");
    // Accessory 9002 is ticked from the start and 9001 is not, so the body shows that the ticks
    // were read.
    EXPECT_TRUE(added.body.contains("9002"));
    EXPECT_FALSE(added.body.contains("9001"));

    clock.advance(0.5);
    app.keepPicture("flight");
    EXPECT_TRUE(app.top()->view()->layer("CartFlight"));
    EXPECT_EQ(shown("DetailCartNumber"), "");
    clock.advance(2);
    EXPECT_FALSE(app.top()->view()->layer("CartFlight"));
    EXPECT_EQ(shown("DetailCartNumber"), "2");
}

TEST_F(PagePurchase, EveryFlightEndsAndTellsTheCountAlsoWithoutItsPage) {
    const QString picture = shop.address("images", "/thumb/grid/square/handbag-red-3.jpg");
    Ref<ProdDetailNewViewController> page = open("1077");
    const auto heard = make<Heard>(QStringList{Notify::cartNumChanged.name});
    context().user->shopcartNum = 9;
    page->aniGoodToCart(picture, "");
    clock.advance(0.5);
    // The first address leads to no picture, so the second one stands by. This flight starts while
    // the first is still under way, hence two layers.
    page->aniGoodToCart(shop.address("images", "/missing.jpg"), picture);
    clock.advance(0.1);
    EXPECT_EQ(page->view()->layers().size(), 2);
    clock.advance(3);
    EXPECT_TRUE(page->view()->layers().isEmpty());
    EXPECT_EQ(heard->names.size(), 2);
    EXPECT_EQ(shown("DetailCartNumber"), "9");

    context().user->shopcartNum = 10;
    // The exchange empties page before leave, so the test holds no reference while the flight goes
    // on. The temporary keeps the page alive during the call itself. The count must then arrive at
    // the badge of the screen below.
    std::exchange(page, nullptr)->aniGoodToCart(picture, "");
    leave();
    clock.advance(3);
    EXPECT_EQ(shown("BottomCartNumber"), "10");
    EXPECT_EQ(app.find("BottomCartNumber")->width(), 16);
}

TEST_F(PagePurchase, TheVipPriceComesWithTheLoginAndGoesWithTheOffer) {
    const auto vipViews = [&] {
        return std::ranges::count(app.top()->view()->viewWithTag(DetailPriceRow::viewTag)->subviews(),
                                  DetailPriceRow::vipTag, [](const Ref<View>& view) { return view->tag(); });
    };
    const auto askAgain = [&] {
        // The uuid makes this reach the page on top, which then asks for its stock again.
        Notifications::post(Notify::productPoaChanged + app.top<ProdDetailNewViewController>()->getUuid());
        clock.advance(1);
    };
    open("1015");
    EXPECT_EQ(shown("ProdPrice"), "US$45.56");
    EXPECT_TRUE(shown("ProdVipText").contains("US$38.73"));
    const Ref<View> vipText = app.find("ProdVipText");
    app.tapAt(vipText->convert(QPointF(15, 12)));
    clock.advance(1);
    logInOnScreen();
    askAgain();
    EXPECT_EQ(shown("ProdPrice"), "US$38.73");
    EXPECT_EQ(shown("ProdSourcePrice"), "US$45.56");
    EXPECT_TRUE(app.sees("VIP2 Price"));
    EXPECT_EQ(vipViews(), 2);

    const double titleHeight = app.find("ProdNameRow")->height();
    // A price of zero is not shown as US$0.00; the page returns to the product's own US$45.56.
    shop.reply(getStock, stock("US$0.00", {{"poa_price", 0}}));
    askAgain();
    EXPECT_EQ(shown("ProdPrice"), "US$45.56");

    shop.reply(getStock, stock("US$47.20", {{"discount", 30}}));
    askAgain();
    EXPECT_EQ(shown("ProdPrice"), "US$47.20");
    EXPECT_EQ(shown("ProdSourcePrice"), "US$68.00");
    EXPECT_EQ(vipViews(), 0);
    // The row shrinks when its VIP parts go, and the options must move up to its lower edge
    // without leaving a gap.
    EXPECT_LT(app.find("ProdNameRow")->height(), titleHeight);
    EXPECT_EQ(app.find("ProdOptions")->y(), app.find("ProdNameRow")->bottom());
}

TEST_F(PagePurchase, ShippingMethodsStandByPriceAndChangePlacesWithTheChosenOne) {
    const auto method = [](const char* code, double price, const char* cost) {
        return Json{{"code", code}, {"name", code}, {"price", price}, {"shipCost", cost}, {"deliveryDays", "3 days"}};
    };
    const Json air = method("air", 2, "US$2.00");
    // The keys give the order van, sea, air, which is not the order of the prices 10, 0, 2. A list
    // sorted by price therefore cannot come about by chance.
    const Json methods{{"a", method("van", 10, "US$10.00")}, {"b", method("sea", 0, "Free")}, {"c", air}};
    const Json fields{{"shipmentInfo", {{"shipmentList", methods}, {"defaultShip", air}}}};
    openWith("1077", fields);
    // While the setting is off the row takes no room, whether it is missing or merely has no
    // height.
    EXPECT_EQ(app.find("ProdShipping") ? app.find("ProdShipping")->height() : 0, 0);
    leave();

    context().remoteConfig->remoteConfigIsShowShipMethod = true;
    openWith("1077", fields);
    EXPECT_EQ(shipping(), "air US$2.00 & 3 days");
    scrollTo(400);
    const double closed = list()->contentSize().height();
    tap("ShippingMethod");
    // Opening the list adds 90 below the chosen method and must not move what she is looking at,
    // so the offset stays 400.
    EXPECT_EQ(list()->contentSize().height(), closed + 90);
    EXPECT_EQ(list()->contentOffset().y(), 400);
    EXPECT_LT(app.find("Shipping-sea")->y(), app.find("Shipping-van")->y());

    tap("Shipping-sea");
    EXPECT_EQ(shipping(), "sea Free & 3 days");
    EXPECT_EQ(list()->contentSize().height(), closed);
    tap("ShippingMethod");
    // The former choice, air at 2, has gone back among the others and stands before van at 10.
    EXPECT_LT(app.find("Shipping-air")->y(), app.find("Shipping-van")->y());
}

TEST_F(PagePurchase, ASnapUpWaitsForItsStartAndThenForTheLogin) {
    shop.withState<DemoCatalog>([](DemoCatalog& catalog) { catalog.find("1047")->secondsToSnapUp = 5; });
    open("1047");
    EXPECT_FALSE(canBuy());
    EXPECT_EQ(shown("ProdStock"), "This deal has not started yet");
    EXPECT_TRUE(app.sees("00 : 00 : 04"));
    // One second went by in open, which is why the countdown reads 4. At 4.9 seconds there is
    // still one stock request; the 0.2 below crosses the start at 5 and brings the second.
    clock.advance(3.9);
    EXPECT_EQ(shop.requests(getStock).count(), 1);

    // Between the two replies the stock alone must not open the sale.
    shop.hold("/index.php?com=detail&t=getPoaInfoRudiro");
    clock.advance(0.2);
    EXPECT_EQ(shop.requests(getStock).count(), 2);
    EXPECT_FALSE(canBuy());
    shop.recover();
    clock.advance(1);
    EXPECT_FALSE(app.find("ProdCountdown"));
    EXPECT_EQ(shown("ProdStock"), text("MSG.MUST.LOGIN"));
    EXPECT_EQ(shown("DetailAddToCartLabel"), text("MENU.LOGIN"));
    tap("DetailAddToCart");
    logInOnScreen();
    EXPECT_EQ(shown("DetailAddToCartLabel"), text("RUSH.TO.BUY"));
}

TEST_F(PagePurchase, AGuestLogsInForASnapUpAlsoWhenItsStockIsNotKnown) {
    shop.withState<DemoCatalog>([](DemoCatalog& catalog) { catalog.find("1047")->secondsToSnapUp = 0; });
    shop.reply(getStock, refusal("No stock today"));
    open("1047");
    EXPECT_EQ(shown("DetailAddToCartLabel"), text("MENU.LOGIN"));
    tap("DetailAddToCart");
    EXPECT_TRUE(app.top<LoginViewController>());
}

TEST_F(PagePurchase, FollowsALoginAndItsEndElsewhere) {
    app.start();
    const struct {
        const char *id, *view;
        QString asGuest, asCustomer;
    } cases[] = {{"1015", "ProdPrice", "US$45.56", "US$38.73"},
                 {"1047", "DetailAddToCartLabel", text("MENU.LOGIN"), text("RUSH.TO.BUY")}};
    shop.withState<DemoCatalog>([](DemoCatalog& catalog) { catalog.find("1047")->secondsToSnapUp = 0; });
    for (const auto& [id, view, asGuest, asCustomer] : cases) {
        // Also while the page or the stock is still asked for.
        for (const char* slow : {"", realTimePart, getStock}) {
            SCOPED_TRACE(QString(id + QString(" ") + slow).toStdString());
            if (*slow) shop.hold(slow);
            open(id);
            if (!*slow) EXPECT_EQ(shown(view), asGuest);
            logIn();
            shop.recover();
            clock.advance(1);
            EXPECT_EQ(shown(view), asCustomer);
            // The app's user, the shop's session and the notification all have to change. The user
            // comes first, so that the page already finds a guest when it is told.
            context().user->becomeGuest();
            KQCloud::get("/index.php?com=login&t=logout");
            Notifications::post(Notify::userLogout);
            clock.advance(1);
            EXPECT_EQ(shown(view), asGuest);
            leave();
        }
    }
}

TEST_F(PagePurchase, UnderAnotherScreenItFollowsALoginOnceSheComesBack) {
    app.start();
    open("1015");
    open("1077");
    logIn();
    // The one request belongs to 1077 on top. The covered 1015 waits, and its own request follows
    // when she comes back, which makes two.
    EXPECT_EQ(shop.requests(getStock).count(), 1);
    leave();
    EXPECT_EQ(shown("ProdPrice"), "US$38.73");
    EXPECT_EQ(shop.requests(getStock).count(), 2);
}

TEST_F(PagePurchase, WhatSheOpensAfterALoginFromItLoadsOnce) {
    app.start();
    open("1077");
    IContext::getCtx()->rootNavController->push(LoginViewController::withAutoBack());
    logInOnScreen();
    app.open<WriteReviewViewController>("1077", "");
    // The login has just ended when this screen opens; it must not take that as a reason to load a
    // second time.
    EXPECT_EQ(shop.requests("/index.php?com=detail&t=canWriteReview").count(), 1);
}

TEST_F(PagePurchase, ASnapUpBeginsForHerAlsoWhenTheShopDoesNotAnswerMeanwhile) {
    QString otherValue;
    shop.withState<DemoCatalog>([&](DemoCatalog& catalog) {
        catalog.find("1047")->secondsToSnapUp = 60;
        otherValue = catalog.find("1047")->options[0].values[1].id;
    });
    startAsCustomer();
    open("1047");
    // Both calls fail, so the new choice has no known stock. The countdown goes on from what was
    // loaded before, and the button offers a reload.
    shop.fail(getStock, 503);
    shop.fail("/index.php?com=detail&t=getPoaInfoRudiro", 503);
    tap("OptionValue" + otherValue);
    EXPECT_TRUE(app.find("ProdCountdown"));
    EXPECT_EQ(shown("DetailAddToCartLabel"), text("RELOAD"));
    shop.recover();
    tap("DetailAddToCart");
    EXPECT_EQ(shown("ProdStock"), "This deal has not started yet");
    EXPECT_FALSE(canBuy());

    shop.drop("*");
    clock.advance(70);
    EXPECT_EQ(shown("ProdStock"), text("MSG.CONNECTION.LOST"));
    // Ten minutes without a further request show that the page does not keep asking while the
    // connection is lost; her tap starts the next attempt.
    const int asked = shop.requests(getStock).count();
    clock.advance(600);
    EXPECT_EQ(shop.requests(getStock).count(), asked);
    shop.recover();
    tap("DetailAddToCart");
    EXPECT_EQ(shown("DetailAddToCartLabel"), text("RUSH.TO.BUY"));
    EXPECT_TRUE(canBuy());
}

TEST_F(PagePurchase, ASnapUpBeginsForHerAlsoWhenTheDeviceHasSlept) {
    shop.withState<DemoCatalog>([](DemoCatalog& catalog) { catalog.find("1047")->secondsToSnapUp = 600; });
    startAsCustomer();
    open("1047");
    // The date jumps by 700 seconds without the seconds in between being run. A countdown that
    // merely counted its ticks would still have nearly 600 to go, so the start has to be judged by
    // the date.
    clock.set(Clock::date().addSecs(700));
    clock.advance(3);
    EXPECT_TRUE(canBuy());
}

class SnapUp : public PagePurchase {
protected:
    // Its second colour costs more.
    void SetUp() override {
        // Changed before the page opens, so the sale has begun and the surcharge is in the prices
        // that it loads.
        shop.withState<DemoCatalog>([this](DemoCatalog& catalog) {
            DemoProduct& product = *catalog.find("1047");
            product.secondsToSnapUp = 0;
            product.options[0].values[1].surcharge = 4.25;
            dearValue = product.options[0].values[1].id;
        });
        startAsCustomer();
        open("1047");
    }

    QString dearValue;
};

TEST_F(SnapUp, TheChoiceOnThePageIsWhatIsPricedAndPaid) {
    const auto heard = make<Heard>(QStringList{Notify::rudiroRefresh.name, Notify::orderListReload.name});
    EXPECT_EQ(shown("ProdPrice"), "US$56.00");
    tap("ShippingMethod");
    tap("Shipping-cnems_cnems");
    // The stock for the dearer value fails, so its price is not confirmed. The next tap on the
    // button asks again instead of buying, and shows 56.00 + 4.25 = 60.25. The tap after that
    // buys, and 60.25 + 3.65 for shipping gives the 63.90 charged.
    shop.fail(getStock, 503);
    tap("OptionValue" + dearValue);
    shop.recover();
    clock.advance(5);
    tap("DetailAddToCart");
    EXPECT_TRUE(shop.requests(buyProduct).isEmpty());
    EXPECT_EQ(shown("ProdPrice"), "US$60.25");
    EXPECT_TRUE(shipping().contains("US$3.65"));

    tap("DetailAddToCart");
    app.web().click("#pay");
    clock.advance(1);
    DemoCharge charge;
    shop.withState<DemoLedger>([&](const DemoLedger& ledger) { charge = ledger.charges.value(0); });
    EXPECT_EQ(charge.amount, "US$63.90");
    ASSERT_TRUE(app.top<OrderDetailViewController>());
    EXPECT_EQ(app.top<OrderDetailViewController>()->orderId(), charge.orderId);
    EXPECT_EQ(heard->names.size(), 2);
    leave();
    EXPECT_TRUE(app.top<ProdDetailNewViewController>());
}

TEST_F(SnapUp, AShippingThatAnotherWarehouseLacksDoesNotComeBackUnasked) {
    const Json cannotShip{{"shipmentInfo", Json{{"shipmentList", Json::list()}}}};
    // In the first round USA has shipping methods of its own, in the second it has none. Both
    // times the choice made for CN is gone on the way back, and the order goes out with airmail.
    for (const bool shipsOthers : {true, false}) {
        // Closes the page that is still open: 1047 from SetUp in the first round, the former 1040
        // in the second.
        leave();
        open("1040");
        if (!shipsOthers) shop.reply(QString(getStock) + "&warehouse=USA", stock("US$38.55", cannotShip));
        for (const char* choice : {"ShippingMethod", "Shipping-cndhl_cndhl", "WarehouseUSA", "WarehouseCN"})
            tap(choice);
        tap("DetailAddToCart");
        EXPECT_EQ(shop.requests(buyProduct).last().param("shipping"), "airmail_airmail");
        leave();
    }
}

// Right to left the methods can only be looked at.
TEST_F(SnapUp, ADearShippingDoesNotFollowHerToWhereSheCannotGiveItUp) {
    for (const char* choice : {"ShippingMethod", "Shipping-cndhl_cndhl"}) tap(choice);
    // An empty screen covers the page while the language changes, so it meets the change when she
    // returns.
    context().rootNavController->push(make<ViewController>(), false);
    adoptLanguage("ar-AR");
    leave();
    clock.advance(1);
    tap("DetailAddToCart");
    EXPECT_EQ(shop.requests(buyProduct).last().param("shipping"), "airmail_airmail");
}

TEST_F(SnapUp, ATapWhileTheShopIsSlowShowsThatSheHasToWait) {
    shop.hold(getStock);
    tap("WarehouseUK");
    tap("DetailAddToCart");
    EXPECT_TRUE(app.find("ProgressOverlay"));
}

TEST_F(SnapUp, WhatSheHasChosenOutlastsThePageThatIsLoadedAnew) {
    QString colour, plug;
    shop.withState<DemoCatalog>([&](DemoCatalog& catalog) {
        QList<DemoFeature>& options = catalog.find("1040")->options;
        colour = options[0].values[2].id;
        plug = options[1].values[2].id;
        options[1].values[2].surcharge = 4.25;
    });
    // The currency changes while another screen covers the page, which makes it load anew on her
    // return.
    const auto comeBackAfterChangeTo = [&](const QString& currency) {
        context().rootNavController->push(make<ViewController>(), false);
        CurrencyHandler::setCurrentCurrency(currency);
        leave();
        clock.advance(1);
    };
    const auto bought = [&] {
        tap("DetailAddToCart");
        const DemoRequest order = shop.requests(buyProduct).last();
        leave();
        return order.param("opt_value") + ' ' + order.param("warehouse") + ' ' + order.param("shipping");
    };
    leave();
    open("1040");
    for (const QString& choice : {"OptionValue" + colour, "OptionValue" + plug, QString("WarehouseUSA"),
                                  QString("ShippingMethod"), QString("Shipping-us_express")})
        tap(choice);
    comeBackAfterChangeTo("EUR");
    comeBackAfterChangeTo("USD");
    // Of this price 4.25 is the plug's surcharge, so it also proves that the plug is still chosen.
    // Without it 34.30 remains, and 34.30 x 0.92 gives the €31.56 below.
    EXPECT_EQ(shown("ProdPrice"), "US$38.55");
    EXPECT_EQ(bought(), "1-" + colour + "|4-" + plug + " USA us_express");

    // The shop no longer has that plug.
    shop.withState<DemoCatalog>([&](DemoCatalog& catalog) { catalog.find("1040")->options[1].values.remove(2); });
    const Json product{{"pid", "1040"}, {"warehouse", "USA"}};
    // The app has the static part of 1040 in its cache, with the old plug in it. The fresh static
    // fields are therefore sent along in the real-time reply, whose values win.
    shop.reply(realTimePart,
               success(KQCloud::get(staticPart, product).result().merge(KQCloud::get(realTimePart, product).result())));
    comeBackAfterChangeTo("EUR");
    EXPECT_EQ(shown("ProdPrice"), "€31.56");
    // The missing plug gives way to another value, while colour, warehouse and shipping stay as
    // she chose them.
    EXPECT_EQ(bought(), "1-" + colour + "|4-401 USA us_express");

    shop.recover();
    open("1017");
    // This tap takes away a tick that is set from the start; the new load must not set it again.
    tap("Accessory9002");
    comeBackAfterChangeTo("USD");
    tap("DetailAddToCart");
    app.tap("SelectorButton");
    EXPECT_FALSE(shop.requests("ajax", "addToCart").last().body.contains("9002"));
}

TEST_F(SnapUp, ACombinationThatTheShopDoesNotSellHasNoPriceAndCannotBeBought) {
    Json codes = KQCloud::get(staticPart, {{"pid", "1047"}}).result()["options_poa"];
    const QString usualValue = codes.firstKey();
    // The first key has to be another value than the dear one, or removing the dear one would take
    // away the value that is meant to remain on sale.
    ASSERT_NE(usualValue, dearValue);
    leave();
    openWith("1047", {{"options_poa", codes.remove(dearValue)}});
    EXPECT_TRUE(canBuy());

    tap("OptionValue" + dearValue);
    EXPECT_FALSE(canBuy());
    EXPECT_EQ(shown("ProdStock"), text("MSG.NO.STOCKS"));
    tap("OptionValue" + usualValue);
    EXPECT_TRUE(canBuy());

    // Chosen while the stock of the former choice is still being asked.
    shop.hold(getStock);
    tap("WarehouseUK");
    tap("OptionValue" + dearValue);
    shop.recover();
    app.settle();
    EXPECT_FALSE(canBuy());
}

TEST_F(SnapUp, ItBecomesHerOrderAlsoWhenTheShopHasEndedHerSessionWhileSheApproves) {
    for (const bool isSummedUp : {true, false}) {
        // The second round gives an empty account summary, so the order has to reach her account
        // without those data as well.
        if (!isSummedUp) shop.reply(Assumed::path("accountSummary"), success(Json::dict()));
        tap("DetailAddToCart");
        // The session ends after the payment page has opened and before she approves, so the app
        // has to log her in again to complete the order.
        shop.endSessions();
        app.web().click("#pay");
        clock.advance(1);
        ASSERT_TRUE(app.top<OrderDetailViewController>());
        shop.withState<DemoCustomers>([id = app.top<OrderDetailViewController>()->orderId()](DemoCustomers& customers) {
            EXPECT_TRUE(customers.find(DemoCustomer::demoEmail)->orders.find(id));
        });
        leave();
        clock.advance(10);
    }
    // From now on the app cannot log her in again.
    shop.withState<DemoCustomers>(
        [](DemoCustomers& customers) { customers.find(DemoCustomer::demoEmail)->password = "elsewhere"; });
    tap("DetailAddToCart");
    shop.endSessions();
    app.web().click("#pay");
    clock.advance(1);
    // The two charges are those of the loop: without a login the third payment is not completed.
    shop.withState<DemoLedger>([](const DemoLedger& ledger) { EXPECT_EQ(ledger.charges.size(), 2); });
}

TEST_F(SnapUp, SheMayGoOnWhileTheShopIsSlowToReserveIt) {
    const std::function<void()> ways[] = {[this] { tap("DetailBackPrevBtn"); }, [this] { open("1003"); },
                                          &RouteHandler::openWishListRight};
    for (const auto& goOn : ways) {
        open("1047");
        shop.hold(buyProduct);
        tap("DetailAddToCart");
        goOn();
        shop.recover();
        clock.advance(1);
        // She has gone on before the reservation came, so its late answer must not open the
        // payment page over what she is looking at.
        EXPECT_TRUE(shop.requests("/cgi-bin/webscr").isEmpty());
    }
    EXPECT_EQ(shop.requests(buyProduct).count(), 3);
}

TEST_F(SnapUp, APaymentThatArrivesAfterThePageWasLeftIsTold) {
    constexpr auto completion = "/index.php?com=shopcart&t=doExpressCheckoutPayment";
    shop.hold(completion);
    tap("DetailAddToCart");
    app.web().click("#pay");
    // She leaves while the completion is unanswered, so the app can only say that the payment is
    // in doubt.
    IContext::getCtx()->rootNavController->popToRoot(false);
    app.tap(text("YES"));
    clock.advance(1);
    EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
    app.tap(text("OK"));
    open("1047");
    tap("DetailAddToCart");
    // Still the first purchase: a tap on the reopened page does not buy again while that payment
    // is open.
    EXPECT_EQ(shop.requests(buyProduct).count(), 1);
    leave();
    shop.release(completion);
    clock.advance(1);
    EXPECT_TRUE(app.sees(text("PAY.ARRIVED")));
}

// The next tap on the page would buy and charge a second piece.
TEST_F(SnapUp, APaymentWhoseAnswerWasLostLeadsToTheOrdersAndNeverReadsAsFailed) {
    const auto expectLedToOrder = [&] {
        clock.advance(1);
        EXPECT_FALSE(app.sees(text("PAY.FAIL")));
        EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
        app.keepPicture("snap-up-in-doubt");
        app.tap(text("OK"));
        EXPECT_EQ(app.top()->className(), "MyOrdersViewController");
    };
    shop.cutShort("/index.php?com=shopcart&t=doExpressCheckoutPayment");
    tap("DetailAddToCart");
    app.web().click("#pay");
    expectLedToOrder();
    DemoLedger ledger;
    shop.withState<DemoLedger>([&](const DemoLedger& kept) { ledger = kept; });
    // The charge was made although its answer did not arrive, so calling the payment failed would
    // be wrong.
    ASSERT_EQ(ledger.charges.size(), 1);
    EXPECT_TRUE(app.sees(ledger.charges[0].orderId));

    // Here the shop completes the payment on a page of its own, which she leaves.
    leave();
    shop.replyWith("/checkoutReturn", DemoReply::page("<script>/* leads on */</script>"));
    tap("DetailAddToCart");
    app.web().go(shop.address("web", "/checkoutReturn?token=T&PayerID=P"));
    app.tap("TopBackBtn");
    app.tap(text("YES"));
    expectLedToOrder();
}

TEST_F(SnapUp, APaymentOfWhichTheShopNamesNoOrderIsTold) {
    // The payment succeeded but without an order to open, so she is told that it arrived and stays
    // on the product page.
    shop.reply("/index.php?com=shopcart&t=doExpressCheckoutPayment", success());
    tap("DetailAddToCart");
    app.web().click("#pay");
    clock.advance(1);
    EXPECT_TRUE(app.sees(text("PAY.ARRIVED")));
    EXPECT_TRUE(app.top<ProdDetailNewViewController>());
}

TEST_F(SnapUp, ARefusalOrACancelLeavesThePageAndLogsNoToken) {
    shop.reply(buyProduct, refusal("Too late"));
    tap("DetailAddToCart");
    EXPECT_TRUE(app.sees("Too late"));
    shop.recover();

    tap("DetailAddToCart");
    const QString token = shop.requests("/cgi-bin/webscr").last().param("token");
    // An empty token would make the search in the log at the end meaningless.
    ASSERT_FALSE(token.isEmpty());
    app.web().click("#cancel");
    clock.advance(1);
    EXPECT_TRUE(app.sees(text("PAY.FAIL")));
    EXPECT_TRUE(app.top<ProdDetailNewViewController>());
    EXPECT_EQ(loggedEvents("Rudiro").size(), 1);
    // The log is sent some time after the event, so the clock has to run before its body can be
    // read.
    clock.advance(10);
    const QByteArray logged = shop.requests("/gelf").last().body;
    EXPECT_TRUE(logged.contains("authcancel"));
    EXPECT_FALSE(logged.contains(token.toUtf8()));

    // The shop's own page says why not.
    tap("DetailAddToCart");
    app.web().go(shop.address("web", "/checkoutReturn?token=spent&PayerID=P"));
    // She is back on the product page at once, with no question and no alert, unlike after a
    // return whose outcome is unknown.
    app.tap("TopBackBtn");
    clock.advance(1);
    EXPECT_TRUE(app.top<ProdDetailNewViewController>());
    EXPECT_FALSE(app.find("Alert"));
}

}  // namespace
