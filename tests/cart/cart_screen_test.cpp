/*
 * Opens the cart against a simulated shop and checks what the customer sees: lines, amounts,
 * notices, the empty cart and the layout. A new cart reaches the screen in two ways, by a load
 * from the shop, which a pull, a return or a notification can start, or inside a notification, and
 * is then merged into the lines already shown. The tests set or hold the shop's replies before the
 * step that asks for them, and let the clock run or the app settle before they look. Small carts
 * with one-letter ids serve where order and identity matter, the filled cart where amounts do.
 */
#include <gmock/gmock.h>

#include "analytics/recommend_tracker.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/net/kq_cloud.h"
#include "cart/cart_requests.h"
#include "cart/page/cart_bottom_bar.h"
#include "home/home_view_controller.h"
#include "home/menu/menu_key.h"
#include "payment/payment.h"
#include "platform/device/device.h"
#include "platform/queues/clock.h"
#include "tests/cart/cart_test.h"
#include "tests/support/logged_events.h"
#include "tests/support/sight.h"
#include "toolkit/controls/pull_to_refresh.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/window/phone_screen.h"
#include "user/currency/currency_change.h"
#include "user/language/language_handler.h"

namespace {

// Helpers to build a cart from ids alone, to hand it to the open screen, and to count loads, so
// that one too many is noticed as well as one too few.
class CartScreen : public CartTest {
protected:
    // The name of a row follows its id, as in Thing a for a, so a test can compare the ids and the
    // texts on the screen separately. No ids give an empty cart.
    static Json cartOf(const QStringList& ids) {
        Json rows = Json::list();
        for (const QString& id : ids) rows.append(row(id));
        return {{"cart_items", rows}};
    }
    // Hands over a cart without a request to the shop, wrapped like a successful reply. The clock
    // then runs on so that the change is on the screen when the test looks.
    void postState(const Json& cart) {
        Notifications::post(Notify::cartProdsState, success(cart));
        clock.advance(1);
    }
    // Adds up the offsets of visible children recursively and returns the lowest edge in the
    // view's own coordinates. It starts from the view's height, so the result equals that height
    // when nothing sticks out: in a cell 60 high, a child at 50 that is 20 high gives 70.
    static double lowestPartOf(const Ref<View>& view) {
        double lowest = view->height();
        for (const Ref<View>& child : view->subviews())
            if (!child->hidden()) lowest = std::max(lowest, child->y() + lowestPartOf(child));
        return lowest;
    }
    int loads() { return int(shop.requests("shopcart", "getCartProduct").count()); }
};

TEST_F(CartScreen, ItShowsEachLinesPricesAndTheTotalInTheCustomersCurrency) {
    openCart();
    EXPECT_EQ(shown(0, "CartPrice"), "US$15.00");
    EXPECT_EQ(shown(0, "CartSrcPrice"), "US$20.00");
    EXPECT_EQ(shown(1, "CartPrice"), "US$3.80");
    EXPECT_EQ(shown(1, "CartSrcPrice"), "");
    EXPECT_EQ(shown(1, "CartCount"), "3");
    EXPECT_EQ(total(), "US$82.50");
    EXPECT_TRUE(isAllTicked());
    EXPECT_EQ(badge(), 6);

    app.restart({.userDefaults = {{UserKey::currency, "EUR"}}});
    app.open<CartViewController>();
    EXPECT_EQ(shown(0, "CartPrice"), "€13.80");
    // The rate here is 0.92, and the unit price is rounded before it is multiplied: 2 x 13.80 + 3
    // x 3.50 + 37.81 = 75.91. Converting the total of 82.50 at once would give 75.90.
    EXPECT_EQ(total(), "€75.91");
}

TEST_F(CartScreen, TheFloatingCartAndItsMenuKeyOpenIt) {
    app.start();
    app.tap("BottomCart");
    EXPECT_TRUE(app.top<CartViewController>());
    // Nothing was put in the cart, so it offers this button, which leads away from it. The menu
    // key then has to open the cart anew.
    app.tap(text("GO.SHOPPING"));
    app.waitForScreens();
    Notifications::post(Notify::centerNavTo, MenuKeyOrWishGroup(Json(MenuKey::cart)));
    clock.advance(1);
    EXPECT_TRUE(app.top<CartViewController>());
}

// There the next screen has the button that places the order.
TEST_F(CartScreen, ASecondTapOnCheckoutPlacesNoOrder) {
    startAsCustomer();
    addToCart("1015");
    app.open<CartViewController>();
    PhoneScreen::open();
    // The point is taken once, while the cart is on top. The later clicks go to the same place in
    // the window, whatever screen lies there by then.
    const QPointF place = aimAt("CartCheckout")->point;
    const auto click = [&] {
        clickWindow(place, Clock::monotonic());
        app.waitForScreens();
    };
    click();
    click();
    EXPECT_EQ(app.top()->className(), "PlaceOrderViewController");

    // She goes on while that screen waits for the fee of cash on delivery.
    clock.advance(1);
    // The click under the overlay must do nothing, and neither may the one right after it has
    // gone, when the customer may still be tapping.
    const auto wait = ProgressOverlay::show(app.top()->view());
    click();
    clock.advance(1);
    wait->hide();
    Notifications::post(Notify::codChoose, KQCloud::get(CartRequests::checkoutPath));
    click();
    EXPECT_EQ(app.top()->className(), "PlaceOrderViewController");

    // Once a moment has passed, the same click counts, so the button is blocked only for a short
    // time.
    clock.advance(1);
    click();
    EXPECT_NE(app.top()->className(), "PlaceOrderViewController");
}

TEST_F(CartScreen, AChangedCartIsMergedByCartId) {
    const std::pair<QString, QString> cases[] = {{"cba", "abc"},   {"acx", "axc"}, {"xb", "bx"},
                                                 {"xabc", "abcx"}, {"ca", "ac"},   {"yxab", "abyx"}};
    openWith(cartOf({"a", "b", "c"}));
    for (const auto& [sent, expected] : cases) {
        // The pull loads a, b and c again, so each case starts from abc and not from the result of
        // the one before.
        app.pull("CartList");
        postState(cartOf(sent.split("", Qt::SkipEmptyParts)));
        // Lines that stay keep their order whatever order the shop sends: cba remains abc. With
        // acx the new x takes the place that b left, giving axc; with xabc no place is free and x
        // goes to the end.
        EXPECT_EQ(cartIds().join(""), expected);
        EXPECT_EQ(shown(1, "CartName"), "Thing " + expected.mid(1, 1));
    }
    // The way to the empty cart and back has to work on the same open screen, without a load.
    postState(cartOf({}));
    EXPECT_TRUE(app.find("CartEmpty"));
    postState(cartOf({"z"}));
    EXPECT_TRUE(app.sees("Thing z"));
}

TEST_F(CartScreen, AMergeTouchesOnlyWhatDiffersAndMakesRoomForATip) {
    openWith(cartOf({"a", "b"}));
    // Kept to compare identity: the merge must leave this very cell in place and only move it down
    // when the line above grows.
    const Ref<Cell> untouched = table()->cellAt(1);
    const double top = untouched->y();
    // The product in this row carries just the new price. The name checked below has to come from
    // the line as it was before.
    const Json changed = row("a", {{"qty", 4}, {"addition_tips", "One more for free shipping"}, {"warehouse", "UK"}})
                             .set("product", {{"format_final_price", "US$1.70"}});
    postState({{"cart_items", Json::list({changed, row("b")})}});
    EXPECT_EQ(table()->cellAt(1), untouched);
    EXPECT_GT(untouched->y(), top);
    EXPECT_TRUE(app.sees("One more for free shipping"));
    EXPECT_EQ(shown(0, "CartName"), "Thing a");
    EXPECT_EQ(shown(0, "CartPrice"), "US$1.70");

    // The selector gets its start values from the merged line, so it must see the new quantity and
    // warehouse, the latter under the key cart_warehouse.
    const Json forSelector = table()->lines()[0]->row().productForEditing();
    EXPECT_EQ(forSelector["quantity"], 4);
    EXPECT_EQ(forSelector["cart_id"], "a");
    EXPECT_EQ(forSelector["cart_warehouse"], "UK");

    // This cart has no tip any more. The merge has to remove what is no longer sent and give back
    // the room, so that line b returns to its first position.
    postState(cartOf({"a", "b"}));
    EXPECT_EQ(untouched->y(), top);
    EXPECT_FALSE(app.sees("One more for free shipping"));
}

TEST_F(CartScreen, SoldOutAndInvalidLinesCannotBeTicked) {
    // Three kinds of line: a limit of 0 is sold out, valid false is invalid, and a limit of -1 is
    // none at all. An empty text in valid does not make the line invalid, as its plus is sent with
    // 501.
    openWith({{"cart_items", Json::list({row("a", {{"limitQty", 0}, {"limitTip", "None left"}}),
                                         row("b", {{"selected", 0}}, {{"valid", false}}),
                                         row("c", {{"limitQty", -1}, {"qty", 500}}, {{"valid", ""}})})}});
    EXPECT_TRUE(part(0, "CartSelect")->hidden());
    EXPECT_FALSE(part(0, "CartSoldOut")->hidden());
    tap(0, "CartPlus");
    EXPECT_TRUE(app.sees("None left"));
    answer("OK");

    tap(1, "CartSelect");
    EXPECT_FALSE(isTicked(1));
    EXPECT_EQ(app.texts().count(text("CART.PROD.INVALID")), 1);
    // The tap on the invalid line is answered on the screen alone, and the shop is not asked to
    // tick it.
    EXPECT_EQ(shop.requests("shopcart", "changeSelected").count(), 0);

    tap(2, "CartPlus");
    EXPECT_EQ(shop.requests("shopcart", "updateCartQty").last().param("quantity"), "501");
}

TEST_F(CartScreen, AClosedNoticeStaysAwayUntilTheShopSendsAnother) {
    // Each call opens another cart screen, so a notice that was closed has to be remembered beyond
    // the screen it was closed on.
    const auto openWithNotice = [&](const char* id, const char* hides) {
        const Json notice{{"notices_id", id}, {"content", "Holidays"}, {"tapThenHide", hides}};
        shop.reply(path("getCartProduct"), success(cartOf({"a"}).set("notics", Json::list({notice}))));
        app.open<CartViewController>();
    };
    openWithNotice("7", "0");
    app.tap("Holidays");
    clock.advance(1);
    // With tapThenHide at 0 the tap leaves the notice, and the list starts below it. After
    // closing, the list has to grow up to the top and still end at the bar, not just move.
    EXPECT_EQ(table()->y(), app.find("CartNotice")->bottom());
    app.tap("CartNoticeClose");
    clock.advance(1);
    EXPECT_EQ(table()->y(), 0);
    EXPECT_EQ(table()->bottom(), app.find("CartBar")->y());

    openWithNotice("7", "0");
    EXPECT_FALSE(app.sees("Holidays"));
    // Another id counts as a new notice although the text is the same. With tapThenHide at 1 a tap
    // is enough to make it go.
    openWithNotice("8", "1");
    app.tap("Holidays");
    clock.advance(1);
    EXPECT_FALSE(app.sees("Holidays"));
}

TEST_F(CartScreen, ANoticeOpensItsLink) {
    const Json notice{{"content", "Holidays"}, {"image", "ic_wish2"}, {"link", "kelbrin://prod-1001"}};
    openWith(cartOf({"a"}).set("notics", Json::list({notice})));
    app.keepPicture("cart-notice");
    app.tap("Holidays");
    clock.advance(1);
    EXPECT_EQ(app.top()->className(), "ProdDetailNewViewController");
}

TEST_F(CartScreen, WhatWasAddedElsewhereShowsOnReturnAndAFailedReloadKeepsTheCart) {
    openCart();
    app.open<KelbViewController>();
    addToCart("1006");
    Notifications::post(Notify::cartProdsDirty, {});
    // While another screen covers the cart, the message only marks it as outdated. The load comes
    // on return, which makes two, and the list then scrolls to its end, where the new line is.
    EXPECT_EQ(loads(), 1);
    app.tap("TopBackBtn");
    clock.advance(2);
    EXPECT_EQ(cartIds().size(), 4);
    EXPECT_NEAR(table()->contentOffset().y(), table()->maxOffset().y(), 1);

    app.tap("CartTopWish");
    clock.advance(1);
    addToCart("1007");
    Notifications::post(Notify::cartProdsDirty, {});
    app.tapAt({10, 400});
    clock.advance(2);
    EXPECT_EQ(cartIds().size(), 5);
    EXPECT_EQ(loads(), 3);

    // A failed reload shows the message and leaves the five lines. The sixth is not forgotten: the
    // next return to the cart loads again and brings it.
    shop.reply(path("getCartProduct"), refusal("Try later"));
    addToCart("1009");
    Notifications::post(Notify::cartProdsReload);
    clock.advance(1);
    EXPECT_TRUE(app.sees("Try later"));
    EXPECT_EQ(cartIds().size(), 5);

    shop.recover();
    app.open<KelbViewController>();
    app.tap("TopBackBtn");
    clock.advance(2);
    EXPECT_EQ(cartIds().size(), 6);

    // As after another address at the checkout.
    table()->setContentOffset({0, 40});
    app.open<KelbViewController>();
    Notifications::post(Notify::cartProdsDirty, Json());
    const int before = loads();
    app.tap("TopBackBtn");
    clock.advance(2);
    EXPECT_EQ(loads(), before + 1);
    // Nothing was added this time, so the reload must leave the list where the customer had
    // scrolled it.
    EXPECT_EQ(table()->contentOffset().y(), 40);
}

TEST_F(CartScreen, AChangeWhileItLoadsMakesItLoadOnceMoreAndASingleLoadFollowsSeveral) {
    app.start();
    fillCart();
    // The product is added while the first load is still unanswered, so that answer may lack it.
    // One more load has to follow, which makes two and four lines.
    shop.hold(path("getCartProduct"));
    app.open<CartViewController>();
    addToCart("1006");
    Notifications::post(Notify::cartProdsDirty, {});
    shop.recover();
    app.settle();
    EXPECT_EQ(cartIds().size(), 4);
    EXPECT_EQ(loads(), 2);

    addToCart("1007");
    Notifications::post(Notify::cartProdsDirty, Json());
    // Two requests to reload in a row are served by a single load, the third.
    Notifications::post(Notify::cartProdsReload);
    app.settle();
    EXPECT_EQ(cartIds().size(), 5);
    EXPECT_EQ(loads(), 3);

    // Let go while a load that another screen has asked for is under way.
    shop.hold(path("getCartProduct"));
    Notifications::post(Notify::cartProdsReload);
    // The pull joins a load that it did not start. Its spinner still has to stop when that load
    // ends.
    PullToRefresh::of(table())->trigger();
    shop.recover();
    app.settle();
    EXPECT_FALSE(PullToRefresh::of(table())->isLoading());
}

TEST_F(CartScreen, WhatComesWhileTheShopIsAskedWhetherAnEmptyCartIsHersShows) {
    startAsCustomer();
    const QString whoSheIs = Assumed::path("accountSummary");
    shop.reply(path("getCartProduct"), success(cartOf({})));
    // The empty cart has arrived, but the account question behind it is held. The cart that comes
    // meanwhile must not be lost or covered when that question is answered.
    shop.hold(whoSheIs);
    app.open<CartViewController>();
    shop.reply(path("getCartProduct"), success(cartOf({"a"})));
    Notifications::post(Notify::cartProdsDirty, {});
    shop.release(whoSheIs);
    app.settle();
    EXPECT_TRUE(app.sees("Thing a"));
}

TEST_F(CartScreen, ALoginOnAScreenAboveBringsTheAccountsCart) {
    openCart();
    app.open<KelbViewController>();
    logIn();
    app.tap("TopBackBtn");
    clock.advance(2);
    // The account's cart is read from the shop and compared as a whole, so the test does not
    // depend on what the account had in it.
    const CartJson ofAccount{KQCloud::get(path("getCartProduct")).result()};
    EXPECT_EQ(cartIds(), ofAccount.kq_all_cart_ids());
    EXPECT_EQ(total(), ofAccount.kq_cart_total_price());
}

TEST_F(CartScreen, ItFollowsACurrencyThatAPaymentPageHasSetOrTheShopAgreesToLate) {
    openCart();
    app.open<KelbViewController>();
    // The currency changes on the phone alone while the cart is covered, so the cart has to notice
    // it on return. The second change comes while the cart is on top and follows the notification.
    changeCurrencyLocally("EUR");
    app.tap("TopBackBtn");
    clock.advance(2);
    EXPECT_EQ(total(), "€75.91");

    changeCurrencyLocally("USD");
    Notifications::post(Notify::reloadIndex);
    app.settle();
    EXPECT_EQ(total(), "US$82.50");
}

TEST_F(CartScreen, WhatAPaymentHasTakenGoesThoughItsPageHasGone) {
    openCart();
    shop.reply(path("getCartProduct"), success(Json::list()));
    // The Payment is a temporary and is gone at the end of this statement. Emptying the cart must
    // therefore not depend on it.
    Payment().succeed({});
    clock.advance(1);
    EXPECT_TRUE(app.find("CartEmpty"));
}

TEST_F(CartScreen, AFailedFirstLoadShowsNeitherLinesNorAnEmptyCart) {
    shop.reply(path("getCartProduct"), refusal("Try later"));
    app.open<CartViewController>();
    EXPECT_TRUE(app.sees("Try later"));
    // A failure is neither loading nor empty. Showing the empty cart here would tell the customer
    // that her lines are gone.
    for (const char* missing : {"PageLoading", "CartBar", "CartEmpty"}) EXPECT_FALSE(app.find(missing)) << missing;
}

TEST_F(CartScreen, AnEmptyCartRecommendsByTheLatestCategories) {
    const QString recommendations = "/index.php?com=index&t=showRecommendation";
    app.start();
    // One view for each category gives them equal ranks, so the test compares the parts of
    // cate_like without regard to their order.
    for (const char* id : {"1729", "2197", "2162"})
        RecommendTracker::sharedInstance()->increaseCateRanksCountSync(id, TrackView);
    shop.reply(recommendations, success(Json::list({row("1004", {}, {{"format_final_price", "US$6.40"}})["product"]})));
    app.open<CartViewController>();
    EXPECT_THAT(shop.requests(recommendations).last().param("cate_like").split('|'),
                testing::UnorderedElementsAre("1729,6", "2197,6", "2162,6"));
    EXPECT_TRUE(app.sees("US$6.40"));
    app.tap("StripPicture");
    EXPECT_EQ(app.top()->className(), "ProdDetailNewViewController");
    EXPECT_EQ(loggedEvents("CartV5 NoData").size(), 1);

    // Without recommendations the heading must go as well, while the button to the shop keeps
    // working.
    shop.fail(recommendations, 503);
    app.waitForScreens();
    app.open<CartViewController>();
    EXPECT_FALSE(app.sees(text("JUST.FOR.YOU")));
    app.tap(text("GO.SHOPPING"));
    EXPECT_TRUE(app.top<HomeViewController>());
}

TEST_F(CartScreen, NoTotalTouchesTheTextBesideIt) {
    app.start();
    for (const QString& language : LanguageHandler::getLanguageKeys()) {
        KQLanguage::setLanguage(language);
        for (const char* amount : {"US$7.99", "US$27.99", "US$68.49", "US$127.99", "US$1,127.99"}) {
            // The bar is built on its own, without a screen. Only the formatted text changes from
            // round to round, as its width is what can collide.
            const auto bar = make<CartBottomBar>(CartJson{{{"format_total_price", amount}, {"total_price", 1}}});
            const QRectF total = findIn(bar, "CartTotal")->frame();
            EXPECT_EQ(findIn(bar, "CartTotal")->shownText(), amount);
            for (const Ref<View>& view : bar->subviews())
                if (view.as<Label>() && view->frame() != total)
                    EXPECT_FALSE(view->frame().intersects(total.adjusted(-4, 0, 4, 0)))
                        << qPrintable(language) << amount;
        }
    }
}

TEST_F(CartScreen, NoAmountOrButtonIsCutOffOrOverlapped) {
    const std::tuple<QString, QString, QSizeF> cases[] = {{"en-GB", "USD", {375, 667}},
                                                          {"de-DE", "IDR", {320, 568}},
                                                          {"ar-AR", "AED", {375, 667}},
                                                          {"fr-FR", "EUR", {768, 1024}}};
    QStringList filled;
    for (const auto& [language, currency, size] : cases) {
        SCOPED_TRACE(qPrintable(language));
        app.restart({.device =
                         [size = size](Device& device) {
                             device.portraitSize = size;
                             if (size.width() > 700) device.kind = Device::Kind::Pad;
                         },
                     .userDefaults = {{UserKey::language, language}, {UserKey::currency, currency}}});
        // The cart outlives the restart, so the lines of the round before are removed first. In
        // the first round the list is empty.
        KQCloud::post(path("removeCartItem"), {{"cart_ids", filled}}, true, {});
        app.open<CartViewController>();
        clock.advance(1);
        app.keepPicture("cart-empty-" + language);
        offer("1003", 89, 30, 4);
        offer("1020", 5, 10, 1);
        for (const char* id : {"1001", "1003", "1020", "1012", "1002"}) addToCart(id);
        offer("1020", 5, 10, 0);
        app.open<CartViewController>();
        clock.advance(1);
        app.keepPicture("cart-" + language);
        filled = cartIds();

        const Ref<View> bar = app.find("CartBar");
        QList<Ref<View>> labels = bar->subviews();
        labels << part(0, "CartPrice") << part(0, "CartSrcPrice");
        // as_const keeps the loop from detaching the shared QList, which would copy it.
        for (const Ref<View>& view : std::as_const(labels)) {
            const auto label = view.as<Label>();
            if (!label) continue;
            EXPECT_FALSE(label->isCutOff()) << qPrintable(label->text());
            // Neighbours at most 1 high, such as thin lines, may cross a label. Anything higher
            // must not touch its frame.
            for (const Ref<View>& other : label->superview()->subviews())
                if (other != view && other->height() > 1)
                    EXPECT_FALSE(label->frame().intersects(other->frame())) << qPrintable(label->text());
        }
        for (int line = 0; line < filled.size(); ++line) {
            // Called only for its effect: it brings the line on the screen, so that cellAt has a
            // cell to measure.
            part(line, "CartDelete");
            EXPECT_LE(lowestPartOf(table()->cellAt(line)), table()->cellAt(line)->height()) << line;
        }
        tap(4, "CartCount");
        app.keepPicture("cart-count-" + language);
    }
}

}  // namespace
