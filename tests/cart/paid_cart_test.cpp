// The cart behind a payment whose answer never came.

#include "cart/page/cart_table.h"
#include "cart/page/cart_view_controller.h"
#include "tests/payment/payment_test.h"

namespace {

class PaidCart : public PaymentTest {
protected:
    static constexpr auto providerReturn = "/index.php?com=shopcart&t=providerReturn";

    // From the cart to the bank, and back to the order before the shop has said that it is paid.
    void payAndReturnToTheOrder() {
        startAsCustomer(paying("GBP"));
        shipTo(DemoAddressBook::inGermany);
        app.open<CartViewController>();
        app.tap("CartCheckout");
        app.waitForScreens();
        choose("sofort");
        placeOrder();
        shop.hold(providerReturn);
        press("pay");
        shop.drop(shopcart("getCartResult"));
        leaveWebPage();
        app.tap(text("OK"));
        shop.recover(shopcart("getCartResult"));
    }
    void returnToTheCart() {
        app.tap("TopBackBtn");
        app.waitForScreens();
    }
};

TEST_F(PaidCart, LoadsAnewAsSoonAsItIsSeen) {
    payAndReturnToTheOrder();
    returnToTheCart();
    EXPECT_TRUE(app.find("CartEmpty"));
}

TEST_F(PaidCart, LeadsToTheOrderWhenThatLoadWasLostToo) {
    payAndReturnToTheOrder();
    shop.drop(shopcart("getCartProduct"));
    returnToTheCart();
    ASSERT_EQ(app.find<CartTable>("CartList")->lines().size(), 2);
    shop.recover(shopcart("getCartProduct"));
    app.tap("CartCheckout");
    EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
    app.tap(text("OK"));
    ASSERT_EQ(app.top()->className(), "MyOrdersViewController");
    EXPECT_TRUE(app.sees(charges().value(0).section(u' ', 1)));
    returnToTheCart();
    EXPECT_TRUE(app.find("CartEmpty"));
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
    EXPECT_EQ(app.find<CartTable>("CartList")->lines().size(), 2);
}

}  // namespace
