#include <QRegularExpression>

#include "account/address/address_list_view_controller.h"
#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/net/assumed.h"
#include "app/net/cookie_utils.h"
#include "app/net/shop_change.h"
#include "cart/cart_requests.h"
#include "checkout/page/place_order_segment_view.h"
#include "demo/records/ledger.h"
#include "payment/payment.h"
#include "platform/device/application.h"
#include "platform/device/device.h"
#include "routing/route_handler.h"
#include "tests/checkout/page/place_order_test.h"
#include "tests/support/heard.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "user/currency/currency_change.h"
#include "user/session_renewal.h"
#include "user/user_handler.h"

namespace {

// Adds ways to pay by card to the shared fixture. The tests tell a payment that was stopped from
// one that went through by the number and the amounts in charges().
class PlaceOrderPage : public PlaceOrderTest {
protected:
    // Until shop.recover() the last question before the card is charged has no answer.
    void placeOrderAtASlowShop() {
        kits.always("card.deviceData", "x");
        kits.answer("card.form", "any-nonce");
        choose("braintree");
        // Held before the order is placed, so that the page's question about the cart finds no
        // answer. The caller then changes something and lets the answer through with
        // shop.recover().
        shop.hold(shopcart("getCartResult"));
        placeOrder();
        clock.advance(2);
    }
    void payByCard() {
        kits.always("card.deviceData", "x");
        // The nonce carries the number of charges so far: the first payment uses nonce-0, and once
        // that is charged the next uses nonce-1. A try that was stopped before the charge is
        // repeated with the same nonce.
        kits.always("card.form", "nonce-" + QString::number(charges().count()));
        choose("braintree");
        placeOrder();
        clock.advance(2);
    }
    void checkOutAsGuestTo(const Json& typedAddress) {
        startAsGuest();
        // The address has to be with the shop before the page opens and loads the order.
        // ASSERT_TRUE leaves only this helper, so the page stays unopened if the shop refuses the
        // address.
        ASSERT_TRUE(KQCloud::get(shopcart("saveAddress"), typedAddress).isOK());
        openPage();
    }
    // Then another tap pays, without a further word.
    void expectToldOnceOf(const char* title, const char* why = "") {
        // Charges made earlier in the test are counted first, so that the helper can be called
        // several times in one test.
        const int paid = charges().count();
        EXPECT_TRUE(app.sees(text("ORDER.CHANGED")) && app.sees(text(title))) << why;
        app.keepPicture(QString("order-lacks-%1").arg(title));
        app.tap(text("OK"));
        clock.advance(1);
        EXPECT_FALSE(app.find("Alert"));
        // Read after the notice is closed, because this is the total she has now been told of and
        // the one that the next payment has to charge.
        const QString total = shownTotal();
        // Closing the notice must not pay by itself.
        EXPECT_EQ(charges().count(), paid);
        payByCard();
        // Comparing the whole rest of the list checks two things at once: there is exactly one new
        // charge, and it has the total shown after the notice.
        EXPECT_EQ(charges().mid(paid), QStringList{"braintree " + total});
        EXPECT_FALSE(app.sees(text("ORDER.CHANGED")));
    }
};

// Insurance is added to make the total differ from the one the page opened with, so a charge of
// the earlier amount would be noticed.
TEST_F(PlaceOrderPage, TheTotalOnTheBarIsWhatTheCardIsCharged) {
    checkOutAsCustomer(DemoAddressBook::inGermany, "EUR");
    const QString plain = shownTotal();
    app.tap("useInsurance-CN");
    const QString insured = shownTotal();
    EXPECT_NE(insured, plain);
    EXPECT_TRUE(insured.startsWith("€"));

    kits.answer("card.form", "any-nonce");
    kits.always("card.deviceData", "x");
    choose("braintree");
    placeOrder();
    clock.advance(2);
    QString orderId;
    shop.withState<DemoLedger>([&](DemoLedger& ledger) {
        // On failure this leaves the lambda, so charges[0] is not read from an empty list. The
        // test itself goes on with an empty orderId.
        ASSERT_EQ(ledger.charges.size(), 1);
        EXPECT_EQ(ledger.charges[0].amount, insured);
        orderId = ledger.charges[0].orderId;
    });
    EXPECT_TRUE(app.sees(text("LABEL.SHOPCART.PAYSUCCESS")));
    // Neither the pay button nor the address row may be left once the success text is there, or
    // she could pay again.
    EXPECT_FALSE(app.find("PlaceOrder"));
    EXPECT_FALSE(app.find("OrderAddress"));
    // The purchase report has to carry the order id from the shop's ledger, which ties it to the
    // charge just made.
    const Json report = TestKits::asked("facebook.logPurchase").value(0)["parameters"];
    EXPECT_EQ(report["ORDER_IDS"], orderId);
    EXPECT_EQ(report["fb_content_type"], "braintree");
}

TEST_F(PlaceOrderPage, AnIconStaysInTheMiddleOfItsBoxSideways) {
    Device::current().orientation = Device::Orientation::Landscape;
    const auto row = make<View>();
    const auto box = addIconBox(*row, {5, 0, 40, 60}, "ic_order_coupon", {22, 16});
    // Half of the free space lies on each side: (40 - 22) / 2 = 9 across and (60 - 16) / 2 = 22
    // down. The icon's frame is relative to its box, so the box's own x of 5 does not appear.
    EXPECT_EQ(box->subviews().first()->frame(), QRectF(9, 22, 22, 16));
}

// Cash on delivery and the coupon are set with the shop before the page opens, and the rest is
// tapped on the page. The total then has to contain both kinds of choice.
TEST_F(PlaceOrderPage, TheShopAddsUpEveryChoice) {
    startAsCustomer({.userDefaults = {{UserKey::currency, "EUR"}}});
    shipTo(DemoAddressBook::inEmirates);
    addToCart("1044");
    save("cod_payment");
    ASSERT_TRUE(KQCloud::get(shopcart("setCartCoupon"), Json{{"coupon_code", "MIA3OFF"}}).isOK());
    openPage();
    for (const char* target : {"useInsurance-CN", "useTariffInsurance-CN", "Shipment-CN", "Shipment-CN-cnems_cnems"})
        app.tap(target);

    // Goods 68.49, shipping 3.65, insurance 1.97, tariff 3.50, cash 4.30, coupon -3; at 0.92 euros a dollar.
    EXPECT_EQ(page->record().json["unsigned_cart_amount_usd"].toFloat(), 78.91);
    EXPECT_EQ(page->record().amount(), 72.60);
    EXPECT_EQ(shownTotal(), "€72.60");
}

// Adding up rounded lines can give other cents than converting the whole dollar sum once. The test
// wants the lines on the screen, the grand total and the charge to agree to the cent.
TEST_F(PlaceOrderPage, InAnotherCurrencyTheLinesAddUpToWhatIsCharged) {
    startAsCustomer({.userDefaults = {{UserKey::currency, "EUR"}}});
    addToCart("1020", 7);
    addToCart("1001", 3, "USA");
    ASSERT_TRUE(KQCloud::get(shopcart("setCartCoupon"), Json{{"coupon_code", "WELCOME10"}}).isOK());
    ASSERT_TRUE(KQCloud::get(shopcart("setCartPoints"), Json{{"points", 145}}).isOK());
    openPage();
    for (const char* target : {"useInsurance-CN", "useTariffInsurance-CN", "Shipment-CN", "Shipment-CN-cnems_cnems"})
        app.tap(target);

    // Keeps only digits and minus signs, so "€72.60" becomes 7260 and "-€3.00" becomes -300. This
    // gives cents only if the amount is written with two decimals. The parameter is taken by value
    // because remove() alters the string it is called on.
    const auto cents = [](QString amount) { return amount.remove(QRegularExpression("[^-0-9]")).toInt(); };
    int goods = 0, lines = 0;
    // Within each parcel the unit price in cents times the quantity, plus both insurances and the
    // shipping, has to equal the parcel's own total. The goods of all parcels are summed for the
    // subtotal further down.
    for (const SplitOrder& parcel : page->record().splitOrders()) {
        int ofParcel = 0;
        for (const Json& row : parcel.products())
            ofParcel += cents(row.kq_productPriceFinal()) * row.intValueForKey("quantity");
        const int insurances = cents(parcel.insurancePrice()) + cents(parcel.tariffPrice());
        EXPECT_EQ(ofParcel + insurances + cents(parcel.shipCost()), cents(parcel.total()));
        goods += ofParcel;
    }
    // The first six rows in the box of the grand total are taken as the lines that make it up,
    // with the amount as the second text of each. A row without a second text counts as 0.
    for (const auto& row : app.find("Total-GRAND.TOTAL")->superview()->subviews().first(6))
        lines += cents(textsIn(row).value(1));
    const QString total = shownTotal();
    EXPECT_EQ(cents(textsIn(app.find("Total-ORDER.SUBTOTAL")).value(1)), goods);
    EXPECT_EQ(cents(total), lines);
    // Makes sure that the example is worth something: times 0.92 for euros and times 100 for cents
    // is times 92. If this single conversion gave the same cents as the lines, the checks above
    // could not tell the two ways of rounding apart.
    EXPECT_NE(cents(total), qRound(page->record().json["unsigned_cart_amount_usd"].toFloat() * 92))
        << "The order shows no rounding.";

    kits.answer("card.form", "any-nonce");
    kits.always("card.deviceData", "x");
    choose("braintree");
    placeOrder();
    clock.advance(2);
    // value(0) gives an empty charge if there is none, so the comparison fails without reading
    // past the end of the list.
    shop.withState<DemoLedger>([&](DemoLedger& ledger) { EXPECT_EQ(ledger.charges.value(0).amount, total); });
}

// The login happens on the address screen, which lies above the checkout page. On her return the
// page has to take up the member's price by itself and say so.
TEST_F(PlaceOrderPage, AGuestWhoLogsInBehindThePageSeesHerAddressAndIsToldOfHerNewTotal) {
    startAsGuest();
    // Cheaper for members.
    addToCart("1015");
    openPage();
    const QString guests = shownTotal();
    // Scrolled away from the top on purpose, so that the offset of 0 at the end shows that the
    // page has moved back up.
    app.scrollToEnd("PlaceOrderSegments");
    Notifications::post(Notify::goAddr);
    app.tap("AddressAdd");
    app.tap(text("ADDRESS.LOGIN"));
    app.type("LoginMail", DemoCustomer::demoEmail);
    app.type("LoginPass", DemoCustomer::demoPassword);
    app.tap("LoginSubmit");
    ASSERT_EQ(screenName(), "AddressListViewController");
    app.top<KelbViewController>()->doBackPrev();
    ASSERT_EQ(screenName(), "PlaceOrderViewController");
    EXPECT_NE(shownTotal(), guests);
    EXPECT_EQ(shownTotal(), shopsTotal());
    EXPECT_TRUE(app.sees(text("ORDER.CHANGED")));
    // The list may still be moving when the notice appears, so its offset is read after the clock
    // has gone on.
    clock.advance(1);
    EXPECT_EQ(app.find<ScrollView>("PlaceOrderSegments")->contentOffset().y(), 0);
}

// Three ways in which a wish gets lost are tried in turn: another address rules out the shipment,
// a smaller cart rules out the coupon, and a new session forgets the shipment. Each has to stop
// one payment and name the part concerned.
TEST_F(PlaceOrderPage, BeforeShePaysSheHearsWhatTheShopHasDroppedOfHerWishes) {
    checkOutAsCustomer(DemoAddressBook::inEmirates);
    // The choices hang below the parcel's row, so the row is tapped and the clock moved on before
    // one of them can be tapped.
    const auto shipBy = [this](const QString& code) {
        app.tap("Shipment-CN");
        clock.advance(1);
        app.tap("Shipment-CN-" + code);
    };
    shipBy("mid_east_dt_mail");
    // The second choice is refused, so the first one is still her wish when the address changes.
    // The page must not take the refused one for what she wants.
    shop.reply(shopcart("setCartShipment"), refusal("Not now."));
    shipBy("cnems_cnems");
    app.tap(text("OK"));
    shop.recover();
    app.tap("OrderAddress");
    app.tap("Address502");
    payByCard();
    expectToldOnceOf("SHIPPING.DETAILS", "Nobody takes that mail to Germany.");

    for (const char* productId : {"1004", "1005"}) addToCart(productId);
    openPage();
    app.tap("CouponRow");
    // The newline sends the code, as the return key would.
    app.type("CouponField", "BASKET7\n");
    app.waitForScreens();
    ASSERT_EQ(page->record().couponCode(), "BASKET7");
    app.top<KelbViewController>()->doBackPrev();
    RouteHandler::goShopcart();
    // Changes what is selected in the cart after the coupon was accepted, so the order that
    // checkout opens next is worth less than before.
    app.tap("CartSelect");
    app.tap("CartCheckout");
    app.waitForScreens();
    payByCard();
    expectToldOnceOf("COUPON.POINTS", "What is left costs too little for it.");

    // The loss has to be noticed both when she pays at once and when the page has merely reloaded
    // before she pays.
    for (const bool isPaying : {true, false}) {
        addToCart("1012");
        openPage();
        shipBy("cndhl_cndhl");
        clock.advance(60);
        shop.endSessions();
        isPaying ? payByCard() : page->reloadPlaceOrderWithHUD();
        app.waitForScreens();
        expectToldOnceOf("SHIPPING.DETAILS", "The shop kept it with her session.");
    }
}

// The guest's first try to pay leads to the login instead of a charge. Address and shipment chosen
// before it have to survive the change from guest to customer.
TEST_F(PlaceOrderPage, WithTheLoginAGuestsOrderStillGoesWhereSheHasSentIt) {
    checkOutAsGuestTo({{"first_name", "Ada"},
                       {"last_name", "Quill"},
                       {"address", "9 Hill Road"},
                       {"city", "Sharjah"},
                       {"postcode", "00000"},
                       {"country_id", "784"},
                       {"zone_name", "Ash Shāriqah"},
                       {"telephone", "509998887"}});
    app.tap("Shipment-CN");
    clock.advance(1);
    app.tap("Shipment-CN-mid_east_dt_mail");
    // Read before the login, so that the final comparison would also notice a total that the login
    // has changed.
    const QString total = shownTotal();
    payByCard();
    logInOnScreen();
    ASSERT_EQ(screenName(), "PlaceOrderViewController");
    EXPECT_TRUE(app.sees("Ada Quill"));
    payByCard();
    // Both tries to pay together make one charge, of the guest's total: the first charged nothing,
    // and the second was not held up by a notice.
    EXPECT_EQ(charges(), QStringList{"braintree " + total});
}

TEST_F(PlaceOrderPage, AGuestWhoHasTypedAnAddressHearsThatAnotherWouldGetTheParcel) {
    checkOutAsGuestTo({{"first_name", "Ada"},
                       {"last_name", "Quill"},
                       {"address", "9 Hill Road"},
                       {"city", "Phoenix"},
                       {"postcode", "85001"},
                       {"country_id", "840"},
                       {"zone_id", "1976"},
                       {"zone_name", "Arizona"}});
    ASSERT_TRUE(app.sees("Ada Quill"));
    payByCard();
    // The shop forgets the guest's order, and the account's has the same in it.
    shop.endSessions();
    logInOnScreen();
    ASSERT_EQ(screenName(), "PlaceOrderViewController");
    // With the session gone the order would now go to the account's address, so this try has to
    // end in a notice. expectToldOnceOf() then checks that nothing was charged and pays once more.
    payByCard();
    expectToldOnceOf("SHIPPING.ADDRESS");
}

// The typed address is kept to compare with the one in the account. A correction that she saves
// there herself, from Apt 7 to Apt 17, must not be reported to her as a change by the shop.
TEST_F(PlaceOrderPage, AGuestHearsNothingWhenHerAccountHasTheAddressAndSheCorrectsItThere) {
    Json typed{{"first_name", "Mia"}, {"last_name", "Walker"}, {"address", "48 Maple Avenue"},
               {"address2", "Apt 7"}, {"city", "Phoenix"},     {"postcode", "85004"},
               {"country_id", "840"}, {"zone_id", "1976"},     {"zone_name", "Arizona"}};
    checkOutAsGuestTo(typed);
    payByCard();
    logInOnScreen();
    ASSERT_EQ(screenName(), "PlaceOrderViewController");
    typed.set("address_book_id", DemoAddressBook::inUnitedStates).set("address2", "Apt 17");
    ASSERT_TRUE(KQCloud::get("/index.php?com=customer&t=saveCustomerAddress", typed).isOK());
    openPage();
    payByCard();
    // The first try went to the login, so this one charge is the second try's. A notice would have
    // left the count at 0.
    EXPECT_EQ(charges().count(), 1);
}

// Runs through the changes a customer can make on and around the page, some with late or broken
// replies, and then pays once without a notice. What the page remembers of her wishes therefore
// has to follow each change she makes.
TEST_F(PlaceOrderPage, SheHearsNothingOfWhatSheHasChangedHerself) {
    checkOutAsCustomer();
    const auto insure = [this] {
        app.tap("useInsurance-CN");
        clock.advance(1);
    };
    const auto useCoupon = [this](const char* field, const char* text) {
        app.tap("CouponRow");
        app.type(field, text);
        app.waitForScreens();
    };
    app.tap("OrderAddress");
    app.tap("Address502");
    insure();
    useCoupon("CouponField", "MIA3OFF\n");
    useCoupon("PointsField", "145\n");
    app.tap("CouponCancel");
    app.tap("Shipment-CN");
    clock.advance(1);
    app.tap("Shipment-CN-cnems_cnems");
    // The answer is late, and she has gone on to correct her address.
    shop.hold(shopcart("setCartInsurance"));
    // The reply to this tap stays out until she has saved the corrected address. It then arrives
    // as the older of two answers and must not bring back what was there before.
    insure();
    app.tap("OrderAddress");
    app.tap("AddressEdit502");
    app.type("AddressLine2", "Hinterhaus");
    app.tap("AddressSave");
    shop.recover();
    app.waitForScreens();
    // This time the reply itself is cut short, so the page has to find out from the shop what
    // became of the insurance.
    shop.cutShort(shopcart("setCartInsurance"));
    insure();
    shop.recover();
    // The callback posts the notification that the page listens to, so the order is loaded again
    // in euros before the total is read.
    changeCurrency(*page.ref(), "EUR", [](bool) { Notifications::post(Notify::currencyChange); });
    clock.advance(2);
    const QString total = shownTotal();
    // After all these steps the page and the shop still have to agree, otherwise the payment below
    // would compare two wrong totals.
    EXPECT_EQ(total, shopsTotal());
    payByCard();
    EXPECT_EQ(charges(), QStringList{"braintree " + total});

    // The next order begins anew, and goes to her usual address.
    addToCart("1012");
    openPage();
    // The wish for Address502 belonged to the order just paid. Were it still remembered, the usual
    // address would now count as a change and stop this payment.
    payByCard();
    EXPECT_EQ(charges().count(), 2);

    // The shop gives a coupon by itself and takes it back, and in her account she has chosen another default.
    addToCart("1012");
    ASSERT_TRUE(KQCloud::get(shopcart("setCartCoupon"), Json{{"coupon_code", "WELCOME10"}}).isOK());
    openPage();
    app.tap("OrderAddress");
    app.tap("Address502");
    // Sent straight to the shop and not through the page, so the page cannot count it as her
    // doing. The coupon was not her wish on the page either, so its loss must not stop the
    // payment.
    ASSERT_TRUE(KQCloud::get(shopcart("unsetCartCoupon")).isOK());
    app.open<AddressListViewController>();
    app.tap("Address503");
    app.waitForScreens();
    openPage();
    // She tapped Address502 on the page and later Address503 in her account, and the later choice
    // has to win.
    EXPECT_EQ(page->record().countryCode(), "BR");
    payByCard();
    EXPECT_EQ(charges().count(), 3);
}

// With the answer to the payment lost, the page cannot know whether the order is paid. It has to
// keep what she typed for another try, yet not hold the next order against it.
TEST_F(PlaceOrderPage, TheOrderAfterAPaymentInDoubtIsNotMeasuredByThatOne) {
    checkOutAsCustomer();
    app.tap("OrderAddress");
    app.tap("Address503");
    // Deletes the last two digits of the phone number and types 99 in their place.
    app.type("OrderPhone", "\b\b99");
    const QString typed = page->getPayInfo().safeString("phone_info");
    shop.drop(shopcart("checkoutSubmit"));
    payByCard();
    app.tap(text("OK"));
    shop.recover();
    openPage();
    EXPECT_EQ(page->getPayInfo()["phone_info"], typed) << "The payment may not have arrived.";

    // The shop takes it late, and goes on with her usual address.
    shipTo(DemoAddressBook::inUnitedStates);
    openPage();
    payByCard();
    // The dropped request left no charge, so the one counted here is the new payment. A notice
    // about the changed address would have stopped it and left 0.
    EXPECT_EQ(charges().count(), 1);
}

// The first payment is left hanging while she goes back and prepares a second order. Its success
// then arrives late and may clear only what belongs to the first.
TEST_F(PlaceOrderPage, ALateYesLeavesAloneWhatSheHasSaidAboutTheNextOrder) {
    checkOutAsCustomer(DemoAddressBook::inGermany);
    app.tap("OrderAddress");
    app.tap("Address504");
    shop.hold(shopcart("checkoutSubmit"));
    payByCard();
    app.tap("TopBackBtn");
    app.waitForScreens();
    app.tap(text("OK"));
    addToCart("1012");
    shipTo(DemoAddressBook::inBrazil);
    openPage();
    app.type("OrderPhone", "\b\b99");
    // Taken before the late answer comes, as the measure for what the page still has to know after
    // it and after a reload.
    const Json said = page->getPayInfo();
    shop.recover();
    app.waitForScreens();
    app.tap(text("OK"));
    page->reloadPlaceOrderWithHUD();
    app.waitForScreens();
    EXPECT_EQ(page->getPayInfo(), said);
    payByCard();
    // One charge is the late one and the other is this payment, which no notice has held up.
    EXPECT_EQ(charges().count(), 2);
}

// To the shop she is a guest then, whose order and cart are empty.
TEST_F(PlaceOrderPage, SheGoesOnWithHerOrderWhenTheShopHasEndedHerSession) {
    startAsCustomer();
    RouteHandler::goShopcart();
    app.waitForScreens();
    // The session ends between the cart and the checkout, so opening the checkout has to renew it
    // first. The unchanged total shows that it is her order and not a guest's.
    shop.endSessions();
    app.tap("CartCheckout");
    ASSERT_EQ(screenName(), "PlaceOrderViewController");
    EXPECT_EQ(shownTotal(), "US$68.49");

    shop.endSessions();
    // Now the renewal fails as well. The page may not take the empty order of a guest for hers, so
    // it has to stay open and not say that there is nothing to pay.
    shop.drop(UserHandler::loginPath);
    app.top<PlaceOrderViewController>()->reloadPlaceOrderWithHUD();
    ASSERT_EQ(screenName(), "PlaceOrderViewController");
    EXPECT_FALSE(app.sees(text("NOTHING.TO.PAY")));
    shop.recover();

    clock.advance(60);
    shop.endSessions();
    kits.always("card.deviceData", "x");
    choose("braintree");
    kits.answer("card.form", "any-nonce");
    placeOrder();
    clock.advance(2);
    // The session ended once more just before the payment, and the order still has to be charged
    // once at the total she saw, without a notice.
    EXPECT_EQ(charges(), QStringList{"braintree US$68.49"});
}

TEST_F(PlaceOrderPage, SheFindsHerOrderAgainWhenSheHasToLogInByHandToPayIt) {
    checkOutAsCustomer();
    const QString total = shownTotal();
    // With another password at the shop the app can no longer log her in by itself, which leaves
    // the login by hand as the way on.
    shop.withState<DemoCustomers>(
        [](DemoCustomers& customers) { customers.find(DemoCustomer::demoEmail)->password = "elsewhere"; });
    shop.endSessions();
    choose("paypal");
    placeOrder();
    app.waitForScreens();
    EXPECT_TRUE(app.sees(text("SESSION.ENDED")));
    for (const char* misleading : {"ORDER.CHANGED", "NOTHING.TO.PAY"}) EXPECT_FALSE(app.sees(text(misleading)));

    app.tap(text("CANCEL"));
    // Opening a screen and coming back makes the page load again. It has to keep her order
    // although the shop still sees a guest.
    app.open<KelbViewController>();
    app.top<KelbViewController>()->doBackPrev();
    app.tap("OrderAddress");
    EXPECT_TRUE(app.sees(text("SESSION.ENDED")));
    app.tap(text("CANCEL"));
    // Declining the login must not use up the question: each further step that needs the session
    // asks again.
    placeOrder();
    EXPECT_TRUE(app.sees(text("SESSION.ENDED")));
    app.tap(text("MENU.LOGIN"));
    app.waitForScreens();
    app.type("LoginPass", "elsewhere");
    app.tap("LoginSubmit");
    clock.advance(3);
    ASSERT_EQ(screenName(), "PlaceOrderViewController");
    // The order that she logs in for has to be the one she left, so the total is compared with
    // that from before the session ended.
    EXPECT_EQ(shownTotal(), total);
}

// What she adds then lies in a guest's cart, whose order would become that of whoever pays.
TEST_F(PlaceOrderPage, WhatSheBuysAfterTheShopHasEndedHerSessionIsHerOrder) {
    startAsCustomer();
    shop.endSessions();
    addToCart("1044");
    RouteHandler::goShopcart();
    app.waitForScreens();
    // While the login cannot get through, the cart has to keep her where she is. Going on would
    // open the checkout with a guest's order.
    shop.drop(UserHandler::loginPath);
    app.tap("CartCheckout");
    EXPECT_EQ(screenName(), "CartViewController");
    app.tap(text("OK"));
    shop.recover();
    app.tap("CartCheckout");
    ASSERT_EQ(screenName(), "PlaceOrderViewController");
    // Nobody has typed an address here, so one in the record has to come from her account.
    EXPECT_TRUE(app.top<PlaceOrderViewController>()->record().address().isDict());
    EXPECT_EQ(shownTotal(), shopsTotal());
}

// The reload goes out without a valid session and is held. The session is renewed meanwhile, and
// then the old reply arrives, written for a guest with an empty order. The page must not act on
// it.
TEST_F(PlaceOrderPage, SheGoesOnWithHerOrderWhenAReplyToAGuestArrivesAfterHerNewLogin) {
    checkOutAsCustomer();
    const QString total = shownTotal();
    shop.endSessions();
    shop.hold(shopcart("getCartResult"));
    page->reloadPlaceOrderWithHUD();
    app.settle();
    SessionRenewal::check();
    app.settle();
    shop.recover();
    app.settle();
    ASSERT_EQ(screenName(), "PlaceOrderViewController");
    EXPECT_EQ(shownTotal(), total);
    EXPECT_FALSE(app.sees(text("NOTHING.TO.PAY")));
}

TEST_F(PlaceOrderPage, ALateReplyDoesNotUndoWhatAnotherScreenHasChanged) {
    checkOutAsCustomer();
    // Holds the insurance reply, makes the other change, and only then lets the reply through.
    // That makes the older request the last to be answered.
    const auto whileInsuring = [&](const Callback<>& change) {
        shop.hold(shopcart("setCartInsurance"));
        app.tap("useInsurance-CN");
        change();
        app.waitForScreens();
        shop.recover();
        app.settle();
    };
    whileInsuring([&] {
        app.tap("CouponRow");
        app.type("PointsField", "145\n");
    });
    // The insurance reply was asked for before the points were set, so an order taken over from it
    // unchecked would lose them.
    EXPECT_EQ(page->record().usedPoints(), 145);
    EXPECT_EQ(shownTotal(), shopsTotal());

    whileInsuring([&] {
        app.tap("OrderAddress");
        app.tap("AddressEdit502");
        app.tap("AddressSave");
    });
    EXPECT_EQ(page->record().countryCode(), "DE");
}

// The page from which she has made it is gone, and the order would be another by the time it is paid.
TEST_F(PlaceOrderPage, AChangeThatIsStillOnItsWayIsMadeBeforeTheOrderIsPaid) {
    checkOutAsCustomer();
    shop.hold(shopcart("setCartInsurance"));
    app.tap("useInsurance-CN");
    app.top<KelbViewController>()->doBackPrev();
    openPage();
    kits.always("card.deviceData", "x");
    kits.answer("card.form", "any-nonce");
    choose("braintree");
    placeOrder();
    clock.advance(2);
    // Nothing may be charged as long as the insurance change has no answer, even though the page
    // that sent it is closed.
    EXPECT_EQ(charges(), QStringList());
    // The order changes at the shop during the wait. Once the answers come the page has to look at
    // it again and stop with a notice.
    shipTo(DemoAddressBook::inBrazil);
    shop.recover();
    clock.advance(2);
    EXPECT_TRUE(app.sees(text("ORDER.CHANGED")));
    EXPECT_EQ(charges(), QStringList());
}

TEST_F(PlaceOrderPage, WhatSheAddsFromHerWishesWhileTheShopIsAskedIsNotChargedUnseen) {
    checkOutAsCustomer();
    const QString before = shownTotal();
    placeOrderAtASlowShop();
    // A drag to the left from the right edge brings in the wish list. The later tap at x = 10
    // lands beside it and closes it.
    app.dragFrom({372, 400}, {-260, 0}, 0.2);
    clock.advance(1);
    app.tap("QuickBuy");
    clock.advance(1);
    app.tap("SelectorButton");
    clock.advance(1);
    app.tapAt({10, 400});
    clock.advance(1);
    shop.recover();
    clock.advance(2);
    EXPECT_EQ(charges(), QStringList());
    EXPECT_TRUE(app.sees(text("ORDER.CHANGED")));
    // The total has to differ from the earlier one, which proves that the quick purchase has
    // really reached the order.
    EXPECT_NE(shownTotal(), before);
    EXPECT_EQ(shownTotal(), shopsTotal());
}

TEST_F(PlaceOrderPage, SheStillPaysAfterOneRefusedChangeMeanwhileAndIsNotKeptWaitingByMore) {
    kits.always("card.deviceData", "x");
    // Sends a change whose outcome does not matter here. What counts is that the page sees one
    // made while it is asking the shop.
    const auto tryToAdd = [this] {
        KQCloud::change("/index.php?com=ajax&t=addToCart", {}, {.done = [] {}, .refused = [] {}, .unknown = [] {}});
        clock.advance(1);
    };
    checkOutAsCustomer();
    // In both rounds a change falls into the first questioning. Only in the first round does
    // another fall into the repeated one: then the page has to give up and unlock, with 0 charges.
    // In the second round it pays, which makes 1.
    for (const bool goesOn : {true, false}) {
        kits.answer("card.form", "any-nonce");
        choose("braintree");
        shop.hold(shopcart("getCartResult"));
        placeOrder();
        clock.advance(2);
        tryToAdd();
        // Each hold is set before the release that lets the page go on to that request. In this
        // way the test can stop the page at its next question and place a change exactly there.
        shop.hold(Assumed::path("accountSummary"));
        shop.release(shopcart("getCartResult"));
        clock.advance(1);
        shop.hold(shopcart("getCartResult"));
        shop.release(Assumed::path("accountSummary"));
        clock.advance(1);
        if (goesOn) tryToAdd();
        shop.recover();
        clock.advance(2);
        EXPECT_EQ(charges().count(), goesOn ? 0 : 1);
        EXPECT_FALSE(isLocked());
        if (goesOn) app.tap(text("OK"));
    }
}

TEST_F(PlaceOrderPage, NothingIsChargedWhileAChangeIsUnansweredAlsoWhenOneFollowsAnother) {
    checkOutAsCustomer();
    kits.always("card.deviceData", "x");
    kits.answer("card.form", "any-nonce");
    choose("braintree");
    const auto change = [this](const QString& action) {
        shop.hold(shopcart(action));
        KQCloud::change(shopcart(action), {}, {.done = [] {}, .refused = [] {}, .unknown = [] {}});
    };
    change("first");
    placeOrder();
    clock.advance(2);
    // The next change is sent before the last one is released, so at no moment are all changes
    // answered. After the loop "third" is still held, and the charge has to wait until
    // shop.recover().
    for (const auto& [answered, next] : {std::pair("first", "second"), std::pair("second", "third")}) {
        change(next);
        shop.release(shopcart(answered));
        clock.advance(2);
    }
    EXPECT_EQ(charges(), QStringList());
    shop.recover();
    clock.advance(2);
    EXPECT_EQ(charges().count(), 1);
}

TEST_F(PlaceOrderPage, ACurrencyThatSheChoosesWhileTheShopIsAskedIsNotChargedUnseen) {
    checkOutAsCustomer();
    placeOrderAtASlowShop();
    // The change is made from another screen and its callback does nothing, so the checkout page
    // is not told of it by the test. It still may not charge the old amount.
    changeCurrency(*app.open<KelbViewController>(), "EUR", [](bool) {});
    clock.advance(2);
    shop.recover();
    clock.advance(2);
    EXPECT_EQ(charges(), QStringList());
}

TEST_F(PlaceOrderPage, TheTotalStaysBesideTheButtonAfterALinkInAnotherLanguage) {
    checkOutAsCustomer();
    // Arabic runs from right to left, while the checkout page below was built in the earlier
    // language. After the return and a reload the total and the button must not lie on top of each
    // other.
    Application::open({.address = "kelbrin://prod-1077?lang=ar-AR"});
    app.waitForScreens();
    app.swipeBack();
    page->reloadPlaceOrderWithHUD();
    app.settle();
    ASSERT_EQ(screenName(), "PlaceOrderViewController");
    app.keepPicture("checkout-after-arabic-link");
    EXPECT_FALSE(app.find("PlaceOrderTotal")->frame().intersects(app.find("PlaceOrder")->frame()));
}

TEST_F(PlaceOrderPage, TheBadgeCountsWhatAPurchaseHasLeftInTheCart) {
    startAsCustomer();
    addToCart("1001", 3);
    shop.withState<DemoCustomers>([](DemoCustomers& all) {
        DemoCart& cart = all.find(DemoCustomer::demoEmail)->cart;
        // A row that is not selected is not part of the order, so these three pieces have to
        // remain in the cart after the purchase.
        cart.select(cart.rows().last().id, false);
    });
    // The badge starts at 5 and has to come down to 3. The listener is made after this call, so
    // that it hears only what the payment announces.
    CartRequests::announceCount(5);
    openPage();
    const auto heard = make<Heard>(QStringList{Notify::cartNumChanged.name});
    kits.answer("card.form", "any-nonce");
    kits.always("card.deviceData", "x");
    choose("braintree");
    placeOrder();
    clock.advance(2);
    EXPECT_TRUE(app.sees(text("LABEL.SHOPCART.PAYSUCCESS")));
    EXPECT_EQ(user().shopcartNum, 3);
    EXPECT_EQ(heard->names.size(), 1);

    // She has put something into the cart before the answer comes.
    shop.hold(shopcart("getCartProduct"));
    // Makes the app ask for the cart's count while that answer is held. The newer count of 4 is
    // announced meanwhile, and the late answer must not overwrite it.
    Payment().succeed({});
    CartRequests::announceCount(4);
    shop.recover();
    app.settle();
    EXPECT_EQ(user().shopcartNum, 4);
}

// Otherwise it would ask again for ever.
TEST_F(PlaceOrderPage, AnOrderThatComesBackEmptyClosesItHoweverTheShopWritesThat) {
    startAsCustomer();
    for (const Json& nothing : {Json::list(), Json::dict(), Json(""), Json(false), Json()}) {
        for (const bool isPaying : {false, true}) {
            // A new page is needed in each of the ten rounds, because the round before has closed
            // the last one. It has to open with a real order before the empty reply is put in
            // place.
            openPage();
            choose("paypal");
            shop.reply(shopcart("getCartResult"), success(nothing));
            isPaying ? placeOrder() : page->reloadPlaceOrderWithHUD();
            EXPECT_EQ(screenName(), "HomeViewController") << nothing.serialize().constData();
            EXPECT_FALSE(app.sees(text("ORDER.CHANGED")));
            shop.recover();
        }
    }
}

TEST_F(PlaceOrderPage, OncePaidItFollowsNothing) {
    checkOutAsCustomer();
    // The refusal is held back until after the payment. It then reaches a page that has already
    // finished and must not show it.
    shop.reply(shopcart("getCartResult"), refusal("Your cart is empty."));
    shop.hold(shopcart("getCartResult"));
    Notifications::post(Notify::currencyChange);
    Notifications::post(Notify::placeOrderSuccess, Json{{"orderIds", "77"}});
    shop.release(shopcart("getCartResult"));
    app.settle();
    const int before = asked("getCartResult");

    Notifications::post(Notify::placeOrderFail);
    Notifications::post(Notify::currencyChange);
    // Success is reported a second time, and still one purchase may be logged.
    Notifications::post(Notify::placeOrderSuccess, Json{{"orderIds", "77"}});
    page->onPlaceOrderJsonUpdate(Json::list());
    EXPECT_FALSE(isLocked());
    EXPECT_EQ(asked("getCartResult"), before);
    EXPECT_EQ(TestKits::asked("facebook.logPurchase").size(), 1);
    EXPECT_TRUE(app.sees(text("LABEL.SHOPCART.PAYSUCCESS")));
    EXPECT_FALSE(app.sees("Your cart is empty."));
}

TEST_F(PlaceOrderPage, TheSegmentsFollowOneAnotherWithoutGaps) {
    checkOutAsCustomer();
    addToCart("1044");
    page->reloadPlaceOrderWithHUD();
    // The invalid items and the shipments are unfolded, so the segments below them have to move
    // down by the right amount.
    app.tap("InvalidItems");
    app.tap("Shipment-CN");
    const auto list = app.find<ScrollView>("PlaceOrderSegments");
    QStringList names;
    double y = 0;
    for (const auto& child : list->subviews()) {
        // Children of the list that are not segments have no place in the column and would upset
        // both the order and the positions.
        if (!child.as<PlaceOrderSegmentView>()) continue;
        names.append(child->className().remove("PlaceOrder"));
        // Each segment has to begin where the one before it ends, starting from 0. The last bottom
        // edge must also be the height of the content.
        EXPECT_EQ(child->y(), y);
        y = child->bottom();
    }
    EXPECT_EQ(names.join(u' '), "ErrorItem Address Detail Paymethod CouponPoints Total SafeTips");
    EXPECT_EQ(list->contentSize().height(), y);
}

TEST_F(PlaceOrderPage, ARecordBringsItsTotalAndTheCartsCount) {
    checkOutAsCustomer();
    const auto heard = make<Heard>(QStringList{Notify::cartNumChanged.name});
    // A record without a cart count may change the total, but it says nothing about the cart, so
    // the badge must not be told anything.
    page->onPlaceOrderJsonUpdate(Json(page->record().json).remove("shopcart_num").set("cart_amount", "US$7.31"));
    EXPECT_EQ(shownTotal(), "US$7.31");
    EXPECT_EQ(heard->names.size(), 0);

    // A count of 0 is still a count and has to be announced, unlike a missing one. With no items
    // left the button must not react either.
    change({{"shopcart_num", 0}, {"cart_items", Json::list()}});
    EXPECT_EQ(heard->names.size(), 1);
    EXPECT_EQ(user().shopcartNum, 0);
    EXPECT_FALSE(app.find("PlaceOrder")->userInteraction());
}

TEST_F(PlaceOrderPage, ItReloadsOnceWhenItReturns) {
    checkOutAsCustomer();
    const auto reloadsAfter = [&](const Callback<>& meanwhile) {
        const int before = asked("getCartResult");
        app.open<KelbViewController>();
        meanwhile();
        IContext::getCtx()->rootNavController->pop(false);
        app.settle();
        return asked("getCartResult") - before;
    };
    // Both the notification and the return are reasons to reload, but together they may cost one
    // request only.
    EXPECT_EQ(reloadsAfter([] { Notifications::post(Notify::cartProdsDirty, Json()); }), 1);
    EXPECT_EQ(reloadsAfter({}), 1);
}

TEST_F(PlaceOrderPage, AfterAFailedReloadNothingIsPaidOnTheOldTotal) {
    checkOutAsCustomer();
    const QString old = shownTotal();
    // The order grows at the shop, and the reload that should show this is refused. The page is
    // left with a total that it can no longer rely on.
    addToCart("1020");
    shop.reply(shopcart("getCartResult"), refusal("Try again."));
    Notifications::post(Notify::placeOrderFail);
    EXPECT_TRUE(app.sees("Try again."));
    app.tap(text("OK"));
    EXPECT_EQ(shownTotal(), old);

    shop.recover();
    // The first try has to end in a notice and the new total, without asking for a payment. Only
    // the second try, with that total in view, may go on to the payment.
    placeOrder();
    app.tap(text("OK"));
    EXPECT_EQ(asked("setExpressCheckout"), 0);
    EXPECT_EQ(shownTotal(), shopsTotal());
    EXPECT_NE(shownTotal(), old);
    placeOrder();
    EXPECT_EQ(asked("setExpressCheckout"), 1);
}

TEST_F(PlaceOrderPage, NothingThatChangesDuringAChargeTakesItsOutcomeAway) {
    checkOutAsCustomer();
    kits.answer("card.form", "any-nonce");
    kits.always("card.deviceData", "x");
    shop.hold(shopcart("checkoutSubmit"));
    choose("braintree");
    placeOrder();
    clock.advance(2);
    // The charge has to be on its way by now, otherwise the events below would not fall into it
    // and the test would prove nothing.
    ASSERT_EQ(asked("checkoutSubmit"), 1);
    Notifications::post(Notify::userLogined, Json());
    RouteHandler::openWishListRight();
    clock.advance(1);
    app.tapAt({10, 400});
    clock.advance(1);
    shop.recover();
    clock.advance(2);
    EXPECT_TRUE(app.sees(text("LABEL.SHOPCART.PAYSUCCESS")));
}

TEST_F(PlaceOrderPage, AFailedPaymentLeavesTheCurrencyOfTheProvidersPage) {
    checkOutAsCustomer();
    // The cookie stands for a currency that the payment provider's page has left behind. After the
    // failure the page has to load the order in it, and both the total and the currency row have
    // to show it.
    CookieUtils::setCookie(IContext::getCtx()->envs->hostServer.get(), "currency", "EUR");
    Notifications::post(Notify::placeOrderFail);
    EXPECT_TRUE(shownTotal().startsWith("€"));
    EXPECT_EQ(textsIn(app.find("OrderCurrency")).first(), "EUR");
}

// Runs the same page once per language, since the length of the texts and the direction of writing
// decide whether they fit.
class PlaceOrderLook : public PlaceOrderTest, public testing::WithParamInterface<const char*> {};

TEST_P(PlaceOrderLook, NoTextIsCutOff) {
    startAsCustomer({.userDefaults = {{UserKey::language, GetParam()}}});
    shipTo(DemoAddressBook::inBrazil);
    // Many products, a second parcel and the unfolded rows bring as many different labels as
    // possible onto the screen.
    for (const char* productId : {"1044", "1002", "1008", "1012"}) addToCart(productId, 2);
    addToCart("1001", 1, "USA");
    openPage();
    for (const char* target : {"useInsurance-CN", "useTariffInsurance-CN", "InvalidItems", "Shipment-CN"}) {
        app.tap(target);
        clock.advance(2);
    }
    // A label limited to two lines is allowed to be shortened; with any other number of lines the
    // whole text has to fit.
    for (const auto& label : all<Label>())
        EXPECT_FALSE(label->isCutOff() && label->lines() != 2) << qPrintable(label->text());

    const auto list = app.find<ScrollView>("PlaceOrderSegments");
    // Takes one picture per screenful, the last one perhaps partly empty: a content of 1500 in a
    // list of 700 gives pictures at 0, 700 and 1400.
    for (int screen = 0; screen * list->height() < list->contentSize().height(); ++screen) {
        list->setContentOffset({0, screen * list->height()});
        app.keepPicture(QString("place-order-%1-%2").arg(GetParam()).arg(screen));
    }
}

INSTANTIATE_TEST_SUITE_P(Languages, PlaceOrderLook, testing::Values("en-GB", "de-DE", "ar-AR"));

}  // namespace
