// What a customer changes in the cart, also when the shop refuses it or answers late.

#include <gmock/gmock.h>

#include "app/core/app_envs.h"
#include "cart/cart_requests.h"
#include "checkout/page/place_order_view_controller.h"
#include "home/wishes/wish_handler.h"
#include "product/options/quick_option_selector_view_controller.h"
#include "tests/cart/cart_test.h"
#include "tests/support/logged_events.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/text_field.h"

namespace {

// Shortcuts for tests that tap, type and then look at what was sent. The cart that openCart brings
// has 2 pieces at US$15.00, 3 at US$3.80 and 1 at US$41.10, which makes US$82.50 and 6 pieces. The
// amounts expected below are worked out from these.
class CartChanges : public CartTest {
protected:
    // Clears the field first so that the typed text replaces the old quantity, then confirms. A
    // message that follows is left open, so a caller that expects one has to answer it.
    void typeQuantity(int line, const QString& typed) {
        tap(line, "CartCount");
        app.find<TextField>("CartCountField")->setText("");
        app.type("CartCountField", typed);
        answer("OK");
    }
    AskedRequests asked(const QString& t) { return shop.requests("shopcart", t); }
};

TEST_F(CartChanges, TheStepperChangesQuantityTotalAndBadge) {
    openCart();
    tap(1, "CartPlus");
    EXPECT_EQ(asked("updateCartQty").last().param("quantity"), "4");
    EXPECT_EQ(asked("updateCartQty").last().param("cart_id"), cartIds()[1]);
    // The fourth piece adds 3.80 to 82.50. The badge counts pieces, not lines: 2 + 4 + 1.
    EXPECT_EQ(total(), "US$86.30");
    EXPECT_EQ(badge(), 7);

    tap(0, "CartMinus");
    // The second minus meets a quantity of 1 and sends nothing. So there are two updates in all,
    // one for the plus and one for the first minus, and the total is 86.30 - 15.00.
    tap(0, "CartMinus");
    EXPECT_EQ(shown(0, "CartCount"), "1");
    EXPECT_EQ(total(), "US$71.30");
    EXPECT_EQ(asked("updateCartQty").count(), 2);
    // The only load is the one that opened the cart: a change brings the new amounts by itself,
    // without a reload.
    EXPECT_EQ(asked("getCartProduct").count(), 1);
}

TEST_F(CartChanges, AQuantityIsChangedInTheLinesOwnWarehouseUpToItsNewestLimit) {
    openWith({{"cart_items", Json::list({row("7", {{"warehouse", "UK"}})})}});
    const Json sellingOut = row("7", {{"warehouse", "UK"}, {"qty", 2}, {"limitQty", 2}, {"limitTip", "Two left."}});
    // The answer to the first plus carries a new limit of 2 and its tip. The second plus has to be
    // judged by that limit and not by the one the line was opened with.
    shop.reply(path("updateCartQty"), success(Json{{"cart_items", Json::list({sellingOut})}}));
    tap(0, "CartPlus");
    EXPECT_EQ(asked("updateCartQty").last().param("warehouse"), "UK");
    tap(0, "CartPlus");
    EXPECT_TRUE(app.sees("Two left."));
}

TEST_F(CartChanges, AQuantityThatReachesATierChangesTheLinesPrice) {
    // From 3 pieces on the price falls by 10 percent. The plus makes three, so 15.00 becomes 13.50
    // and the total 40.50 + 11.40 + 41.10 = 93.00.
    shop.withState<DemoCatalog>([](DemoCatalog& catalog) { catalog.find("1004")->tiers = {{1, 0}, {3, 10}}; });
    openCart();
    tap(0, "CartPlus");
    EXPECT_EQ(shown(0, "CartPrice"), "US$13.50");
    EXPECT_EQ(total(), "US$93.00");
}

TEST_F(CartChanges, OnlyWholeNumbersUpToTheLimitAreSent) {
    openCart();
    // The line already has 3 pieces, so 3 and 03 change nothing, and the others are no whole
    // number above zero. None of them may cause a request.
    for (const char* ignored : {"2.5", "-3", "4x", "0", "", "3", "03"}) typeQuantity(1, ignored);
    // 4294967300 is 2^32 + 4. Cut down to 32 bits it would be 4, which is below the limit of 12
    // and would wrongly be sent.
    for (const char* tooMany : {"13", "4294967300"}) {
        typeQuantity(1, tooMany);
        EXPECT_TRUE(app.sees("Only 12 left in stock.")) << tooMany;
        answer("OK");
    }
    EXPECT_EQ(asked("updateCartQty").count(), 0);

    // A leading zero does not make the number octal: 012 is 12, which is exactly the limit and
    // still allowed. 12 x 3.80 = 45.60 and the other two lines give 116.70.
    typeQuantity(1, "012");
    EXPECT_EQ(asked("updateCartQty").last().param("quantity"), "12");
    EXPECT_EQ(total(), "US$116.70");
    // The flag is shared through the context, so it must be down again after this many questions
    // and messages.
    EXPECT_FALSE(IContext::getCtx()->envs->isHasPop);
    tap(1, "CartPlus");
    EXPECT_TRUE(app.sees("Only 12 left in stock."));
    EXPECT_EQ(asked("updateCartQty").count(), 1);
}

TEST_F(CartChanges, NoPieceIsAddedWithWhichAllWouldLoseTheirVipPrice) {
    startAsCustomer();
    // The two pieces that have the VIP price are already in the cart, so the plus asks for a
    // third.
    addToCart("1015", 2);
    app.open<CartViewController>();
    tap(2, "CartPlus");
    EXPECT_TRUE(app.sees("The VIP price holds for 2 pieces at most."));
}

TEST_F(CartChanges, TicksDecideTheTotal) {
    openCart();
    tap(0, "CartSelect");
    EXPECT_EQ(total(), "US$52.50");
    EXPECT_TRUE(app.sees("CHECKOUT(2)"));
    EXPECT_FALSE(isAllTicked());

    app.tap(text("SELECT.ALL"));
    EXPECT_EQ(asked("changeSelected").last().listParam("cart_ids"), cartIds());
    EXPECT_TRUE(isTicked(0));
    EXPECT_EQ(total(), "US$82.50");

    // With all lines ticked the same tap clears them all. The total is then blank rather than
    // zero, and CHECKOUT asks for a choice without asking the shop for an order.
    app.tap("CartSelectAll");
    EXPECT_EQ(total(), "");
    app.tap("CartTopDelete");
    app.tap("CHECKOUT");
    EXPECT_TRUE(app.sees(text("CART.NEED.SELECT.PRODS")));
    EXPECT_EQ(asked("getCartResult").count(), 0);
}

TEST_F(CartChanges, WhatTheShopRefusesIsPutBack) {
    openCart();
    shop.reply(path("updateCartQty"), refusal("Not today"));
    // Holding the refusal makes the moment in between visible: the count is 4 as soon as plus is
    // tapped and goes back to 3 when the shop says no.
    shop.hold(path("updateCartQty"));
    tap(1, "CartPlus");
    EXPECT_EQ(shown(1, "CartCount"), "4");
    shop.release(path("updateCartQty"));
    EXPECT_TRUE(app.sees("Not today"));
    EXPECT_EQ(shown(1, "CartCount"), "3");

    // The reply has a general message as well, but the text in error_tips is the one the customer
    // has to see.
    shop.reply(path("changeSelected"), refusal("No").set("error_tips", "This line is locked"));
    tap(0, "CartSelect");
    EXPECT_TRUE(app.sees("This line is locked"));
    answer("OK");
    EXPECT_TRUE(isTicked(0));

    // No refusal arrives this time, just no answer. Ticks and total have to go back all the same.
    shop.drop(path("changeSelected"));
    app.tap("CartSelectAll");
    EXPECT_TRUE(isAllTicked());
    EXPECT_EQ(total(), "US$82.50");

    shop.reply(path("removeCartItem"), refusal("It stays"));
    tap(0, "CartDelete");
    answer("OK");
    EXPECT_TRUE(app.sees("It stays"));
    EXPECT_EQ(cartIds().size(), 3);

    app.tap("CartCheckout");
    EXPECT_TRUE(app.top<PlaceOrderViewController>()) << "refused requests are no longer waited for";
}

TEST_F(CartChanges, PlusDoesNotMakeTheLargestQuantityNegative) {
    // A limitQty of -1 means no limit, so no stock check stops the plus. One more than INT_MAX
    // overflows an int, which is undefined in C++, so the quantity has to stay where it is.
    openWith({{"cart_items", Json::list({row("a", {{"qty", INT_MAX}, {"limitQty", -1}})})}});
    tap(0, "CartPlus");
    EXPECT_EQ(shop.requests(path("updateCartQty")).last().param("quantity"), "2147483647");
}

TEST_F(CartChanges, AnOvertakenReplyDoesNotBringBackAnOlderCart) {
    openCart();
    shop.hold(path("updateCartQty"));
    tap(1, "CartPlus");
    tap(0, "CartSelect");
    shop.recover();
    app.settle();
    EXPECT_EQ(total(), "US$56.30");
    EXPECT_FALSE(isTicked(0));

    // Now a reload is overtaken by a plus. The list it brings must not undo the fifth piece: 56.30
    // + 3.80 = 60.10.
    shop.hold(path("getCartProduct"));
    app.pull("CartList");
    tap(1, "CartPlus");
    shop.recover();
    app.settle();
    EXPECT_EQ(shown(1, "CartCount"), "5");
    EXPECT_EQ(total(), "US$60.10");

    // The shop looks at the cart before it makes the change, and says so after it.
    const Json before = KQCloud::get(path("getCartProduct"));
    shop.hold(path("updateCartQty"));
    tap(1, "CartPlus");
    // The reload is asked for after the plus and also answered after it, but carries the cart from
    // before, with 5 pieces. Going by the order of requests or answers alone would show 60.10
    // again instead of 63.90 for 6 pieces.
    shop.reply(path("getCartProduct"), before);
    shop.hold(path("getCartProduct"));
    app.pull("CartList");
    shop.recover(path("updateCartQty"));
    app.settle();
    shop.recover();
    app.settle();
    EXPECT_EQ(total(), "US$63.90");
}

TEST_F(CartChanges, AChangeWhoseAnswerIsLostShowsAllTheSame) {
    openCart();
    // The shop makes these changes and only its answers are lost. Putting back the former state,
    // as after a refusal, would therefore show a cart that the shop no longer has.
    for (const char* t : {"updateCartQty", "removeCartItem", "submitEditCartAttr"}) shop.cutShort(path(t));
    tap(1, "CartPlus");
    EXPECT_EQ(shown(1, "CartCount"), "4");
    EXPECT_EQ(total(), "US$86.30");
    tap(2, "CartDelete");
    answer("OK");
    EXPECT_EQ(total(), "US$45.20");

    tap(0, "CartEdit");
    clock.advance(5);
    app.tap("StepperPlus");
    app.tap("SelectorButton");
    clock.advance(6);
    EXPECT_FALSE(app.find("SelectorButton"));
    EXPECT_EQ(total(), "US$60.20");
    EXPECT_EQ(badge(), 7);

    app.tap("CartTopDelete");
    answer("REMOVE");
    EXPECT_TRUE(app.find("CartEmpty"));
    EXPECT_EQ(badge(), 0);
}

TEST_F(CartChanges, ALineThatTheShopNoLongerHasGoesWithTheRefusal) {
    openCart();
    shop.cutShort(path("submitEditCartAttr"));
    // The reload that could make up for the lost answer fails too, so the screen is left with a
    // cart_id that the shop has replaced.
    shop.drop(path("getCartProduct"));
    tap(1, "CartEdit");
    clock.advance(5);
    app.tap("StepperPlus");
    app.tap("39");
    app.tap("SelectorButton");
    clock.advance(6);
    const QStringList stale = cartIds();
    EXPECT_EQ(total(), "US$82.50");

    shop.recover();
    // The plus names the former id and is refused, and with that the screen gets the present line.
    // Its 4 pieces come from the edit, 82.50 + 3.80; had the plus counted as well, the total would
    // be 90.10.
    tap(1, "CartPlus");
    EXPECT_NE(cartIds()[1], stale[1]);
    EXPECT_EQ(total(), "US$86.30");
    EXPECT_EQ(badge(), 7);
}

TEST_F(CartChanges, CartBadgeAndShopAgreeWhenEveryThirdReplyFailsOrIsLate) {
    openCart();
    for (const bool fails : {true, false}) {
        fails ? shop.failEvery(3) : shop.delayEvery(3, 2);
        for (const int line : {0, 1, 2, 1, 0, 1, 2}) tap(line, "CartPlus");
        clock.advance(10);
        shop.recover();

        // What the shop holds once it answers normally again is the measure, so the test need not
        // know which of the taps got through.
        const CartJson atShop{KQCloud::get(path("getCartProduct")).result()};
        EXPECT_EQ(total(), atShop.kq_cart_total_price());
        EXPECT_EQ(badge(), atShop.kq_cart_total_num());
        for (int line = 0; line < 3; ++line)
            EXPECT_EQ(shown(line, "CartCount"), atShop.rows().at(line)["qty"].toText());
    }
    // The two rounds tap plus 14 times on 6 pieces. A badge above 12 needs at least 7 of them to
    // count, so a screen that merely gave up on its changes would not pass.
    EXPECT_GT(badge(), 12);
}

TEST_F(CartChanges, WorkStaysWithItsLineWhenTheCellIsReused) {
    app.start();
    fillCart();
    // Ten lines make the list long enough to scroll, which is when a cell gets another line to
    // show.
    for (const char* id : {"1006", "1007", "1009", "1010", "1013", "1014", "1016"}) addToCart(id);
    app.open<CartViewController>();
    shop.hold(path("updateCartQty"));
    tap(0, "CartPlus");
    tap(0, "CartPlus");
    // The second plus comes while the first is unanswered and is ignored: one request, and a count
    // of 3 instead of 4, also after the answer.
    EXPECT_EQ(asked("updateCartQty").count(), 1);
    for (int line = 1; line < 10; ++line)
        EXPECT_FALSE(part(line, "CartCount")->superview()->isHasRunningSpin()) << line;
    EXPECT_TRUE(part(0, "CartCount")->superview()->isHasRunningSpin());
    EXPECT_EQ(shown(0, "CartCount"), "3");

    const Ref<View> lastCount = part(9, "CartCount");
    const QPointF offset = table()->contentOffset();
    shop.recover();
    app.settle();
    EXPECT_EQ(table()->contentOffset(), offset);
    EXPECT_EQ(lastCount->shownText(), "1");
    EXPECT_EQ(shown(0, "CartCount"), "3");
    EXPECT_FALSE(table()->cellAt(0)->isHasRunningSpin());
}

TEST_F(CartChanges, LinesAreRemovedOnlyAfterTheQuestion) {
    openCart();
    const QStringList ids = cartIds();
    tap(0, "CartDelete");
    answer("CANCEL");
    tap(1, "CartDelete");
    answer("OK");
    EXPECT_EQ(asked("removeCartItem").last().param("cart_ids[]"), ids[1]);
    EXPECT_EQ(cartIds(), (QStringList{ids[0], ids[2]}));
    EXPECT_EQ(total(), "US$71.10");

    app.tap("CartTopDelete");
    answer("REMOVE");
    // Removing the ticked lines numbers the parameters, where the removal of a single line sends
    // cart_ids[].
    EXPECT_EQ(asked("removeCartItem").last().param("cart_ids[1]"), ids[2]);
    EXPECT_TRUE(app.sees(text("LABEL.SHOPCART.EMPTY")));
    EXPECT_FALSE(app.find("CartTopDelete"));
    EXPECT_EQ(badge(), 0);
}

TEST_F(CartChanges, ALineJustUntickedIsNotRemovedWithTheSelected) {
    openCart();
    const QStringList ids = cartIds();
    // The untick is still unanswered when the delete button is tapped. The removal has to follow
    // the ticks on the screen and spare ids[1], and two taps may bring only one question.
    shop.hold(path("changeSelected"));
    tap(1, "CartSelect");
    app.tap("CartTopDelete");
    app.tap("CartTopDelete");
    shop.recover();
    answer("REMOVE");
    EXPECT_EQ(cartIds(), QStringList{ids[1]});
    EXPECT_FALSE(app.sees(text("CART.DELETE.CONFIRM")));
}

TEST_F(CartChanges, TheHeartChangesOnlyWhenTheShopAgrees) {
    openCart();
    const QString outline = part(0, "CartWish")->subviews().first()->shownText();
    // The order matters. The first round ends with the product saved, which the second needs in
    // order to be refused when it takes the product off again.
    for (const bool saves : {true, false}) {
        shop.reply(saves ? "/index.php?com=customer&t=addWishlist" : "/index.php?com=customer&t=deleteWishlist",
                   refusal(saves ? "Cannot save" : "Cannot forget"));
        tap(0, "CartWish");
        EXPECT_TRUE(app.sees(saves ? "Cannot save" : "Cannot forget"));
        // After a refusal the state is that from before the tap: not saved in the first round,
        // still saved in the second.
        EXPECT_EQ(WishHandler::isProdInWish("1004"), !saves);
        EXPECT_EQ(part(0, "CartWish")->subviews().first()->shownText() == outline, saves);

        shop.recover();
        tap(0, "CartWish");
        EXPECT_EQ(WishHandler::isProdInWish("1004"), saves);
        EXPECT_EQ(part(0, "CartWish")->subviews().first()->shownText() == outline, !saves);
        EXPECT_EQ(part(1, "CartWish")->subviews().first()->shownText(), outline);
    }
}

TEST_F(CartChanges, CheckoutWaitsForChangesAlsoForThoseOfAnEarlierCartScreen) {
    openCart();
    shop.hold(path("updateCartQty"));
    tap(1, "CartPlus");
    // The screen that sent the change goes, but the change is still under way. The wait must
    // outlast that screen, or the next one would ask for an order without the fourth piece.
    IContext::getCtx()->rootNavController->pop(false);
    app.settle();
    app.open<CartViewController>();
    app.tap("CartCheckout");
    clock.advance(5);
    EXPECT_EQ(asked("getCartResult").count(), 0);

    shop.recover();
    app.settle();
    EXPECT_EQ(asked("getCartResult").count(), 1);
    EXPECT_TRUE(app.top<PlaceOrderViewController>());
    EXPECT_THAT(loggedEvents("CartV5 Checkout"),
                testing::ElementsAre("CartV5 Checkout_Taped", "CartV5 Checkout_Success"));
}

TEST_F(CartChanges, CheckoutWaitsForALineToBeRemoved) {
    openCart();
    shop.hold(path("removeCartItem"));
    tap(1, "CartDelete");
    answer("OK");
    app.tap("CartCheckout");
    clock.advance(1);
    // An order asked for now could still contain the line that is being removed.
    EXPECT_EQ(asked("getCartResult").count(), 0);
    shop.recover();
    app.waitForScreens();
    EXPECT_TRUE(app.top<PlaceOrderViewController>());
}

TEST_F(CartChanges, AChangeAfterCheckoutWasTappedIsPartOfTheOrder) {
    openCart();
    // This order was asked for before the plus, so its answer lacks the fourth piece. It must not
    // be shown, and the order is asked for again, which makes two requests.
    shop.hold(path("getCartResult"));
    app.tap("CartCheckout");
    tap(1, "CartPlus");
    shop.recover();
    app.waitForScreens();
    EXPECT_TRUE(app.top<PlaceOrderViewController>());
    EXPECT_EQ(asked("getCartResult").count(), 2);
}

TEST_F(CartChanges, ALateOrderDoesNotOpenOverTheNextScreen) {
    openCart();
    shop.hold(path("getCartResult"));
    app.tap("CartCheckout");
    tap(0, "CartPicture");
    app.waitForScreens();
    shop.recover();
    app.waitForScreens();
    EXPECT_EQ(app.top()->className(), "ProdDetailNewViewController");
    app.tap("DetailBackPrevBtn");
    app.waitForScreens();
    // The checkout that was given up must not leave the button waiting for ever.
    app.tap("CartCheckout");
    app.waitForScreens();
    EXPECT_TRUE(app.top<PlaceOrderViewController>());
}

TEST_F(CartChanges, TheOrderAndASheetThatChangesALineAreNeverOpenTogether) {
    openCart();
    shop.hold(path("getCartResult"));
    app.tap("CartCheckout");
    // The quantity question is open when the order arrives, so the order gives way and the cart
    // stays on top.
    tap(1, "CartCount");
    shop.recover();
    clock.advance(1);
    answer("OK");
    ASSERT_TRUE(app.top<CartViewController>());

    // The other way round: the selector still waits for the product's details when CHECKOUT is
    // tapped. Here the order opens, and the details that come late must not put a selector over
    // it.
    shop.hold("/index.php?com=data&t=getDetailDynamic");
    tap(0, "CartEdit");
    app.tap("CartCheckout");
    clock.advance(1);
    shop.recover();
    clock.advance(1);
    EXPECT_TRUE(app.top<PlaceOrderViewController>());
}

TEST_F(CartChanges, AFailedCheckoutSaysWhyAndCanBeTriedAgain) {
    openCart();
    const std::pair<Json, QString> cases[] = {{refusal("Closed for lunch"), "Closed for lunch"},
                                              {success(Json::list()), text("CART.NEED.SELECT.PRODS")}};
    for (const auto& [reply, message] : cases) {
        shop.reply(path("getCartResult"), reply);
        app.tap("CartCheckout");
        EXPECT_TRUE(app.sees(message));
        answer("OK");
        EXPECT_TRUE(app.top<CartViewController>());
    }
}

TEST_F(CartChanges, AnEditedLineKeepsItsPlace) {
    openCart();
    const QStringList ids = cartIds();
    tap(0, "CartEdit");
    clock.advance(1);
    ASSERT_TRUE(app.top<QuickOptionSelectorViewController>());
    app.keepPicture("cart-edit");
    EXPECT_EQ(app.find("SelectorPrice")->shownText(), "US$15.00");
    app.tap("UK");
    app.tap("SelectorButton");
    clock.advance(1);

    EXPECT_EQ(asked("submitEditCartAttr").last().param("cart_id"), ids[0]);
    // The shop gives the edited line a new cart_id. The line cannot be found again by the id that
    // was sent, yet it has to stay first and leave the others alone.
    EXPECT_NE(cartIds()[0], ids[0]);
    EXPECT_EQ(cartIds().mid(1), ids.mid(1));
    EXPECT_EQ(shown(0, "CartCount"), "2");
    EXPECT_TRUE(app.sees("Color:Teal Plug:UK"));

    // As a link does that is opened before the shop has answered.
    tap(0, "CartEdit");
    clock.advance(1);
    app.tap("US");
    shop.hold(path("submitEditCartAttr"));
    app.tap("SelectorButton");
    // The sheet is closed while the edit is unanswered. The answer has to reach the cart without
    // it.
    FormSheet::closeSheetOf(app.top(), false);
    shop.recover();
    clock.advance(1);
    EXPECT_TRUE(app.sees("Color:Teal Plug:US"));
}

TEST_F(CartChanges, AnEditThatIsAnsweredLateLeavesNoFormerAmount) {
    openCart();
    const auto editFirstLine = [&] {
        tap(0, "CartEdit");
        clock.advance(1);
        shop.hold(path("submitEditCartAttr"));
        app.tap("StepperPlus");
        app.tap("SelectorButton");
        // Leaves the selector before the shop has answered, so the edit goes on with no selector
        // on the screen.
        app.tap(text("CANCEL"));
        clock.advance(1);
    };
    const auto answerEdit = [&] {
        shop.recover();
        app.settle();
        clock.advance(1);
    };
    editFirstLine();
    tap(1, "CartPlus");
    answerEdit();
    // The edit was sent before the plus and answered after it, and both count: 45.00 + 15.20 +
    // 41.10.
    EXPECT_EQ(total(), "US$101.30");

    // The shop's answer to CHECKOUT is from before the edit.
    const Json order = KQCloud::get(CartRequests::checkoutPath);
    editFirstLine();
    shop.reply(CartRequests::checkoutPath, order);
    // An edit whose selector was left does not hold up the checkout. The order screen opens with
    // the former amount and has to replace it when the edit is answered.
    app.tap("CartCheckout");
    clock.advance(1);
    ASSERT_TRUE(app.top<PlaceOrderViewController>());
    const QString before = order.path("result.cart_amount").toText();
    EXPECT_TRUE(app.sees(before));
    answerEdit();
    EXPECT_FALSE(app.sees(before));
    EXPECT_TRUE(app.sees(KQCloud::get(CartRequests::checkoutPath).path("result.cart_amount").toText()));
    app.tap("TopBackBtn");
    clock.advance(1);

    // The same where it comes after that to the edit, which tells no amount here.
    for (const bool isLost : {false, true}) {
        // Taken anew in each round, as every edit raises the amount.
        const Json former = KQCloud::get(CartRequests::checkoutPath);
        if (isLost) shop.cutShort(path("submitEditCartAttr"));
        editFirstLine();
        // In the first round a newer change overtakes the edit, in the second the answer to the
        // edit is lost.
        if (!isLost) tap(1, "CartPlus");
        shop.reply(CartRequests::checkoutPath, former);
        shop.hold(CartRequests::checkoutPath);
        app.tap("CartCheckout");
        // Lets the edit go first and the order only with answerEdit, so the outdated order is the
        // last to arrive. The screen must still end at the shop's present amount.
        shop.release(path("submitEditCartAttr"));
        app.settle();
        answerEdit();
        ASSERT_TRUE(app.top<PlaceOrderViewController>());
        EXPECT_TRUE(app.sees(KQCloud::get(CartRequests::checkoutPath).path("result.cart_amount").toText())) << isLost;
        app.tap("TopBackBtn");
        clock.advance(1);
    }
}

}  // namespace
