/*
 * Checks the list of saved products, the reminder banner in the cart and the sheet that the banner
 * opens. Each of them moves products back into the cart, and the tests compare the list, the badge
 * and the cart's total afterwards. Most of the work lies in the moments when the shop refuses,
 * answers late or loses its answer after it has done the move. The tests set these up on the path
 * moveTempToCart, and on the list's own load path, before the tap that they concern.
 */
#include "app/core/notify.h"
#include "cart/saved/my_save_for_later_view_controller.h"
#include "cart/saved/save_later_popup_view_controller.h"
#include "cart/saved/saved_product_list.h"
#include "tests/cart/cart_test.h"
#include "toolkit/overlays/form_sheet.h"
#include "user/currency/currency_change.h"
#include "user/user_handler.h"

namespace {

// The demo customer has saved 2 × US$12.30 and then 1 × US$7.60, and keeps 1 × US$41.10 in her cart.
class SavedForLater : public CartTest {
protected:
    void logInAndSave(const QString& language = "en-GB") {
        app.restart({.userDefaults = {{UserKey::language, language}}});
        IContext::getCtx()->user->usermail = DemoCustomer::demoEmail;
        IContext::getCtx()->user->userPwd = DemoCustomer::demoPassword;
        // Logs in with the address and password just put into the context, so both have to be set
        // first.
        UserHandler::autoLogin(false);
        app.settle();
        withCart([](DemoCart& cart) { cart.clear(); });
        offer("1004", 12.3, 0, 50);
        offer("1005", 7.6, 0, 50);
        offer("1077", 41.1, 0, 50);
        addToCart("1004", 2);
        addToCart("1005");
        withCart([](DemoCart& cart) {
            // The loop walks its own copy of the rows, because saveForLater changes the cart from
            // which they came.
            for (const QList<DemoCartRow> rows = cart.rows(); const DemoCartRow& row : rows) cart.saveForLater(row.id);
        });
        // Added after the loop, so it stays in the cart while the other two are on the saved list.
        addToCart("1077");
    }
    void withCart(const std::function<void(DemoCart&)>& change) {
        shop.withState<DemoCustomers>([&](DemoCustomers& all) { change(all.find(DemoCustomer::demoEmail)->cart); });
    }
    void moveFirst() {
        // What was saved last stands first. The first move therefore takes 1 × US$7.60 and the
        // next one 2 × US$12.30.
        app.tap("QuickBuy");
        clock.advance(1);
    }
    int listed() { return app.find<SavedProductList>("SavedList")->count(); }
};

TEST_F(SavedForLater, TheBuyButtonMovesAProductBackUnlessTheShopRefuses) {
    logInAndSave();
    app.open<MySaveForLaterViewController>();
    clock.advance(1);
    app.keepPicture("saved-list");
    EXPECT_TRUE(app.sees("US$7.60"));

    shop.reply(path("moveTempToCart"), refusal("Sold out"));
    moveFirst();
    EXPECT_TRUE(app.sees("Sold out"));
    EXPECT_EQ(listed(), 2);

    shop.recover();
    moveFirst();
    EXPECT_FALSE(app.sees("US$7.60"));
    EXPECT_TRUE(app.sees("US$12.30"));
    // The badge counts pieces and not lines: the one that was kept and the one just moved.
    EXPECT_EQ(badge(), 2);

    // Keeps the move of the last product waiting while she leaves the page, so its answer finds
    // the page gone. The badge must still rise by two pieces, from 2 to 4.
    shop.hold(path("moveTempToCart"));
    moveFirst();
    app.top<KelbViewController>()->doBackPrev();
    app.waitForScreens();
    shop.recover();
    app.settle();
    EXPECT_EQ(badge(), 4) << "the count follows after the page has gone";
}

TEST_F(SavedForLater, PricesFollowAChangeOfCurrency) {
    logInAndSave();
    app.open<MySaveForLaterViewController>();
    app.open<CartViewController>();
    // The currency changes while the cart lies over the saved list, so the list has to take up the
    // new prices although it is not in front.
    changeCurrencyLocally("EUR");
    app.swipeBack();
    app.settle();
    EXPECT_TRUE(app.seesPart("€"));
    EXPECT_FALSE(app.seesPart("US$"));
}

TEST_F(SavedForLater, AMovedProductShowsInTheCartBelowThePage) {
    logInAndSave();
    app.open<CartViewController>();
    const auto moveOne = [this] {
        app.open<MySaveForLaterViewController>();
        clock.advance(1);
        moveFirst();
        app.tap("TopBackBtn");
        clock.advance(2);
    };
    moveOne();
    // 41.10 + 7.60 = 48.70, so the cart below has loaded again after the move.
    EXPECT_EQ(total(), "US$48.70");

    // The shop carries out this move but its answer is lost. The list must find out by loading
    // anew, and the total becomes 48.70 + 2 × 12.30 = 73.30.
    shop.cutShort(path("moveTempToCart"));
    app.open<MySaveForLaterViewController>();
    clock.advance(1);
    moveFirst();
    EXPECT_EQ(listed(), 0) << "the shop has moved it, though its answer was lost";
    app.tap("TopBackBtn");
    clock.advance(2);
    EXPECT_EQ(total(), "US$73.30");
}

TEST_F(SavedForLater, WhatWasMovedWithoutAnAnswerIsNotCalledSoldOutAtTheNextTap) {
    logInAndSave();
    app.open<MySaveForLaterViewController>();
    clock.advance(1);
    shop.cutShort(path("moveTempToCart"));
    // The list's reload is lost too, so the page goes on showing a product that the shop has
    // already moved.
    shop.drop(SavedProductList::loadPath);
    moveFirst();
    EXPECT_TRUE(app.sees("US$7.60"));
    clock.advance(5);

    shop.recover();
    // Asks again for the product that has already gone. It has to leave the list without an error,
    // and a badge of 2 shows that it was not added a second time.
    moveFirst();
    EXPECT_FALSE(app.sees("US$7.60"));
    EXPECT_FALSE(app.sees("We do not have that many in stock."));
    EXPECT_EQ(listed(), 1);
    EXPECT_EQ(badge(), 2);
}

TEST_F(SavedForLater, AProductStaysWhenTheShopHasEndedTheSession) {
    logInAndSave();
    app.open<MySaveForLaterViewController>();
    clock.advance(1);
    shop.endSessions();
    moveFirst();
    EXPECT_EQ(listed(), 2);
}

TEST_F(SavedForLater, AFailedRefreshKeepsTheListAndAPictureWithoutSizeIsSquare) {
    // A picture of 0 × 0 gives no ratio to lay out by. Its frame is compared with that of a 300 ×
    // 300 picture, which is square.
    const Json sizeless = row("1", {}, {{"image_width", 0}, {"image_height", 0}})["product"];
    const Json square = row("2", {}, {{"image_width", 300}, {"image_height", 300}})["product"];
    shop.reply(SavedProductList::loadPath, success(Json::list({sizeless, square})));
    app.open<MySaveForLaterViewController>();
    const auto list = app.find<SavedProductList>("SavedList");
    EXPECT_EQ(list->frameOf(0).size(), list->frameOf(1).size());

    shop.reply(SavedProductList::loadPath, refusal("Try later"));
    app.pull("SavedList");
    EXPECT_TRUE(app.sees("Try later"));
    EXPECT_EQ(listed(), 2);

    // Unlike the refusal before it, this is a proper answer with nothing in it, so here the list
    // does give up its two products.
    shop.reply(SavedProductList::loadPath, success(Json::list()));
    app.pull("SavedList");
    EXPECT_TRUE(EmptyView::of(list)->isShown());
}

TEST_F(SavedForLater, TheReminderComesOnceAndNotForAGuest) {
    openCart();
    EXPECT_EQ(shop.requests(SavedProductList::loadPath).count(), 0);

    logInAndSave("ar-AR");
    // Held so that the saved products arrive when another screen already lies over the cart.
    shop.hold(SavedProductList::loadPath);
    app.open<CartViewController>();
    app.open<KelbViewController>();
    shop.recover();
    clock.advance(1);
    EXPECT_FALSE(app.find("SaveLaterBanner")) << "over what she has gone on to";
    app.open<CartViewController>();
    clock.advance(1);
    app.keepPicture("saved-banner");
    app.tap(text("CART.SAVE.LATER.NOW"));
    clock.advance(1);
    app.keepPicture("saved-sheet-ar");
    // Counted before the sheet is closed: closing it without a move must not make the cart load
    // again.
    const auto loads = shop.requests("shopcart", "getCartProduct").count();
    answer("DONE");
    EXPECT_EQ(shop.requests("shopcart", "getCartProduct").count(), loads) << "nothing was moved";

    app.open<CartViewController>();
    // The cart has been opened three times for two loads. A reminder that came too late to be
    // shown does not use up its turn, but one that was shown does.
    EXPECT_EQ(shop.requests(SavedProductList::loadPath).count(), 2);
    EXPECT_FALSE(app.find("SaveLaterBanner"));
}

TEST_F(SavedForLater, TheReminderGoesWithTheLogout) {
    logInAndSave();
    app.open<CartViewController>();
    clock.advance(1);
    ASSERT_TRUE(app.find("SaveLaterBanner"));
    Notifications::post(Notify::userLogout);
    clock.advance(1);
    EXPECT_FALSE(app.find("SaveLaterBanner"));
}

TEST_F(SavedForLater, TheSheetShrinksClosesAfterTheLastAndTheCartFollows) {
    logInAndSave("de-DE");
    app.open<CartViewController>();
    clock.advance(1);
    app.tap(text("CART.SAVE.LATER.NOW"));
    clock.advance(1);
    app.keepPicture("saved-sheet-de");
    const Ref<FormSheet> sheet = FormSheet::of(app.top());
    // The lower edge of the sheet, from its top inset and height. It must stay where it is while
    // the sheet gets shorter, so the top has to move down by as much as the height shrinks.
    const double height = sheet->size().height(), bottom = *sheet->topInset() + height;
    moveFirst();
    EXPECT_LT(sheet->size().height(), height);
    EXPECT_EQ(*sheet->topInset() + sheet->size().height(), bottom);

    clock.advance(3);
    moveFirst();
    EXPECT_FALSE(sheet->isOpen());
    // The product that was kept and the two that were moved, each with a line of its own.
    EXPECT_EQ(cartIds().size(), 3);
    EXPECT_EQ(total(), "US$73.30");
}

TEST_F(SavedForLater, TheSheetCanBeClosedWhileAMoveWaitsAndTheCartFollows) {
    logInAndSave();
    app.open<CartViewController>();
    clock.advance(1);
    answer("CART.SAVE.LATER.NOW");
    shop.hold(path("moveTempToCart"));
    moveFirst();
    // A point near the top of the screen, above the sheet, so the tap closes it while the move
    // still waits.
    app.tapAt({180, 40});
    clock.advance(1);
    EXPECT_FALSE(app.find("FormSheet"));
    shop.recover();
    clock.advance(4);
    EXPECT_EQ(total(), "US$48.70");

    // The two work together: the answer waits until release and is then lost. By that time she has
    // left the page, and she must still be told.
    shop.cutShort(path("moveTempToCart"));
    shop.hold(path("moveTempToCart"));
    app.open<MySaveForLaterViewController>();
    clock.advance(1);
    moveFirst();
    app.tap("TopBackBtn");
    clock.advance(1);
    shop.release(path("moveTempToCart"));
    app.settle();
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
}

}  // namespace
