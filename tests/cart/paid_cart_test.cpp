// The cart behind a payment whose answer never came.

#include "cart/page/cart_table.h"
#include "cart/page/cart_view_controller.h"
#include "tests/payment/payment_test.h"

namespace {

class PaidCart : public PaymentTest {
protected:
    static constexpr auto providerReturn = "/index.php?com=shopcart&t=providerReturn";

    // From the cart to the bank, and to her orders before the shop has said that the cart is paid.
    void payAndLeave() {
        startAsCustomer(paying("GBP"));
        shipTo(DemoAddressBook::inGermany);
        app.open<CartViewController>();
        app.tap("CartCheckout");
        app.waitForScreens();
        choose("sofort");
        placeOrder();
        // Held before she pays, so the answer to her return from the bank is still out when she
        // leaves the web page.
        shop.hold(providerReturn);
        press("pay");
        // With the cart's result lost as well, the app cannot tell whether the payment arrived,
        // and so the message of doubt comes up.
        shop.drop(shopcart("getCartResult"));
        leaveWebPage();
        EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
        app.tap(text("OK"));
        EXPECT_EQ(app.top()->className(), "MyOrdersViewController");
        shop.recover(shopcart("getCartResult"));
    }
    void returnToTheCart() {
        app.tap("TopBackBtn");
        app.waitForScreens();
    }
};

TEST_F(PaidCart, LoadsAnewAsSoonAsItIsSeen) {
    payAndLeave();
    returnToTheCart();
    EXPECT_FALSE(app.sees(text("PAY.IN.DOUBT")));
    EXPECT_TRUE(app.find("CartEmpty"));
}

TEST_F(PaidCart, LoadsAnewAtTheNextTapWhenThatLoadWasLostToo) {
    payAndLeave();
    shop.drop(shopcart("getCartProduct"));
    returnToTheCart();
    // The lost load leaves the two old lines on the page, although the shop has already taken the
    // payment for them.
    ASSERT_EQ(app.find<CartTable>("CartList")->lines().size(), 2);
    shop.recover(shopcart("getCartProduct"));
    app.tap("CartCheckout");
    app.tap(text("OK"));
    EXPECT_TRUE(app.find("CartEmpty"));
    // A single charge shows that the tap on the old lines did not pay for the same cart twice.
    EXPECT_EQ(charges().size(), 1);
}

TEST_F(PaidCart, AnEndedSessionIsNotTakenForAPaymentThatArrived) {
    startAsCustomer(paying("GBP"));
    app.open<CartViewController>();
    app.tap("CartCheckout");
    app.waitForScreens();
    choose("sofort");
    placeOrder();
    press("cancel");
    leaveWebPage();
    returnToTheCart();

    // The password that the app remembers no longer fits, so it cannot quietly renew the ended
    // session and she has to log in by hand.
    shop.withState<DemoCustomers>(
        [](DemoCustomers& all) { all.find(DemoCustomer::demoEmail)->password = "elsewhere"; });
    shop.endSessions();
    app.tap("CartCheckout");
    EXPECT_FALSE(app.sees(text("PAY.IN.DOUBT")));
    app.tap(text("MENU.LOGIN"));
    app.waitForScreens();
    app.type("LoginPass", "elsewhere");
    app.tap("LoginSubmit");
    clock.advance(3);
    ASSERT_TRUE(app.top<CartViewController>());
    // The payment was cancelled, so both lines must still be there after the login. An empty cart
    // would mean that the ended session was read as a paid cart.
    EXPECT_EQ(app.find<CartTable>("CartList")->lines().size(), 2);
}

}  // namespace
