/*
 * Checks the list of payment methods on the place-order page: which are listed, which is chosen,
 * and how the choice survives reloads, lost answers and changes of currency or address. Most of
 * the work concerns two methods that depend on the shop. The card needs a token before it can be
 * used, and cash adds a fee to the shop's cart, so the shop must hear when it is chosen and when
 * it is dropped. The tests script the demo shop's answers, act on the page, and compare methods(),
 * the totals and dispatched() with what should follow.
 */
#include "app/net/assumed.h"
#include "tests/checkout/page/place_order_test.h"
#include "tests/support/logged_events.h"
#include "toolkit/screens/navigation_controller.h"

namespace {

class PayMethodList : public PlaceOrderTest {
protected:
    static Json offering(const QString& codes) { return {{"payment_method", codes.split(u' ')}}; }
    // Joins the flags of the cash requests in the order they were sent, so "10" means cash was
    // switched on once and then off once.
    QString toldOfCash() {
        QString flags;
        for (const DemoRequest& request : shop.requests("shopcart", "setCodPayment"))
            flags += request.param("selectCodpayment");
        return flags;
    }
};

TEST_F(PayMethodList, TheCardComesWithItsTokenAndTheSavedChoiceWithIt) {
    startAsCustomer();
    save("braintree");
    shop.hold(shopcart("getBraintreeToken"));
    openPage(offering("cod_payment unheard_of sofort applepay braintree"));
    // While the token is held back the card is missing and sofort stands in for it. The star marks
    // the chosen method. Once the token comes, the saved choice takes its place again.
    EXPECT_EQ(methods(), "cod_payment sofort*");
    shop.recover();
    EXPECT_EQ(methods(), "cod_payment sofort braintree*");

    choose("braintree");
    choose("sofort");
    change({});
    EXPECT_EQ(methods(), "cod_payment sofort* braintree");
    // Choosing the card again while it was already chosen logs nothing, and the reload keeps
    // sofort although the card had been saved at the start.
    EXPECT_EQ(loggedEvents("Place_OrderV5 PayMethod"), QStringList{"Place_OrderV5 PayMethod_sofort"});
    EXPECT_EQ(asked("getBraintreeToken"), 1);
}

TEST_F(PayMethodList, TheCardStaysChosenAndCanBeUsedAfterItsTokenWasLost) {
    checkOutAsCustomer(DemoAddressBook::inGermany, "EUR");
    choose("braintree");
    // The token has to be cleared by hand, as the page already got one when it opened. The reload
    // then asks for a new one, and that answer is dropped.
    user().brainTreeClientToken.clear();
    shop.drop(shopcart("getBraintreeToken"));
    page->reloadPlaceOrderWithHUD();
    app.settle();
    EXPECT_EQ(page->getPaymentMethod(), "braintree");
    shop.recover();
    placeOrder();
    EXPECT_EQ(dispatched(), QStringList{"braintree"});
}

TEST_F(PayMethodList, AnotherCurrencyIsOfferedForTheCardAlsoAfterTheShopsFirstWordOfItWasLost) {
    startAsCustomer({.userDefaults = {{UserKey::currency, "SEK"}}});
    // The answer that would name the other currency is lost while the page opens, so the page has
    // to learn of it later, when the order is tried.
    shop.drop(shopcart("getBraintreeToken"));
    openPage();
    choose("braintree");
    shop.recover();
    placeOrder();
    clock.advance(4);
    placeOrder();
    EXPECT_TRUE(app.sees(text("SWITCH")));
}

TEST_F(PayMethodList, TheCardIsNotListedWhenTheShopHasNoTokenForIt) {
    startAsCustomer();
    save("braintree");
    shop.reply(shopcart("getBraintreeToken"), success(""));
    openPage(offering("sofort braintree"));
    EXPECT_EQ(methods(), "sofort*");
}

TEST_F(PayMethodList, ACardWhoseTokenTheCardServiceRefusesGetsAnother) {
    checkOutAsCustomer();
    choose("braintree");
    kits.fail("card.client", "Expired");
    placeOrder();
    app.tap(text("OK"));
    // One token was fetched for the page and a second after the refusal. The next tap uses the
    // second and opens the form once.
    EXPECT_EQ(asked("getBraintreeToken"), 2);
    placeOrder();
    EXPECT_EQ(kits.asked("card.form").size(), 1);
}

// It is offered for the sake of another currency.
TEST_F(PayMethodList, ACardThatTheShopRefusesWaitsForNoOtherAnswer) {
    startAsCustomer({.userDefaults = {{UserKey::currency, "SEK"}}});
    // The account summary is still held back when the list is read, so the refusal of the card
    // must be enough to settle the list.
    shop.hold(Assumed::path("accountSummary"));
    openPage(offering("sofort braintree"));
    EXPECT_EQ(methods(), "sofort* braintree");
}

TEST_F(PayMethodList, APageThatIsLoadedAnewWhileTheCardWaitsForItsTokenCanBeUsed) {
    checkOutAsCustomer();
    choose("braintree");
    user().brainTreeClientToken.clear();
    shop.hold(shopcart("getBraintreeToken"));
    placeOrder();
    // The reload comes while the first order is still waiting for its token. It must not leave the
    // page stuck, and the two taps together may send the card once.
    page->reloadPlaceOrderWithHUD();
    app.settle();
    shop.recover();
    app.settle();
    placeOrder();
    EXPECT_EQ(dispatched(), QStringList{"braintree"});
}

// As after a card that was declined.
TEST_F(PayMethodList, TheCardsFormOpensAsSoonAsItsNextTokenComesUnlessThereIsNone) {
    const QString token = shopcart("getBraintreeToken");
    checkOutAsCustomer();
    choose("braintree");
    // The order matters: the token is cleared and its request held before the reload, so that the
    // tap on the order button finds the card chosen but its token still on the way.
    const auto orderWhileItComes = [&] {
        user().brainTreeClientToken.clear();
        shop.hold(token);
        page->reloadPlaceOrderWithHUD();
        app.settle();
        placeOrder();
    };
    orderWhileItComes();
    shop.recover();
    app.settle();
    EXPECT_EQ(dispatched(), QStringList{"braintree"});

    // Not over what she has gone on to.
    orderWhileItComes();
    const auto next = app.open<KelbViewController>();
    shop.recover();
    app.settle();
    // The one form is that of the first round. This token arrived while another screen lay over
    // the page, so it opened none.
    EXPECT_EQ(kits.asked("card.form").size(), 1);
    next->doBackPrev();
    app.waitForScreens();

    shop.reply(token, success(""));
    orderWhileItComes();
    shop.recover();
    // Recovering the shop also lifts the scripted reply, so the empty token is set again for the
    // requests that follow.
    shop.reply(token, success(""));
    app.settle();
    EXPECT_FALSE(methods().contains("braintree"));
}

TEST_F(PayMethodList, ALateAnswerAboutAFormerCurrencyDoesNotStopTheCard) {
    startAsCustomer({.userDefaults = {{UserKey::currency, "SEK"}}});
    shop.delayEvery(1, 60);
    openPage();
    // Answers to the opening of the page are slow, and the delay is lifted before the currency
    // changes. So the answers about GBP come first and those about SEK arrive last, when the clock
    // moves on by 60.
    shop.delayEvery(0, 0);
    app.tap("OrderCurrency");
    app.tap("CurrencyGBP");
    app.waitForScreens();
    clock.advance(60);
    choose("braintree");
    placeOrder();
    EXPECT_EQ(dispatched(), QStringList{"braintree"});
}

TEST_F(PayMethodList, ATokenEndsTheDemandForAnotherCurrency) {
    shop.reply(shopcart("getBraintreeToken"), refusal("Not to there.").set("data", Json{{"currency", "USD"}}));
    checkOutAsCustomer(DemoAddressBook::inGermany, "EUR");
    choose("braintree");
    placeOrder();
    app.tap(text("CANCEL"));
    // From here on the shop gives a token. The reload fetches it, and the earlier demand for USD
    // must go with it, or the next order would ask to switch again.
    shop.recover();
    change({});
    placeOrder();
    EXPECT_EQ(dispatched(), QStringList{"braintree"});
}

TEST_F(PayMethodList, AMethodThatCannotBeChosenGivesWay) {
    openWith({});
    // The columns are the saved method, what is offered, the list shown and the method saved
    // afterwards. An unknown webmoney gives way to sofort but stays saved. Cash that is offered
    // but cannot be chosen gives way to paypal, even with sofort listed first, and paypal is
    // saved. With nothing but cash on offer no method is chosen and the saved one stays.
    const QList<QStringList> cases{{"webmoney", "sofort paypal", "sofort* paypal", "webmoney"},
                                   {"cod_payment", "sofort cod_payment paypal", "sofort cod_payment paypal*", "paypal"},
                                   {"cod_payment", "cod_payment sofort", "cod_payment sofort*", "sofort"},
                                   {"cod_payment", "cod_payment", "cod_payment", "cod_payment"}};
    for (const QStringList& row : cases) {
        save(row[0]);
        change(offering(row[1]));
        EXPECT_EQ(methods(), row[2]);
        EXPECT_EQ(saved(), row[3]);
    }
    choose("cod_payment");
    app.tap(all<PlaceOrderPayCheckbox>().first()->superview());
    // A tap on cash leaves the page without a method and shows the reason instead.
    EXPECT_EQ(page->getPaymentMethod(), "");
    EXPECT_TRUE(app.find(page->record().paymentTip("cod_payment")));
}

TEST_F(PayMethodList, TheShopHearsOfCashOnceEachWay) {
    checkOutAsCustomer(DemoAddressBook::inEmirates);
    const QString withoutFee = shownTotal();
    choose("cod_payment");
    EXPECT_NE(shownTotal(), withoutFee);
    EXPECT_EQ(shownTotal(), shopsTotal());
    choose("cod_payment");
    page->reloadPlaceOrderWithHUD();
    choose("paypal");
    choose("sofort");
    // The repeated choice and the reload sent no second 1, and going from paypal to sofort sent no
    // second 0.
    EXPECT_EQ(toldOfCash(), "10");
    EXPECT_EQ(shownTotal(), withoutFee);
}

TEST_F(PayMethodList, ASavedChoiceOfCashIsConfirmedBeforeItIsPaid) {
    startAsCustomer();
    shipTo(DemoAddressBook::inEmirates);
    save("cod_payment");
    shop.reply(shopcart("setCodPayment"), refusal("Not now."));
    openPage();
    const QString withoutFee = shownTotal();
    EXPECT_FALSE(isLocked());

    shop.recover();
    placeOrder();
    // The first tap gets the cash choice confirmed and brings the fee into the total, but does not
    // pay. The second tap pays the total she has now seen.
    EXPECT_EQ(dispatched(), QStringList());
    EXPECT_NE(shownTotal(), withoutFee);
    placeOrder();
    EXPECT_EQ(dispatched(), QStringList{"cod_payment"});
}

TEST_F(PayMethodList, AfterALoginTheAccountsCartHearsOfCashToo) {
    checkOutAsCustomer(DemoAddressBook::inEmirates);
    choose("cod_payment");
    const QString withFee = shownTotal();
    // Switches cash off in the shop behind the page's back, which stands for an account's cart
    // that has not heard of the choice. The login must make the page tell the shop again, or the
    // fee would be missing from the total.
    ASSERT_TRUE(KQCloud::get(shopcart("setCodPayment"), Json{{"selectCodpayment", "0"}}).isOK());
    Notifications::post(Notify::userLogined, Json());
    app.settle();
    EXPECT_EQ(shownTotal(), withFee);
    EXPECT_EQ(shopsTotal(), withFee);
}

TEST_F(PayMethodList, NoOtherMethodPaysTheFeeForCash) {
    checkOutAsCustomer(DemoAddressBook::inEmirates);
    const QString withoutFee = shownTotal();
    const auto moveTo = [&](const char* addressId) {
        shipTo(addressId);
        page->reloadPlaceOrderWithHUD();
        app.settle();
    };
    choose("cod_payment");
    moveTo(DemoAddressBook::inGermany);
    // Back where cash is possible, the former choice must not return, and the fee must be gone
    // from the shop's cart as well as from the page.
    moveTo(DemoAddressBook::inEmirates);
    EXPECT_EQ(page->getPaymentMethod(), "paypal");
    EXPECT_EQ(shopsTotal(), withoutFee) << "after a detour";

    // With the reply lost, the page cannot know whether the shop has added the fee. Choosing
    // paypal must still take it off.
    shop.cutShort(shopcart("setCodPayment"));
    choose("cod_payment");
    shop.recover();
    choose("paypal");
    EXPECT_EQ(shopsTotal(), withoutFee) << "after a lost reply";

    choose("cod_payment");
    // The page is left with cash chosen, so the shop still has the fee when the next visit opens
    // with paypal.
    IContext::getCtx()->rootNavController->pop(false);
    save("paypal");
    openPage();
    EXPECT_EQ(shownTotal(), withoutFee) << "on the next visit";

    choose("cod_payment");
    IContext::getCtx()->rootNavController->pop(false);
    shipTo(DemoAddressBook::inGermany);
    openPage();
    moveTo(DemoAddressBook::inEmirates);
    EXPECT_EQ(page->getPaymentMethod(), "paypal");
    EXPECT_EQ(shownTotal(), withoutFee) << "on a visit that began where cash is not offered";
}

}  // namespace
