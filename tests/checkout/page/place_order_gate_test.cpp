/*
 * Checks what stands between a tap on the order button and the payment. The first tests cover the
 * plain rules, PO boxes and the agreement that tells whether an order has changed. Gate then
 * breaks the rules on a real page and sees which message or screen answers, with dispatched()
 * showing whether a payment went out. Reorder starts from the question whether to switch currency.
 * Accepting it changes the currency, reloads the page and goes on with the order by itself, and
 * its tests cover the cases in which that must stop instead.
 */
#include "app/net/assumed.h"
#include "routing/route_handler.h"
#include "tests/checkout/page/place_order_test.h"
#include "tests/support/blank_screen.h"
#include "toolkit/screens/navigation_controller.h"
#include "user/currency/currency_change.h"
#include "user/currency/currency_handler.h"

namespace {

class Gate : public PlaceOrderTest {
protected:
    void tryWith(const QString& method) {
        clock.advance(11);
        choose(method);
        placeOrder();
    }
    void goBack() {
        IContext::getCtx()->rootNavController->popTo(page.ref(), false);
        // The order has changed: the page's record was none of the shop's.
        if (app.sees(text("OK"))) app.tap(text("OK"));
    }
    // Lays the changes over a copy of the given address, so that a test can break one field and
    // leave the others valid.
    static Json addressWith(const Json& changes, const Json& address) {
        return {{"default_shipping_address", Json::list({Json(address).merge(changes)})}};
    }
};

TEST(PoBox, CountsOnlyWithACarrierWhoDoesNotDeliverThere) {
    // In the third row neither street line names a box alone; it shows when the two are taken
    // together. The fourth has a carrier who does deliver there, and in the last the words written
    // in full do not count.
    const struct {
        const char *street, *street2, *carrier;
        bool isRefused;
    } cases[] = {{"P.O. Box 12", "", "cnems_cnems", true},
                 {"pobox 3", "", "ax_dt_mail", true},
                 {"Gate P", "O Box 4", "cndhl_cndhl", true},
                 {"P.O. Box 12", "", "us_pm", false},
                 {"Post Office Box", "", "cnems_cnems", false}};
    for (const auto& [street, street2, carrier, isRefused] : cases) {
        const Json address = {{"entry_street_address", street}, {"entry_street_address2", street2}};
        // The carrier under test is on the second item, behind one sent by airmail, so looking at
        // the first item would not be enough.
        const PlaceOrderRecord record{
            {{"default_shipping_address", Json::list({address})},
             {"cart_items", Json::list({Json{{"defaultShip", "airmail"}}, Json{{"defaultShip", carrier}}})}}};
        EXPECT_EQ(record.isHasPoBox(), isRefused) << street << carrier;
    }
}

// Otherwise each tap could find a changed order.
TEST(Agreement, HoldsForTheSameLinesInWhicheverOrderTheShopNamesThem) {
    const auto parcel = [](const char* warehouse, const Json& products) {
        return Json{{"warehouse", warehouse}, {"products", products}};
    };
    const auto line = [](const char* id, int quantity, const char* size = "M") {
        return Json{{"products_id", id},
                    {"quantity", quantity},
                    {"attributes", Json::list({Json{{"name", "Size"}, {"value", size}}})}};
    };
    const auto agreed = [](const Json& parcels) { return PlaceOrderRecord{Json{{"cart_items", parcels}}}.agreement(); };
    const Json local = parcel("US", Json::list({line("1003", 4)}));
    const Json far = parcel("CN", Json::list({line("1001", 1), line("1002", 2)}));
    const auto seen = agreed(Json::list({far, local}));
    EXPECT_EQ(agreed(Json::list({local, parcel("CN", Json::list({line("1002", 2), line("1001", 1)}))})), seen);
    // The ids and the total of 3 pieces are the same as before, but 1001 and 1002 have exchanged
    // their quantities, so this is another order. Below, size L in place of M is enough to make a
    // difference.
    EXPECT_NE(agreed(Json::list({parcel("CN", Json::list({line("1001", 2), line("1002", 1)})), local})), seen);
    EXPECT_NE(agreed(Json::list({far, parcel("US", Json::list({line("1003", 4, "L")}))})), seen);
}

TEST_F(Gate, TheFirstBrokenRuleDecides) {
    startAsGuest();
    const Json order = KQCloud::get(shopcart("getCartResult")).result()["cart_items"].at(0);
    // The order begins with several rules broken at once. The steps below mend them one after
    // another, and each message proves that its rule is asked before those still broken.
    openPage(addressWith({{"entry_street_address", "PO Box 9"}}, {})
                 .merge({{"payment_method", Json::list({"unheard_of"})},
                         {"cart_items", Json::list({Json(order).set("defaultShip", "cnems_cnems")})},
                         {"cart_items_false", Json::list()},
                         {"cpf_number", "529.982.247-25"}}));
    page->markBackgroundCalling();
    const auto refuses = [&](const QString& message) {
        clock.advance(11);
        placeOrder();
        return app.seesPart(message);
    };

    EXPECT_TRUE(refuses("There are no payment methods."));
    app.tap(text("OK"));
    QString breadcrumbs;
    for (const Journal::Entry& entry : Journal::entries("crash")) breadcrumbs += entry.arguments.serialize();
    EXPECT_TRUE(breadcrumbs.contains("cart_amount"));
    // The report must help to explain the missing methods, so it carries the cart's amount, but
    // the customer's tax number from the same record must stay out of it.
    EXPECT_FALSE(breadcrumbs.contains("529.982"));

    change({{"payment_method", Json::list({"ocean_ideal"})}});
    // This level makes the shop count as unreachable. It is set while the page is still busy, so
    // that WAIT.COMPLETE has to win over it.
    IContext::getCtx()->ENVS_DEBUG_APP_LEVEL = 11;
    EXPECT_TRUE(refuses(text("WAIT.COMPLETE")));
    page->unmarkBackgroundCalling();
    EXPECT_TRUE(refuses(text("ORDER.UNREACHABLE.NEW")));
    IContext::getCtx()->ENVS_DEBUG_APP_LEVEL = 0;
    EXPECT_TRUE(refuses(text("CHECKOUT.HAS.POBOX.ERROR")));

    // The entry is an empty list, which means no address. A guest is asked to log in before that
    // matters; once she is logged in, the same order leads to the address form.
    change({{"default_shipping_address", Json::list({Json::list()})}});
    placeOrder();
    EXPECT_EQ(screenName(), "LoginViewController");
    goBack();
    user().isLogined = true;
    shop.reply(Assumed::path("accountSummary"), success(Json{{"userid", ""}}));
    placeOrder();
    EXPECT_EQ(screenName(), "AddressModifyViewController");
    goBack();

    change(addressWith({{"entry_street_address", "1 Main Street"}}, {}));
    EXPECT_TRUE(refuses(format(text("PAY.CURRENCY.TIPS"), "EUR", "Ideal")));
    app.tap(text("CANCEL"));
    // Declining the switch must leave the currency alone. It also leaves that rule broken for the
    // next step, where the empty cart decides first and leads home.
    EXPECT_EQ(shop.requests("ajax", "setCurrency").count(), 0);

    change({{"cart_products_num", 0}});
    placeOrder();
    EXPECT_EQ(screenName(), "HomeViewController");
    EXPECT_EQ(dispatched(), QStringList());
}

TEST_F(Gate, AGuestMayPayWithPayPalButNotByCard) {
    checkOutAsGuest();
    // PayPal is turned down at its first request, which is enough to show that the guest got past
    // the gate.
    shop.reply(shopcart("setExpressCheckout"), refusal("Closed."));
    tryWith("braintree");
    EXPECT_EQ(screenName(), "LoginViewController");
    goBack();
    tryWith("paypal");
    EXPECT_EQ(dispatched(), QStringList{"paypal"});
    EXPECT_EQ(asked("setExpressCheckout"), 1);
}

TEST_F(Gate, EachMethodNamesItsCurrency) {
    checkOutAsCustomer(DemoAddressBook::inUnitedStates, "SEK");
    const QString card = text("PAY.CURRENCY.CREDIT.CARD");
    // The columns are the method, the currency it asks for and the name in the message. The
    // customer has SEK, which none of them takes, so each one asks, and cancelling keeps the order
    // from being sent.
    const QList<QStringList> cases{
        {"braintree", "USD", card},        {"applepay", "USD", card},         {"ocean_ideal", "EUR", "Ideal"},
        {"adyen_ideal", "EUR", "Ideal"},   {"ocean_boleto", "BRL", "Boleto"}, {"ocean_installment", "BRL", card},
        {"ocean_yandex", "RUB", "Yandex"}, {"webmoney", "USD", "Webmoney"},   {"ocean_webmoney", "USD", "Webmoney"}};
    for (const QStringList& method : cases) {
        tryWith(method[0]);
        EXPECT_TRUE(app.sees(format(text("PAY.CURRENCY.TIPS"), method[1], method[2]))) << qPrintable(method[0]);
        app.tap(text("CANCEL"));
    }
    EXPECT_EQ(dispatched(), QStringList());
}

TEST_F(Gate, CashNeedsAStreetAPhoneAndNoObjection) {
    checkOutAsCustomer(DemoAddressBook::inEmirates);
    choose("cod_payment");
    const Json address = page->record().address();
    for (const auto& [key, message] : {std::pair{"entry_street", "LABEL.COD.EMPTY.STREET"},
                                       std::pair{"address_telephone", "LABEL.COD.ADDRESS.EMPTY.PHONE"}}) {
        // The rest of the address stays as the shop gave it, so the emptied field is the one thing
        // wrong.
        change(addressWith({{key, ""}}, address));
        placeOrder();
        EXPECT_TRUE(app.sees(text(message)));
        EXPECT_EQ(screenName(), "AddressModifyViewController");
        goBack();
    }
    change(addressWith({}, address).set("payment_tips", Json{{"cod_payment", "Too dear for cash."}}));
    placeOrder();
    EXPECT_TRUE(app.sees("Too dear for cash."));
    EXPECT_EQ(dispatched(), QStringList());

    // An empty list in place of the keyed tips means there is no objection, and the same order now
    // goes through.
    change({{"payment_tips", Json::list()}});
    placeOrder();
    EXPECT_EQ(dispatched(), QStringList{"cod_payment"});
}

// The card service takes no kronor, so the card asks for dollars.
class Reorder : public Gate {
protected:
    // Leaves the question open whether to switch from SEK to USD. A test answers it with tapSwitch
    // or cancels it.
    void SetUp() override {
        checkOutAsCustomer(DemoAddressBook::inUnitedStates, "SEK");
        tryWith("braintree");
    }
    void tapSwitch() { app.tap(text("SWITCH")); }
    // Not even a later reload places the order.
    void expectEnded() {
        EXPECT_FALSE(isLocked());
        EXPECT_FALSE(user().automaticPayments);
        // Recovering the shop releases answers still held back, and the notice makes a living page
        // load again. An order that had merely been delayed would go out here.
        shop.recover();
        Notifications::post(Notify::currencyChange);
        EXPECT_FALSE(isLocked());
        EXPECT_EQ(dispatched(), QStringList());
    }
};

TEST_F(Reorder, WaitsForTheTokenAndPaysOnceInTheNewCurrency) {
    shop.hold(shopcart("getBraintreeToken"));
    tapSwitch();
    // The page stays locked while the token is on its way, so that a second tap cannot start
    // another order.
    EXPECT_TRUE(isLocked());
    EXPECT_EQ(dispatched(), QStringList());
    shop.recover();
    clock.advance(2);

    EXPECT_TRUE(CurrencyHandler::isUsing("USD"));
    EXPECT_EQ(TestKits::asked("card.form").value(0)["amount"], shopsTotal());
    EXPECT_TRUE(shopsTotal().startsWith("US$"));
    // A new token and another reload look just like the moment at which the order went on by
    // itself. One entry in dispatched() shows that this happened once.
    user().brainTreeClientToken.clear();
    page->reloadPlaceOrderWithHUD();
    EXPECT_FALSE(isLocked());
    EXPECT_EQ(dispatched(), QStringList{"braintree"});
}

TEST_F(Reorder, WhatAnotherDeviceHasAddedIsSeenBeforeItIsPaid) {
    // The cart grows in the shop while the page still shows the old one. The reload after the
    // switch finds the difference, so she must see the new total before paying.
    addToCart("1001", 3);
    tapSwitch();
    EXPECT_TRUE(app.sees(text("ORDER.CHANGED")));
    app.tap(text("OK"));
    EXPECT_EQ(shownTotal(), shopsTotal());
    expectEnded();
}

TEST_F(Reorder, UnderAnotherScreenOnlyTheCurrencyChanges) {
    const QString inKronor = shownTotal();
    // The page is now covered. The switch itself goes through, but an order she cannot see must
    // not be paid.
    app.open<BlankScreen>();
    tapSwitch();
    clock.advance(2);
    EXPECT_TRUE(CurrencyHandler::isUsing("USD"));
    EXPECT_EQ(screenName(), "BlankScreen");

    goBack();
    EXPECT_EQ(shownTotal(), shopsTotal());
    EXPECT_NE(shownTotal(), inKronor);
    expectEnded();
}

TEST_F(Reorder, UnderTheWishesOnlyTheCurrencyChangesWhetherTheyOpenBeforeOrAfterTheSwitch) {
    const auto openWishes = [&] {
        RouteHandler::openWishListRight();
        clock.advance(1);
    };
    const auto expectUnpaidInDollars = [&] {
        EXPECT_EQ(dispatched(), QStringList());
        app.tapAt({10, 400});
        clock.advance(1);
        EXPECT_EQ(shownTotal(), shopsTotal());
        EXPECT_TRUE(shownTotal().startsWith("US$"));
    };
    openWishes();
    tapSwitch();
    clock.advance(2);
    expectUnpaidInDollars();

    // Brings back the starting point for the second round: SEK again, and the card's demand for
    // USD set by hand, so that the question returns.
    changeCurrencyLocally("SEK");
    user().brainTreeChangeCurrency = Json{{"currency", "USD"}};
    tryWith("braintree");
    // Holding the answer leaves time to open the wishes after the switch was tapped but before it
    // takes effect.
    shop.hold("/index.php?com=ajax&t=setCurrency");
    tapSwitch();
    openWishes();
    shop.recover();
    clock.advance(2);
    expectUnpaidInDollars();
}

TEST_F(Reorder, GoesOnAtOnceWhenNoTokenIsAskedFor) {
    app.tap(text("CANCEL"));
    tryWith("ocean_installment");
    // The reloaded order offers no card, so there is no token to wait for and the payment follows
    // without moving the clock.
    shop.reply(shopcart("getCartResult"),
               success(Json(page->record().json).set("payment_method", Json::list({"ocean_installment"}))));
    tapSwitch();
    EXPECT_EQ(dispatched(), QStringList{"ocean_installment"});
    EXPECT_FALSE(user().automaticPayments);
}

TEST_F(Reorder, EndsWhenTheSwitchFails) {
    shop.reply("/index.php?com=ajax&t=setCurrency", refusal("Not now."));
    tapSwitch();
    EXPECT_TRUE(app.sees("Not now."));
    expectEnded();
}

TEST_F(Reorder, EndsWhenTheReloadFails) {
    shop.drop(shopcart("getCartResult"));
    tapSwitch();
    app.tap(text("OK"));
    expectEnded();
}

TEST_F(Reorder, EndsWhenAnotherMethodHasBecomeTheChosenOne) {
    // This refusal names no other currency, so the card drops out and paypal takes its place. Her
    // consent was for the card, and the order must not go out by paypal.
    shop.reply(shopcart("getBraintreeToken"), refusal("No cards."));
    tapSwitch();
    EXPECT_EQ(page->getPaymentMethod(), "paypal");
    expectEnded();
}

TEST_F(Reorder, EndsWithThePage) {
    shop.hold(shopcart("getBraintreeToken"));
    tapSwitch();
    // Keeps the page alive after it is popped, so that it can still hear the token and the notice
    // in expectEnded. Being off the stack must be enough to end the order.
    const Ref<PlaceOrderViewController> lingering = page.ref();
    IContext::getCtx()->rootNavController->pop(false);
    expectEnded();
}

}  // namespace
