/*
 * Takes payments on the older cart page from the gate before them to the confirmation after them,
 * by card, PayPal and boleto. The measure in most tests is charges, compared with the total that
 * the page showed just before paying, so a wrong amount, a second charge or a missing one fails
 * alike. Lost, held and refused replies are set up on the shop first, because they have to be in
 * place when the page sends its request. Other tests call the page's payment methods directly and
 * check which message or screen comes up.
 */
#include "account/address/address_modify_view_controller.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "tests/cart/older/older_cart_test.h"
#include "tests/support/blank_screen.h"
#include "toolkit/screens/navigation_controller.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"
#include "user/user_handler.h"

namespace {

class OlderCartPayment : public OlderCartTest {
protected:
    // The card form's answers must be laid out before pay, which sets the form going.
    void payByCard() {
        kits.answer("card.form", "nonce");
        kits.always("card.deviceData", "x");
        pay("credit");
        app.waitForScreens();
        clock.advance(1);
    }
    // On a provider's page.
    void press(const QString& button) {
        app.waitForScreens();
        app.web().click("#" + button);
        app.waitForScreens();
        clock.advance(1);
    }
    // She is asked unless the page has told the end.
    void leaveWebPage() {
        tap("TopBackBtn");
        if (app.sees(text("YES"))) tap(text("YES"));
        app.waitForScreens();
        clock.advance(1);
    }
    bool mayPay(const QString& code) {
        // The answer comes at once, but a refusal can also raise a message or another screen. The
        // waiting after it lets callers look at what has appeared.
        const bool may = cart->isPaymentViewCanShow(code);
        app.waitForScreens();
        clock.advance(0.5);
        return may;
    }
    bool isPaid() { return holds(text("LABEL.SHOPCART.PAYSUCCESS")); }
};

TEST_F(OlderCartPayment, TheTotalShownIsChargedOnceThoughThePageIsRedrawnMeanwhile) {
    openAsCustomer(DemoAddressBook::inGermany, "EUR");
    const QString uninsured = barAmount();
    tap("useInsurance-CN");
    const QString shown = barAmount();
    ASSERT_NE(shown, uninsured);
    app.type("OrderMemo", "Ring twice");

    // The order of arrival is what counts here. The payment is sent and held, one reload runs to
    // its end, a second is held, and the payment's answer is let in before it. The late cart must
    // neither replace the confirmation nor lead to another charge.
    shop.hold(shopcart("checkoutSubmit"));
    payByCard();
    EXPECT_EQ(shop.requests(shopcart("checkoutSubmit")).last().param("payComments"), "Ring twice");
    // One redraw comes before the shop's yes, and one would come after it.
    cart->reloadShopcartWithHUD();
    app.settle();
    shop.hold(groupPath);
    cart->reloadShopcartWithHUD();
    shop.release(shopcart("checkoutSubmit"));
    app.settle();
    shop.recover();
    app.settle();
    clock.advance(1);

    EXPECT_TRUE(isPaid());
    app.keepPicture("older-cart-paid");
    // Comparing the whole list demands a single charge as well as the right amount.
    EXPECT_EQ(charges(), QStringList{shown});
    EXPECT_EQ(IContext::getCtx()->user->shopcartNum, 0);
    tap("TopBackBtn");
    EXPECT_EQ(IContext::getCtx()->session->payComments, "");
}

TEST_F(OlderCartPayment, ACartBesideAnEmptyResultIsPaidAsItIsShown) {
    openAsCustomer();
    // An empty result stands beside the cart in group_result. The page shows the latter, and the
    // payment must take its amount from the same place.
    shop.reply(groupPath, {{"code", "00"}, {"result", Json::null()}, {"group_result", group()}});
    app.pull("CartFlows");
    const QString shown = barAmount();
    payByCard();
    EXPECT_EQ(charges(), QStringList{shown});
}

TEST_F(OlderCartPayment, AGuestPaysByPaypalAtTheSecondTryAndIsLoggedInByTheShopsReply) {
    startAsGuest({.userDefaults = {{UserKey::currency, "GBP"}}});
    open();
    tap("useInsurance-CN");
    app.type("OrderMemo", "Ring twice");
    pay("paypal");
    press("fail");
    EXPECT_FALSE(isPaid());
    EXPECT_EQ(charges(), QStringList());
    clock.advance(4);

    // The total is read again after the failed try, so the charge is measured against what she
    // sees when she pays. The try itself must have charged nothing.
    const QString shown = barAmount();
    pay("paypal");
    press("pay");
    EXPECT_TRUE(app.sees(text("LABEL.SHOPCART.PAYSUCCESS")));
    EXPECT_EQ(charges(), QStringList{shown});
    EXPECT_EQ(shop.requests("shopcart", "doExpressCheckoutPayment").last().param("payComments"), "Ring twice");
    EXPECT_TRUE(IContext::getCtx()->user->isLogined);
}

TEST_F(OlderCartPayment, WhoeverDoesNotLogInAgainCanPayAsAGuest) {
    openAsCustomer();
    // The session ends at the shop and a new login is refused, so she can pay neither as the
    // customer nor by logging in again. She is asked twice, says no and then yes, and after both
    // the third try must go through.
    shop.endSessions();
    shop.reply(UserHandler::loginPath, refusal("Wrong password"));
    addToCart("1020");
    for (const char* answer : {"CANCEL", "OK"}) {
        pay("paypal");
        tap(text(answer));
    }
    const QString shown = barAmount();
    pay("paypal");
    press("pay");
    EXPECT_TRUE(isPaid());
    EXPECT_EQ(charges(), QStringList{shown});
}

TEST_F(OlderCartPayment, APageAddressLogsNobodyInAndNewsOfTheCartLeavesTheConfirmation) {
    openAsGuest();
    pay("paypal");
    app.waitForScreens();
    // The address ends the payment with the confirmation, but the user and the mail in it must
    // change nothing: a login has to come from the shop's reply, as in the PayPal test above.
    app.web().go(shop.address("web", "/checkOutSuccess?orderId=4711&userid=901&email=eve%40mail.example"));
    EXPECT_FALSE(IContext::getCtx()->user->isLogined);
    EXPECT_EQ(IContext::getCtx()->user->userId, "");

    Notifications::post(Notify::cartProdsState, Json());
    app.waitForScreens();
    EXPECT_TRUE(app.sees(text("LABEL.SHOPCART.PAYSUCCESS")));
}

TEST_F(OlderCartPayment, ABoletoIsChargedInTheCurrencySwitchedToAndEndsWithItsOwnNote) {
    openAsCustomer(DemoAddressBook::inBrazil);
    // Twenty backspaces come first, because typing adds to what the field holds. They empty it if
    // it has no more than 20 characters.
    app.type("OrderCpf", QString(20, u'\b') + "390.533.447-05\n");
    pay("boleto");
    tap(text("SWITCH"));
    clock.advance(1);
    const QString shown = barAmount();
    // Everything after this relies on the cart being in reais, so the test stops here if the
    // switch has failed.
    ASSERT_TRUE(shown.startsWith("R$")) << shown.toStdString();

    pay("boleto");
    app.waitForScreens();
    // A page that is left without paying must not count as paid. The boleto is then started again,
    // and the single charge below shows that the abandoned try cost nothing.
    leaveWebPage();
    EXPECT_FALSE(isPaid());
    pay("boleto");
    press("pay");
    EXPECT_EQ(charges(), QStringList{shown});
    EXPECT_EQ(shop.requests("shopcart", "checkoutGlobebillSubmit").last().param("cpf_number"), "390.533.447-05");
    EXPECT_EQ(app.texts().filter("Boleto Bancário").size(), 1);
}

TEST_F(OlderCartPayment, ACurrencySwitchedUnderAnotherScreenWaitsForHerReturn) {
    openAsCustomer();
    pay("ideal");
    app.open<BlankScreen>();
    // The reload that follows the switch is lost while another screen covers the cart. The page
    // must fetch again on her return, show euros and not start the payment by itself.
    shop.drop(groupPath);
    tap(text("SWITCH"));
    clock.advance(1);
    shop.recover(groupPath);

    IContext::getCtx()->rootNavController->pop(false);
    clock.advance(1);
    ASSERT_TRUE(app.top<ShopCartNewViewController>());
    EXPECT_EQ(barAmount(), group().safeString("cart_amount"));
    EXPECT_TRUE(barAmount().contains(u'€'));
    EXPECT_EQ(charges(), QStringList());
}

TEST_F(OlderCartPayment, CardsAreOfferedOnlyInACurrencyThatTheyTakeAndThenAskForNoOther) {
    openAsCustomer(DemoAddressBook::inUnitedStates, "RUB");
    // In roubles the list has no card. The switch offered for iDEAL brings the cart into euros, in
    // which the card can be used.
    tap("PaymentCheckout");
    EXPECT_FALSE(app.find("Pay-credit"));
    tap("Pay-ideal");
    tap(text("SWITCH"));
    clock.advance(1);

    // As an earlier visit to the checkout can leave it.
    IContext::getCtx()->user->brainTreeChangeCurrency = Json{{"currency", "USD"}};
    // The US dollars left on the user must not matter: the charge has to equal this euro amount,
    // without another question about the currency.
    const QString shown = barAmount();
    ASSERT_TRUE(shown.contains(u'€'));
    payByCard();
    EXPECT_EQ(charges(), QStringList{shown});
}

TEST_F(OlderCartPayment, AfterALostChangeTheTrueTotalShowsBeforeAnythingIsCharged) {
    openAsCustomer();
    const QString stale = barAmount();
    // The shop carries out the change but its answer is lost, and so is the reload, which leaves
    // an outdated total on the page.
    shop.cutShort(shopcart("setInsurance"));
    shop.drop(groupPath);
    tap("useInsurance-CN");
    ASSERT_EQ(barAmount(), stale);
    shop.recover();

    // This first press may only bring the true total into view. The charge follows with the next
    // press, once she could see the new amount.
    pay("credit");
    const QString shown = barAmount();
    EXPECT_NE(shown, stale);
    EXPECT_EQ(charges(), QStringList());
    payByCard();
    EXPECT_EQ(charges(), QStringList{shown});
}

TEST_F(OlderCartPayment, AfterALostSwitchOfCurrencyTheShownAmountIsCharged) {
    openAsCustomer();
    shop.cutShort("/index.php?com=ajax&t=setCurrency");
    shop.drop(groupPath);
    // Asking the gate offers the switch. Its answer and the reload are both lost, so page and shop
    // could disagree about the currency; the amount read after the recovery is the one that must
    // be charged.
    mayPay("ocean_ideal");
    tap(text("SWITCH"));
    shop.recover();
    const QString shown = barAmount();
    pay("paypal");
    press("pay");
    app.waitForScreens();
    EXPECT_EQ(charges(), QStringList{shown});
}

TEST_F(OlderCartPayment, AllThatIsListedIsPaidOnceWhatCannotBeSentHasGone) {
    startAsCustomer();
    const QString unticked = lineId(0), total = group().safeString("cart_amount");
    // The line is unticked at the shop directly, so getCartResult leaves it out while the older
    // page still lists it. The older page has to charge for what it lists, which is the total read
    // before.
    KQCloud::get(shopcart("changeSelected"), Json{{"cart_ids[0]", unticked}, {"selected", 0}});
    ASSERT_NE(KQCloud::get(shopcart("getCartResult")).result().safeString("cart_amount"), total);
    addToCart("1044");
    open();
    pay("credit");
    EXPECT_TRUE(app.sees(text("ORDER.UNREACHABLE.NEW")));

    // The product added last stands in the second order and cannot be sent. Removing it has to
    // bring back the total from before it was added.
    tap("Remove-" + group()["cart_items"].at(1)["products"].at(0).safeString("cart_id"));
    tap(text("OK"));
    EXPECT_EQ(barAmount(), total);
    payByCard();
    EXPECT_EQ(charges(), QStringList{total});
}

TEST_F(OlderCartPayment, RepliesThatOvertakeEachOtherLeaveTheShopsTotal) {
    openAsCustomer();
    // The first change is held while the second gets its answer, so the older reply arrives last.
    // Paying is refused until both are in, and the final total must be the shop's own, not that of
    // whichever reply came last.
    shop.hold(shopcart("setInsurance"));
    tap("useInsurance-CN");
    tap("useTariffInsurance-CN");
    EXPECT_FALSE(mayPay("paypal"));
    EXPECT_TRUE(app.sees(text("WAIT.COMPLETE")));
    shop.recover();
    app.settle();
    EXPECT_NE(amount("TARI.INSURANCE"), "");
    EXPECT_EQ(barAmount(), group().safeString("cart_amount"));
}

TEST_F(OlderCartPayment, WhatChangesOnAScreenAboveShowsOnTheWayBack) {
    openAsCustomer();
    const QString before = barAmount();
    app.open<KelbViewController>();
    // The cart grows while another screen covers the page, so the total can change only if the
    // page fetches it again on the way back.
    addToCart("1077");
    tap("TopBackBtn");
    clock.advance(1);
    EXPECT_NE(barAmount(), before);
}

TEST_F(OlderCartPayment, TheGateNamesOneObstacleAfterTheOther) {
    startAsGuest();
    const Json abroad = Json::list({Json::list({Json{{"entry_country_id", "76"}}})});
    // Four obstacles stand at once and the gate must name them one at a time: first the order that
    // cannot be sent, then the address abroad, the phone and the CPF number. Each is cleared
    // before the next is expected.
    Json obstacles{{"cart_items", Json::list({Json{{"defaultShip", "none"}}})},
                   {"default_shipping_address", abroad},
                   {"show_phone", "1"},
                   {"need_cpf_number", "1"}};
    alterGroup(obstacles);
    open();
    const auto expectRefusal = [this](const QString& messageKey) {
        EXPECT_FALSE(mayPay("braintree"));
        EXPECT_TRUE(app.sees(text(messageKey)));
        EXPECT_TRUE(app.top<ShopCartNewViewController>());
        clock.advance(11);
    };
    expectRefusal("ORDER.UNREACHABLE.NEW");

    obstacles.remove("cart_items");
    alterGroup(obstacles);
    app.pull("CartFlows");
    // The reply names country 76, the same as in the address, so this obstacle is gone after the
    // one refusal that reports the change.
    shop.reply(shopcart("modifyShipCountry"), success(group().set("default_shipping_country_id", "76")));
    expectRefusal("ADDR.CHANGED");
    EXPECT_EQ(shop.requests("shopcart", "modifyShipCountry").last().param("country"), "76");

    for (const auto& [field, messageKey] :
         {std::pair{"OrderPhone", "LABEL.SHOPCART.PHONETIPS"}, {"OrderCpf", "NEED.CPF"}}) {
        // Besides the message, the field that lacks its entry must get the focus. The text typed
        // next then fills it and opens the way to the following obstacle.
        expectRefusal(messageKey);
        EXPECT_EQ(TextInput::current(), app.find<TextInput>(field));
        app.type(field, "123\n");
    }
    EXPECT_TRUE(mayPay("paypal"));
    EXPECT_TRUE(mayPay("applepay"));
    // With nothing else in the way, a guest may use paypal and applepay, while sofort leads to the
    // login.
    EXPECT_FALSE(mayPay("sofort"));
    EXPECT_TRUE(app.top<LoginViewController>());
}

TEST_F(OlderCartPayment, ACustomerWithoutAnAddressGetsTheFormBeforeTheCurrencyIsAsked) {
    startAsCustomer();
    // The inner list is empty, so there is no address. The method would also need another
    // currency, but the question about it must not come up together with the form.
    alterGroup({{"default_shipping_address", Json::list({Json::list()})}});
    open();
    EXPECT_FALSE(mayPay("ocean_ideal"));
    EXPECT_TRUE(app.top<AddressModifyViewController>());
    EXPECT_FALSE(app.sees(text("SWITCH")));
}

TEST_F(OlderCartPayment, AMethodOfOneCurrencyOffersTheSwitchAndDoesNotStart) {
    openAsCustomer();
    // The order matters, because each case starts in the currency that the one before switched to:
    // from US dollars to BRL, EUR, RUB, EUR and back to USD. Two neighbours with the same currency
    // would leave nothing to switch.
    const std::tuple<QString, QString, QString> cases[] = {{"ocean_boleto", "BRL", "PAY.BOLETO.CURRENCY.TIPS"},
                                                           {"adyen_ideal", "EUR", "PAY.IDEAL.CURRENCY.TIPS"},
                                                           {"ocean_yandex", "RUB", "PAY.YANDEX.CURRENCY.TIPS"},
                                                           {"ocean_ideal", "EUR", "PAY.IDEAL.CURRENCY.TIPS"},
                                                           {"webmoney", "USD", "PAY.WEBMONEY.CURRENCY.TIPS"}};
    for (const auto& [code, currency, tipKey] : cases) {
        SCOPED_TRACE(code.toStdString());
        const QString before = amount("GRAND.TOTAL");
        EXPECT_FALSE(mayPay(code));
        EXPECT_TRUE(app.sees(text(tipKey)));
        tap(text("SWITCH"));
        EXPECT_EQ(shop.requests("ajax", "setCurrency").last().param("toCurrency"), currency);
        EXPECT_NE(amount("GRAND.TOTAL"), before);
        EXPECT_TRUE(mayPay(code));
    }
}

TEST_F(OlderCartPayment, AFailedPaymentReloadsAndAFailedReloadLeaves) {
    openAsCustomer();
    // The failed payment makes the page fetch the cart again, and as that fails too, the page must
    // close instead of staying with a cart it cannot confirm.
    shop.fail(groupPath, 503);
    cart->onPaymentFail();
    app.waitForScreens();
    EXPECT_FALSE(app.top<ShopCartNewViewController>());
}

TEST_F(OlderCartPayment, TheLinksOfTheShopsWordsLeadToThePoints) {
    openAsCustomer();
    // The link's target decides the screen: "exchange" opens one of the app's own, "KQPoints" a
    // web page.
    for (const auto& [target, screen] :
         {std::pair{"exchange", "PointsExchangeViewController"}, {"KQPoints", "WebViewController"}}) {
        cart->onPaymentSuccess({{"display_msg", format("<a href='%@'>Your points</a>", target)}});
        tap("Your points");
        EXPECT_EQ(app.top()->className(), screen);
        IContext::getCtx()->rootNavController->pop();
        app.waitForScreens();
    }
}

TEST_F(OlderCartPayment, AGuestWhoHasPaidIsLoggedInAndReadsTheShopsWords) {
    openAsGuest();
    shop.acceptUnknownLogin();
    // The "%@" in the shop's words must appear as it is, so the message may not be used as a
    // format.
    cart->onPaymentSuccess({{"orderIds", "7"}, {"userid", "901"}, {"display_msg", "100%@ done"}});
    app.settle();
    EXPECT_TRUE(app.sees("100%@ done"));
    EXPECT_TRUE(IContext::getCtx()->user->isLogined);

    tap(text("VIEW.ORDER.LIST"));
    EXPECT_EQ(app.top()->className(), "MyOrdersViewController");
    IContext::getCtx()->rootNavController->pop();
    app.waitForScreens();
    EXPECT_TRUE(isPaid());
}

}  // namespace
