// What each flow sends and reports. How they all bear up under trouble is in troubles_test.cpp.

#include <QThread>
#include <QTimer>

#include "account/service/contact_us_view_controller.h"
#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/util/ex_util.h"
#include "cart/page/cart_view_controller.h"
#include "checkout/methods/pay_method.h"
#include "orders/list/my_orders_view_controller.h"
#include "orders/order_detail_view_controller.h"
#include "orders/order_record.h"
#include "payment/again/client_token.h"
#include "payment/again/sheet_method.h"
#include "payment/brazil/brazil_handler.h"
#include "payment/card/apple_pay_handler.h"
#include "payment/card/credit_card_handler.h"
#include "payment/card/device_pay_contact.h"
#include "payment/payment_form.h"
#include "payment/payment_in_doubt.h"
#include "payment/paypal/paypal_ec_view_controller.h"
#include "payment/paypal/paypal_handler.h"
#include "payment/web/web_pay_handler.h"
#include "payment/web/web_pay_method.h"
#include "payment/web/web_pay_view_controller.h"
#include "platform/device/application.h"
#include "platform/device/device.h"
#include "platform/net/cookies.h"
#include "platform/queues/clock.h"
#include "platform/store/folders.h"
#include "platform/store/user_defaults.h"
#include "platform/store/whole_file.h"
#include "routing/route_handler.h"
#include "tests/payment/payment_test.h"
#include "tests/support/heard.h"
#include "toolkit/touch/touches.h"
#include "toolkit/web/web_view.h"
#include "toolkit/window/phone_screen.h"
#include "user/currency/currency_handler.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"
#include "user/user_handler.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// An order of the demo customer that still waits for its payment. ofOrder() takes it unless a test
// names another.
constexpr auto unpaidOrderId = "52010003";
// From this answer the app learns whom the shop takes her for. Tests drop or hold it to keep the
// app from noticing a login.
constexpr auto indexData = "/index.php?com=index&t=getIndexData";
// In a page: asks for "/seen" once there is something to see, which then hears taps, too.
constexpr auto tellsSight = R"(<script>new PerformanceObserver(paints => {
    if (paints.getEntriesByName('first-contentful-paint').length) requestAnimationFrame(() => fetch('/seen'));
}).observe({type: 'paint'})</script>)";

// Notes where it hears a tap.
const QString payPage = tellsSight + QString(R"(<script>heard = ''; onclick = tap => heard += tap.clientX + ' '</script>
<button style="position: fixed; inset: 0; width: 100%">Pay</button>)");

// Whenever the main thread has a folder's names put on the disk.
thread_local std::function<void()> onSync;

// Joins the payment flows to lists that a test can read. `record` is the cart as she last saw it,
// `outcomes` collects what the callbacks report, and `payResult` keeps the last success.
class PaymentFlows : public PaymentTest {
protected:
    // Takes `record` once. A test that changes the cart later on keeps the old record unless it
    // fetches a new one, which is how an order comes to differ from what she has seen.
    void start(const QString& currency = "EUR") {
        startAsCustomer(paying(currency));
        app.open<KelbViewController>();
        record = KQCloud::get(shopcart("getCartResult")).result();
    }
    // Puts both callbacks on a payment. A flow that ends without calling either leaves `outcomes`
    // empty, and some tests expect just that.
    Payment heard(Payment payment) {
        payment.onPaid = [this](const Json& result) { outcomes.append("paid"), payResult = result; };
        payment.onFailed = [this] { outcomes.append("failed"); };
        return payment;
    }
    Payment ofCart(const Json& payInfo = Json::dict()) { return heard(Payment::ofCart(payInfo, record)); }
    // Loads the unpaid order in any case and then writes `id` over its number. An empty id so
    // gives an order that looks complete but names nothing.
    Payment ofOrder(const QString& id = unpaidOrderId) {
        const Json order = KQCloud::get(OrderRecord::loadPath, Json{{"orders_id", unpaidOrderId}}).result();
        return heard(Payment::ofOrder(Json(order).set("orders_id", id)));
    }
    // Each call makes the shop issue a new token, for the cart or for one order, and leaves it in
    // the user, where a finished payment clears it.
    static Ref<CardKit> client(const QString& orderId = {}) {
        const Json reply = orderId.isEmpty()
                               ? KQCloud::get(shopcart("getBraintreeToken"))
                               : KQCloud::get("/index.php?com=customer&t=braintreeToken", Json{{"orders_id", orderId}});
        return CardKit::client(user().brainTreeClientToken = reply.msg());
    }
    static KQUser& user() { return *IContext::getCtx()->user; }
    // To the app she is a guest: the answer to her login was lost.
    void checkOutWhileTheShopLogsIn(const QString& mail) {
        const QString password = DemoCustomer::demoPassword;
        // The demo customer exists from the start, other addresses do not, so an account is made
        // where none is found.
        shop.withState<DemoCustomers>([&](DemoCustomers& customers) {
            if (!customers.find(mail)) customers.signUp(mail, password);
        });
        startAsGuest(paying("USD"));
        openPage();
        choose("paypal");
        // Posted past the app's own login, so the shop's session belongs to the account while the
        // app still holds a guest. It comes last because the checkout must have been drawn for the
        // guest.
        KQCloud::post(UserHandler::loginPath, UserHandler::loginFields(mail, password), true, {});
    }
    // The shop makes her an account, whose password nobody has told her.
    void payAsGuestWithoutAnswer(const Callback<>& loseMore = {}) {
        checkOutAsGuest("CHF");
        payWithoutAnswer(loseMore);
    }
    void payWithoutAnswer(const Callback<>& loseMore) {
        choose("paypal");
        placeOrder();
        const QString completion = shopcart("doExpressCheckoutPayment");
        shop.cutShort(completion);
        // Held as well as cut short: `loseMore` needs a moment in which the shop has the payment
        // and the app has no answer yet. release() ends only the holding, so the answer is then
        // lost.
        shop.hold(completion);
        press("pay");
        loseMore();
        shop.release(completion);
        app.waitForScreens();
        EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
        app.tap(text("OK"));
    }
    void expectOrderInList() {
        EXPECT_EQ(app.top()->className(), "MyOrdersViewController");
        // The first order made in a test gets this number, and later ones count on from it.
        EXPECT_TRUE(app.sees(QString::number(52020001)));
    }
    DemoOrder newestOrderOf(const QString& email) {
        app.waitForScreens();
        DemoOrder order;
        // An unknown address or an account without orders leaves the order empty, so the caller's
        // comparison fails instead of the lookup.
        shop.withState<DemoCustomers>([&](DemoCustomers& customers) {
            if (const DemoCustomer* customer = customers.find(email)) order = customer->orders.all().value(0);
        });
        return order;
    }
    void goTo(const QString& path) {
        // Waits first, since the provider's page must have come before it can be led on.
        app.waitForScreens();
        app.web().go(shop.address("web", path));
    }
    void openBank() {
        WebPayHandler::pay("sofort", ofCart());
        app.waitForScreens();
    }
    // With the mouse, so long after the last one.
    void tapAt(double x, double after) {
        // The clock moves before the tap, and the tap carries the new time, so the app sees a real
        // pause between two taps.
        clock.advance(after);
        clickWindow({x, 500}, Clock::monotonic());
    }
    // In a page that notes where it hears a tap. It has only just been painted.
    void expectOnlyTheLaterTapIsHeard(int x) {
        // The first tap comes 0.3 seconds after the page was painted and must be swallowed. The
        // second comes a second later and 15 points further right, so its place tells it apart:
        // from 100 only "115 " may be noted.
        tapAt(x, 0.3);
        tapAt(x + 15, 1);
        // Waits for the later tap to arrive and compares the whole note after that. Comparing at
        // once could pass before the page had heard anything.
        EXPECT_TRUE(eventually([&] { return app.web().run("heard").toText().endsWith(QString("%1 ").arg(x + 15)); }));
        EXPECT_EQ(app.web().run("heard"), Json(QString("%1 ").arg(x + 15)));
    }
    // The places of the missed payments in the error log.
    QStringList missedPayments() {
        // The log is sent with a delay, so the clock has to pass it before the requests are read.
        clock.advance(12);
        QStringList places;
        for (const DemoRequest& request : shop.requests("/gelf"))
            if (request.json().has("errPlace")) places.append(request.json()["errPlace"].toText());
        return places;
    }

    Json record, payResult;
    QStringList outcomes;
};

}  // namespace

// In place of the system's.
extern "C" int fsync(int file) {
    // The hook is kept per thread, so a file that another thread writes does not call it. The data
    // still goes to the disk below, and the caller gets the real result.
    if (onSync) onSync();
    return fdatasync(file);
}

TEST_F(PaymentFlows, TheCardFormShowsTheTotalAndItsNonceIsPostedWithThePayInfo) {
    start();
    // Counts how often the cart is told to reload, which has to happen once for the one purchase.
    const auto heard = make<Heard>(QStringList{Notify::cartProdsReload.name});
    kits.answer("card.form", "nonce-1");
    kits.answer("card.deviceData", "device-1");
    // The "deviceData" given here must lose against the kit's "device-1", while the other fields
    // have to arrive unchanged.
    CreditCardHandler::instance()->pay(client(),
                                       ofCart({{"phone_info", "555"}, {"UseHttps", "2"}, {"deviceData", "x"}}));
    // A second payment while the first form is open. It is ignored: one form was asked for, and
    // the phone that is sent is 555.
    CreditCardHandler::instance()->pay(client(), ofCart({{"phone_info", "777"}}));
    app.waitForScreens();

    EXPECT_THAT(kits.asked("card.form"), ElementsAre(Json{{"title", "Payment"},
                                                          {"summaryTitle", "Total amount:"},
                                                          {"summaryText", "2 items"},
                                                          {"amount", record["cart_amount"]}}));
    // Compared as a whole, so a field too many fails as well. Both "payCode" and "payType" say
    // braintree, which is where a card differs from Apple Pay.
    EXPECT_EQ(shop.requests("shopcart", "checkoutSubmit").last().params, (Json{{"com", "shopcart"},
                                                                               {"t", "checkoutSubmit"},
                                                                               {"setBraintreeCustomerId", "0"},
                                                                               {"payment_method_nonce", "nonce-1"},
                                                                               {"payCode", "braintree"},
                                                                               {"UseHttps", "2"},
                                                                               {"payType", "braintree"},
                                                                               {"phone_info", "555"},
                                                                               {"deviceData", "device-1"}}));
    EXPECT_EQ(payResult, success("52020001").set("orderIds", "52020001"));
    EXPECT_EQ(heard->names.size(), 1) << "an open cart still has what she has bought";
    // The token is spent with the payment and must not serve another one.
    EXPECT_EQ(user().brainTreeClientToken, "");
    EXPECT_THAT(loggedEvents("Payment"), ElementsAre("Payment Braintree_Success"));
}

TEST_F(PaymentFlows, BeforeTheShopCanChargeNoPowerCutTakesTheNoteOfThePayment) {
    start();
    kits.answer("card.form", "nonce-1");
    kits.answer("card.deviceData", "device-1");
    bool isSafe = false;
    // Runs at each sync to the disk and reads the file itself, since a restart would find only
    // what is there. One moment with the note written and nothing yet submitted proves the order
    // of the two steps.
    onSync = [&] {
        isSafe |= WholeFile::read(Folders::settings() + "/defaults.json").contains(UserKey::unseenPayment) &&
                  shop.requests("shopcart", "checkoutSubmit").isEmpty();
    };
    CreditCardHandler::instance()->pay(client(), ofCart());
    app.waitForScreens();
    // The hook refers to `isSafe` on this test's stack, so it has to go before the test ends.
    onSync = nullptr;
    EXPECT_TRUE(isSafe);
    EXPECT_THAT(outcomes, ElementsAre("paid"));
}

// The shop would charge what is in her cart now, which may be more than the form has shown. An order stays as it was.
TEST_F(PaymentFlows, OnceSheHasBeenLoggedInAnewOnlyAnOrderIsStillCharged) {
    start();
    // Opens the form, changes the cart, renews the login and then taps "Pay". The order of steps
    // matters: the form must already show the old total when the cart changes.
    const auto payAfterLogin = [this](const QString& orderId) {
        outcomes.clear();
        CreditCardHandler::instance()->pay(client(orderId), orderId.isEmpty() ? ofCart() : ofOrder(orderId));
        addToCart("1020");
        UserHandler::logInAgain({});
        // Lets the new login finish, so the tap meets the new session and not the change itself.
        app.settle();
        app.tap("Pay");
        app.waitForScreens();
        return outcomes.join(' ');
    };
    EXPECT_EQ(payAfterLogin(""), "failed");
    EXPECT_TRUE(app.sees(text("ORDER.CHANGED")));
    app.tap(text("OK"));
    EXPECT_THAT(charges(), IsEmpty());
    // The same change of the cart does not touch an order, whose content the shop has fixed.
    EXPECT_EQ(payAfterLogin(unpaidOrderId), "paid");
}

TEST_F(PaymentFlows, ALinkHomeEndsNoPaymentUnasked) {
    startAsCustomer(paying("USD"));
    for (const char* method : {"braintree", "paypal"}) {
        addToCart("1020");
        openPage();
        choose(method);
        placeOrder();
        app.waitForScreens();
        // The link asks the app to go home while a payment is open. Where it asks whether to
        // leave, she stays.
        Application::open({.address = "kelbrin://home"});
        if (app.sees(text("NO"))) app.tap(text("NO"));
        // A card is paid in the app's own form, PayPal in its web page, hence two kinds of tap.
        method == QString("paypal") ? press("pay") : app.tap("Pay");
        app.waitForScreens();
        EXPECT_TRUE(app.sees(text("VIEW.ORDER.LIST"))) << method;
    }
    EXPECT_EQ(charges().size(), 2);
}

TEST_F(PaymentFlows, ACardIsNotChargedWithoutAClientDeviceDataOrTheShopsYes) {
    start();
    // Without a client there is no form to show, so she is told at once.
    CreditCardHandler::instance()->pay(nullptr, ofCart());
    EXPECT_TRUE(app.sees(text("BRAINTREE.INIT.FAIL")));
    app.tap(text("OK"));

    // Empty device data is as bad as none. The card has passed the form by then, yet nothing may
    // be posted.
    kits.answer("card.deviceData", "");
    CreditCardHandler::instance()->pay(client(), ofCart());
    app.tap("Pay");
    app.waitForScreens();
    EXPECT_TRUE(app.sees(text("CREDIT.CARD.CHECKOUT.ERROR")));
    EXPECT_FALSE(app.sees(text("VERIFY.PAYMENT")));
    // Cleared although nothing was sent, so the next try has to begin with a new token.
    EXPECT_EQ(user().brainTreeClientToken, "");
    EXPECT_EQ(shop.requests("shopcart", "checkoutSubmit").count(), 0);

    // A list is no yes, though it is a well-formed answer. Anything but a clear success has to
    // count as a failure.
    shop.reply(shopcart("checkoutSubmit"), Json::list({1}));
    CreditCardHandler::instance()->pay(client(), ofCart());
    app.tap("Pay");
    EXPECT_THAT(outcomes, ElementsAre("failed", "failed"));
    EXPECT_THAT(loggedEvents("Payment"), ElementsAre("Payment Braintree_DeviceData_Fail", "Payment Braintree_Fail"));
}

TEST_F(PaymentFlows, ACardThatSheLeavesBeforeItIsSentIsNotCharged) {
    start();
    // Stops the flow between the form and the charge, the last point at which she can still leave.
    kits.hold("card.deviceData");
    CreditCardHandler::instance()->pay(client(), ofCart());
    app.tap("Pay");
    // Asked through a fresh payment object: that a payment is under way is known to all of them,
    // not to the one that runs.
    EXPECT_FALSE(ofCart().mayStart());
    app.tap("TopBackBtn");
    clock.advance(1);
    // Nothing has been sent, so she may go without a question, and the next payment may start at
    // once.
    EXPECT_FALSE(app.find("Alert"));
    EXPECT_TRUE(ofCart().mayStart());
    // The device data comes after she has left. The abandoned flow must not pick it up and charge
    // her.
    kits.release("card.deviceData");
    app.waitForScreens();
    EXPECT_THAT(charges(), IsEmpty());
}

TEST_F(PaymentFlows, WhatChangesWhileTheDeviceIsScreenedIsSeenBeforeItIsCharged) {
    startAsCustomer(paying("USD"));
    QStringList due;
    for (const char* method : {"braintree", "applepay"}) {
        SCOPED_TRACE(method);
        addToCart("1020");
        openPage();
        choose(method);
        kits.hold("card.deviceData");
        placeOrder();
        app.tap("Pay");
        // The cart changes after "Pay" and before the charge, while the device data is held. The
        // check against the shop therefore has to come after the device data, not before.
        addToCart("1004", 2);
        kits.release("card.deviceData");
        app.waitForScreens();
        EXPECT_TRUE(app.sees(text("ORDER.CHANGED")));
        EXPECT_EQ(charges(), due);

        app.tap(text("OK"));
        // Taken after the message is closed, when the page shows the new total. The second try
        // must charge exactly this.
        due.append(method + (u' ' + shownTotal()));
        placeOrder();
        app.tap("Pay");
        app.waitForScreens();
        EXPECT_EQ(charges(), due);
    }
    // Two reports for two sheets, both from Apple Pay: the first ends with a failure because of
    // the changed order, the second with success.
    EXPECT_THAT(kits.asked("devicePay.report"), ElementsAre(Json{{"succeeded", false}}, Json{{"succeeded", true}}));
}

TEST_F(PaymentFlows, TheShopsLastAnswerLocksTheOrderAndNotWhereSheHasGoneMeanwhile) {
    start();
    kits.hold("card.deviceData");
    CreditCardHandler::instance()->pay(client(), ofCart());
    app.tap("Pay");
    app.open<KelbViewController>();
    // This is the shop's last word on the order before the charge. Holding it gives time to look
    // at what is locked.
    shop.hold(shopcart("getCartResult"));
    kits.release("card.deviceData");
    app.settle();
    // She is on another page now, and the overlay must not cover it.
    EXPECT_FALSE(app.find("ProgressOverlay"));
    app.tap("TopBackBtn");
    app.waitForScreens();
    // Back at the order, the overlay is there: it had been put on the order's page all along.
    EXPECT_TRUE(app.find("ProgressOverlay"));
    shop.recover();
    app.waitForScreens();
    EXPECT_THAT(charges(), ElementsAre("braintree " + record["cart_amount"].toText()));
}

TEST_F(PaymentFlows, TheShopRefusesASpentNonceOrToken) {
    start();
    // Posts straight to the demo shop, past the app. The test makes sure that the shop itself is
    // strict, since the other tests rely on it to catch a double charge.
    const auto post = [](const char* nonce) {
        return KQCloud::post(shopcart("checkoutSubmit"), {{"payment_method_nonce", nonce}, {"deviceData", "d"}}, true,
                             {})
            ->result;
    };
    client();
    ASSERT_TRUE(post("first").isOK());
    // The first purchase has emptied the cart, and without a product the refusal could have
    // another reason.
    addToCart("1020");
    EXPECT_EQ(post("second").errorMsg(), "The payment session has expired.");
    // With a new token only the nonce is old, so this refusal is about the nonce alone, as the one
    // before was about the token.
    client();
    EXPECT_EQ(post("first").errorMsg(), "This payment was sent before.");
    EXPECT_EQ(charges().size(), 1);
}

TEST_F(PaymentFlows, TheDeviceAuthorisesTheWholeAmountOrNothing) {
    start();
    // A decimal comma, a word and nothing: none of them can be read as an amount for certain, so
    // no sheet may open. Read loosely, "1.240,50" might become 1.24.
    for (const char* written : {"1.240,50", "free", ""}) {
        record.set("unsigned_cart_amount", written);
        ApplePayHandler::instance()->pay(client(), ofCart());
    }
    EXPECT_THAT(kits.asked("devicePay.sheet"), IsEmpty());

    // Commas between the thousands are no obstacle. The sheet and the shop both get 1240.50.
    record.set("unsigned_cart_amount", "1,240.50");
    ApplePayHandler::instance()->pay(client(), ofCart());
    app.tap("Pay");
    EXPECT_EQ(kits.asked("devicePay.sheet").value(0)["amount"], "1240.50");
    EXPECT_EQ(shop.requests("shopcart", "checkoutSubmit").last().param("AMT"), "1240.50");
}

TEST_F(PaymentFlows, TheDeviceSheetShowsTheAmountAndEndsWithTheShopsAnswer) {
    start();
    // The amount comes as a number with one decimal, which the sheet must show as 12.50. The
    // dollar amount beside it differs, so a mix-up of the two would be seen.
    record.set("unsigned_cart_amount", 12.5).set("unsigned_cart_amount_usd", 13.59);
    shop.hold(shopcart("checkoutSubmit"));
    ApplePayHandler::instance()->pay(client(), ofCart({{"phone_info", "555"}}));
    app.tap("Pay");

    const Json sheet = kits.asked("devicePay.sheet").value(0);
    EXPECT_EQ(sheet["amount"].toText() + sheet["currencyCode"].toText() + sheet["countryCode"].toText(), "12.50EURUS");
    const DemoRequest post = shop.requests("shopcart", "checkoutSubmit").last();
    EXPECT_EQ(post.param("AMT") + post.param("CURRENCYCODE"), "12.5EUR");
    EXPECT_EQ(post.param("payType") + " " + post.param("payCode"), "applepay braintree");
    // The phone that she has confirmed on the sheet goes before the 555 of the checkout.
    EXPECT_EQ(post.param("phone_info"), "07700900123");
    // The sheet must not show success or failure while the shop has not answered.
    EXPECT_THAT(kits.asked("devicePay.report"), IsEmpty());

    // A link has opened something over it.
    stack()->presented()->present(make<ViewController>());
    shop.recover();
    app.waitForScreens();
    // The shop's own cart does not come to the 12.50 written into the record above, so it refuses
    // and the sheet has to report a failure.
    EXPECT_THAT(kits.asked("devicePay.report"), ElementsAre(Json{{"succeeded", false}}));
    EXPECT_TRUE(app.sees("Your order has changed. Please check it again."));
    // The refusal closes the sheet's page and the one that was opened over it.
    EXPECT_FALSE(stack()->presented());
    EXPECT_THAT(charges(), IsEmpty());
}

TEST_F(PaymentFlows, WhatALogoutHasClosedNeitherChargesLateNorClosesTheNextSheet) {
    start();
    const QString nonce = "card.nonceOfDevicePayment";
    // The payment waits for its nonce when the logout comes, so its flow is still alive after its
    // form has closed.
    kits.hold(nonce);
    ApplePayHandler::instance()->pay(client(), ofCart());
    app.tap("Pay");
    Notifications::post(Notify::forceLogout);
    clock.advance(6);
    EXPECT_FALSE(PaymentForm::isOpen());

    logIn();
    app.open<KelbViewController>();
    ApplePayHandler::instance()->pay(client(), ofCart());
    clock.advance(30);
    EXPECT_THAT(kits.asked("devicePay.report"), ElementsAre(Json{{"succeeded", false}}));
    // Should the late nonce set the old payment going again, it would stop here, and mayStart()
    // below would say no. Without this the test could not tell a stopped flow from one that had
    // merely failed.
    kits.hold("card.deviceData");
    kits.release(nonce);
    app.waitForScreens();
    // The late nonce belongs to the first sheet. It must not close the second, which is open by
    // now.
    EXPECT_TRUE(PaymentForm::isOpen());
    EXPECT_TRUE(ofCart().mayStart());
    EXPECT_THAT(charges(), IsEmpty());
}

TEST_F(PaymentFlows, AnOrderPaidByDeviceGoesToTheAddressOnTheSheet) {
    startAsCustomer(paying("USD"));
    shipTo(DemoAddressBook::inGermany);
    openPage();
    choose("applepay");
    placeOrder();
    app.tap("Pay");
    const DemoOrder order = newestOrderOf(DemoCustomer::demoEmail);
    EXPECT_EQ(order.payCode, "applepay");
    // The street is the one from the sheet, so the order follows what she confirmed there.
    EXPECT_EQ(order.address["entry_street_address"], "Lindenstraße 12");
}

TEST_F(PaymentFlows, AfterMonthsInOneRunSheStillPaysWhatSheHasSeen) {
    startAsCustomer(paying("EUR"));
    shipTo(DemoAddressBook::inGermany);
    QStringList due;
    for (const auto& [method, button] : {std::pair("applepay", "Pay"), {"sofort", ""}, {"paypal", ""}}) {
        // The quantity grows from one to three, so each round has its own total and no charge can
        // pass for another.
        addToCart("1004", 1 + int(due.size()));
        openPage();
        choose(method);
        due.append(method + (u' ' + shownTotal()));
        EXPECT_TRUE(shownTotal().contains(u'€'));
        // A customer's session is not renewed twice in ten seconds.
        clock.advance(10);
        // A month goes by between seeing the total and placing the order. Rates, tokens and
        // sessions may have aged, and the charge must still match the total on the page.
        clock.set(Clock::date().addDays(31));
        placeOrder();
        *button ? app.tap(button) : press("pay");
        app.waitForScreens();
        EXPECT_EQ(charges(), due);
        stack()->popToRoot(false);
    }
    const Json sheet = kits.asked("devicePay.sheet").value(0);
    // Joins the sheet's amount and currency in the manner of the shown total, so that the sheet
    // too is compared with what the page said.
    EXPECT_EQ("applepay €" + sheet["amount"].toText() + sheet["currencyCode"].toText(), due[0] + "EUR");
}

TEST_F(PaymentFlows, ARenewedSessionChargesNothingByItselfAndCostsNoTap) {
    startAsCustomer(paying("USD"));
    shipTo(DemoAddressBook::inGermany);
    openPage();
    choose("applepay");
    const QString total = shownTotal();
    // The session ends on the shop's side alone, and the app finds out when it comes back to the
    // front.
    shop.endSessions();
    Application::enterBackground();
    clock.advance(3600);
    Application::enterForeground();
    app.settle();
    EXPECT_EQ(shownTotal(), total);
    // Renewing the session may repeat requests. A payment must not be among them.
    EXPECT_THAT(charges(), IsEmpty());
    placeOrder();
    app.tap("Pay");

    addToCart("1004");
    openPage();
    choose("applepay");
    const QString next = shownTotal();
    // This time the session ends directly before the order is placed. The one tap has to renew it
    // and open the sheet as well.
    shop.endSessions();
    placeOrder();
    app.tap("Pay");
    EXPECT_THAT(charges(), ElementsAre("applepay " + total, "applepay " + next));
}

TEST_F(PaymentFlows, PaypalOpensAtTheFirstTapAlsoWhenTheShopHasEndedTheSession) {
    startAsCustomer(paying("USD"));
    openPage();
    choose("paypal");
    const QString total = shownTotal();
    shop.endSessions();
    placeOrder();
    press("pay");

    // Loaded before the session ends, since loading would itself renew it and leave nothing to
    // test.
    const Payment order = ofOrder();
    // A customer's session is not renewed twice within ten seconds, so the clock has to pass that
    // limit first.
    clock.advance(11);
    shop.endSessions();
    PaypalHandler::pay(order);
    press("pay");
    EXPECT_THAT(charges(), ElementsAre("paypal " + total, "paypal " + order.record.safeString("format_total")));
}

TEST_F(PaymentFlows, WhileSheApprovesAtPaypalOnlyTheSessionMayChange) {
    startAsCustomer(paying("USD"));
    openPage();
    choose("paypal");
    placeOrder();
    app.waitForScreens();
    // Added while PayPal's page is open, so she approves a total that no longer fits the cart.
    addToCart("1004");
    press("pay");
    app.waitForScreens();
    EXPECT_TRUE(app.sees(text("ORDER.CHANGED")));
    app.tap(text("OK"));
    EXPECT_EQ(app.top(), page.ref());
    // Her approval alone takes no money. That needs the completion, which the app has to hold back
    // here.
    EXPECT_EQ(shop.requests(shopcart("doExpressCheckoutPayment")).count(), 0);

    const QString total = shownTotal();
    placeOrder();
    app.waitForScreens();
    shop.endSessions();
    // Holds the check that follows her approval, to look at the page during that time.
    shop.hold(shopcart("getCartResult"));
    press("pay");
    // A touch in the middle of the page must meet something other than the web view.
    EXPECT_NE(Touches::hitTest(app.web().view()->center()), app.web().view()) << "she could cancel there meanwhile";
    shop.release(shopcart("getCartResult"));
    app.waitForScreens();
    EXPECT_THAT(charges(), ElementsAre("paypal " + total));
    EXPECT_EQ(newestOrderOf(DemoCustomer::demoEmail).payCode, "paypal");
}

TEST_F(PaymentFlows, WithoutAConnectionNothingIsPaidAndSheIsNotToldThatItMayBe) {
    startAsCustomer(paying("USD"));
    openPage();
    for (const char* method : {"paypal", "braintree"}) {
        choose(method);
        // The check of the cart is lost, not the charge. At that point nothing can have been paid,
        // so the message may say so plainly.
        shop.drop(shopcart("getCartResult"));
        placeOrder();
        if (app.find("Pay")) app.tap("Pay");
        app.waitForScreens();
        EXPECT_TRUE(app.sees(KQCloud::errorHttpJson().errorMsg())) << method;
        EXPECT_FALSE(app.sees(text("PAY.IN.DOUBT"))) << method;
        shop.recover();
        clock.advance(5);
    }
    EXPECT_THAT(charges(), IsEmpty());
}

// The answer to her login was lost. The account has no address either, so its order looks the same.
TEST_F(PaymentFlows, AGuestWhomTheShopTakesForACustomerFindsTheOrderInThatAccount) {
    const QString mail = "lena@shop.example";
    checkOutWhileTheShopLogsIn(mail);
    // No welcome may cover PayPal's page.
    shop.acceptUnknownLogin();
    // Drops a single lookup, so the app asks who she is and gets no answer. She remains a guest in
    // the app while the shop already accepts her login.
    shop.drop(indexData);
    SessionRenewal::lookForAccount();
    app.settle();
    shop.recover(indexData);
    const QString total = shownTotal();
    // The payment goes through as a guest's, and the order lands in the account that the shop has
    // in its session.
    placeOrder();
    press("pay");
    EXPECT_EQ(newestOrderOf(mail).id, "52020001");
    EXPECT_THAT(charges(), ElementsAre("paypal " + total));
    clock.advance(10);
    // Opening the cart asks the shop again, and this time the app learns of the account.
    app.open<CartViewController>();
    app.settle();
    EXPECT_EQ(user().usermail, mail);
}

// The answer was lost, and the shop called her a guest until then.
TEST_F(PaymentFlows, AGuestWhoseLoginTheShopTakesLateIsLoggedInBeforeItsAddressIsUsed) {
    checkOutWhileTheShopLogsIn(DemoCustomer::demoEmail);
    placeOrder();
    app.waitForScreens();
    // The demo customer has addresses, so the order is no longer the one that the guest saw. She
    // is logged in and has to look at it again.
    EXPECT_TRUE(app.sees(text("ORDER.CHANGED")));
    EXPECT_EQ(user().usermail, DemoCustomer::demoEmail);
}

TEST_F(PaymentFlows, AGuestWhoseOrderWentToAnAccountIsLoggedInToIt) {
    const QString mail = "lena@shop.example";
    checkOutWhileTheShopLogsIn(mail);
    placeOrder();
    press("pay");
    EXPECT_EQ(newestOrderOf(mail).id, "52020001");
    // No later page is needed here: the payment itself leads the app to the account.
    EXPECT_EQ(user().usermail, mail);
}

// Neither account has an address, so the order looks the same in both.
TEST_F(PaymentFlows, ACustomersOrderDoesNotGoToTheAccountForWhichTheShopTakesHer) {
    const QString hers = "lena@shop.example", other = "max@shop.example", password = "sunny-day-42";
    shop.withState<DemoCustomers>([&](DemoCustomers& customers) {
        for (const QString& mail : {hers, other}) customers.signUp(mail, password);
    });
    // Logs out, fills the cart with the same two products and logs in as the other. Both accounts
    // then have equal carts, so a comparison of the orders alone would find no difference.
    const auto logInAtShop = [&](const QString& mail) {
        KQCloud::get("/index.php?com=login&t=logout");
        for (const char* productId : {"1004", "1005"}) addToCart(productId);
        KQCloud::post(UserHandler::loginPath, UserHandler::loginFields(mail, password), true, {});
    };
    shop.acceptUnknownLogin();
    app.start(paying("USD"));
    logInAtShop(hers);
    SessionRenewal::lookForAccount();
    app.settle();
    ASSERT_EQ(user().usermail, hers);
    openPage();
    choose("paypal");
    logInAtShop(other);
    placeOrder();
    app.waitForScreens();
    EXPECT_TRUE(app.sees(text("ORDER.CHANGED")));
    // PayPal was not even asked for a page, so the other account is noticed before the payment
    // begins.
    EXPECT_EQ(shop.requests(shopcart("setExpressCheckout")).count(), 0);
}

TEST_F(PaymentFlows, SheBuysAlsoWhenTheShopDoesNotSumUpAccounts) {
    start("USD");
    // Removes the demo customer's addresses, so the first round is that of a customer without one.
    for (const char* id : {"501", "502", "503", "504"})
        KQCloud::get(Assumed::path("addressDelete"), Json{{Assumed::field("addressDeleteId"), id}});
    shop.fail(Assumed::path("accountSummary"), 503);
    // The name serves the trace only. What turns the customer into a guest for the second round is
    // the end of the loop.
    for (const char* who : {"customer without an address", "guest"}) {
        SCOPED_TRACE(who);
        addToCart("1020");
        app.open<CartViewController>();
        app.tap("CartCheckout");
        app.waitForScreens();
        choose("paypal");
        placeOrder();
        press("pay");
        app.waitForScreens();
        EXPECT_TRUE(app.sees(text("LABEL.SHOPCART.PAYSUCCESS")));
        user().becomeGuest();
        shop.endSessions();
    }
    // Each opened once, also where the payment has made a customer of the guest.
    EXPECT_EQ(shop.requests("/cgi-bin/webscr*").count(), 2);
}

TEST_F(PaymentFlows, AnAnswerThatIsLostBeforeTheChargeCostsHerNoCard) {
    start("USD");
    openPage();
    choose("braintree");
    placeOrder();
    // Every second request fails, so a check that is asked once more gets its answer.
    shop.failEvery(2, 503, shopcart("getCartResult"));
    // Uses up the good turn. The app's next request for the cart is then the one that fails, right
    // before the charge.
    KQCloud::get(shopcart("getCartResult"));
    app.tap("Pay");
    app.waitForScreens();
    EXPECT_EQ(charges().size(), 1);
}

TEST_F(PaymentFlows, AGuestsPaypalOrderGoesToTheAddressInHerWallet) {
    startAsGuest(paying("USD"));
    openPage();
    choose("paypal");
    placeOrder();
    press("pay");
    // A guest's account is named after the wallet's mail address, and the street comes from the
    // wallet too.
    EXPECT_EQ(newestOrderOf("payer@mail.example").address["entry_street_address"], "5 Juniper Street");
}

TEST_F(PaymentFlows, ADeviceSheetThatCannotOpenOrGetsNoNoncePostsNothing) {
    start();
    // Here the sheet cannot even be described, so it does not open and nothing is reported to it.
    kits.fail("devicePay.request", "no");
    ApplePayHandler::instance()->pay(client(), ofCart());
    EXPECT_TRUE(app.sees("Can't Init Apple Pay"));

    // This time the sheet opens, but her approval cannot be turned into a nonce. The sheet must be
    // told of the failure, or it would wait on.
    kits.fail("card.nonceOfDevicePayment", "no");
    ApplePayHandler::instance()->pay(client(), ofCart());
    app.tap("Pay");
    EXPECT_THAT(kits.asked("devicePay.report"), ElementsAre(Json{{"succeeded", false}}));
    EXPECT_EQ(shop.requests("shopcart", "checkoutSubmit").count(), 0);
    // Neither callback has run: the order is as it was and she may try again.
    EXPECT_THAT(outcomes, IsEmpty());
    EXPECT_THAT(loggedEvents("Payment"), ElementsAre("Payment ApplePay_Authorization_Nil"));
}

TEST_F(PaymentFlows, TheSheetsContactIsPrefilledAndComesBackAsFields) {
    start();
    const Json address = {{"entry_street_address", "1 High St"}, {"entry_street_address2", "Flat 2"}};
    const Json withAddress = {{"default_shipping_address", Json::list({address})}};
    const Json contact = DevicePayContact::prefilled(withAddress, "555");
    // The sheet has one street field of several lines, so the shop's two lines are joined by a
    // line break. fields() parts them again below.
    EXPECT_EQ(contact["street"], Json("1 High St\nFlat 2"));
    EXPECT_EQ(contact["phone"], Json("07700900123"));
    EXPECT_TRUE(DevicePayContact::prefilled(Json::dict(), "555").isAbsent());
    // On this older system the contact is filled even without an address, with the mail and the
    // typed phone.
    Device::current().systemVersion = "9.3";
    EXPECT_EQ(DevicePayContact::prefilled(Json::dict(), "555"),
              (Json{{"email", DemoCustomer::demoEmail}, {"phone", "555"}}));
    user().isLogined = false;
    EXPECT_EQ(DevicePayContact::withTypedPhone(Json::dict(), "555")["email"], Json("")) << "hers stays for the login";

    // A country's name is turned into a code only as it is spelled exactly, so "canada" gives an
    // empty one. A code that is given outweighs the name. Of three street lines the third is
    // dropped, and where there is no second the field stays absent, not empty. Without a contact
    // the name is a single blank.
    const std::tuple<Json, const char*, Json> cases[] = {
        {{{"country", "Canada"}}, "COUNTRYCODE", "CA"},
        {{{"country", "canada"}}, "SHIPTOCOUNTRYCODE", ""},
        {{{"country", "Canada"}, {"countryCode", "FR"}}, "SHIPTOCOUNTRYCODE", "FR"},
        {{{"street", "a\nb\nc"}}, "SHIPTOSTREET", "a"},
        {{{"street", "a\nb\nc"}}, "SHIPTOSTREET2", "b"},
        {{{"street", "a"}}, "SHIPTOSTREET2", Json()},
        {Json(), "SHIPTONAME", " "}};
    for (const auto& [confirmed, field, value] : cases)
        EXPECT_EQ(DevicePayContact::fields(confirmed)[field], value) << field;
}

TEST_F(PaymentFlows, EveryFlowPaysTheOrderItNamesAndNeverTheCart) {
    start();
    // Sets another country for shipping, to show that the sheet's "US" does not come from there.
    user().shippingToCountryCode = "276";
    // Each payment marks the order as paid, so it has to be opened again for the next flow. The
    // total is set as well, and 71.3 must be written as 71.30 everywhere. It must run before
    // ofOrder(), which loads the order.
    const auto reopenOrder = [&] {
        app.waitForScreens();
        shop.withState<DemoCustomers>([](DemoCustomers& customers) {
            DemoOrder& order = *customers.find(DemoCustomer::demoEmail)->orders.find(unpaidOrderId);
            order.state = DemoOrder::State::Unpaid;
            order.total = 71.3;
        });
    };
    reopenOrder();
    CreditCardHandler::instance()->pay(client(unpaidOrderId), ofOrder());
    app.waitForScreens();
    EXPECT_TRUE(app.sees("US$71.30") && app.sees("2 items"));
    app.tap("Pay");
    reopenOrder();
    ApplePayHandler::instance()->pay(client(unpaidOrderId), ofOrder());
    app.tap("Pay");
    reopenOrder();
    PaypalHandler::pay(ofOrder());
    press("pay");
    reopenOrder();
    WebPayHandler::pay("sofort", ofOrder());
    press("pay");
    app.waitForScreens();
    // An order without a number must be stopped in the app. A request without one could be taken
    // for the cart.
    WebPayHandler::pay("sofort", ofOrder(""));
    EXPECT_TRUE(app.sees(text("PAY.ORDER.UNKNOWN")));

    EXPECT_THAT(charges(),
                ElementsAre("braintree US$71.30", "applepay US$71.30", "paypal US$71.30", "sofort US$71.30"));
    const Json sheet = kits.asked("devicePay.sheet").value(0);
    EXPECT_EQ(sheet["amount"].toText() + sheet["currencyCode"].toText() + sheet["countryCode"].toText(), "71.30USDUS");
    // One request for two calls: the nameless order sent none.
    EXPECT_EQ(shop.requests("shopcart", "checkoutGlobebillSubmit").count(), 1);
    // Four orders later the cart is untouched.
    EXPECT_EQ(KQCloud::get(shopcart("getCartResult")).result()["cart_amount"], record["cart_amount"]);
}

TEST_F(PaymentFlows, PaypalIsCompletedOnceWithItsOwnTokenAlsoWhenThePageIsLeft) {
    start();
    EXUtil::setKey("utm_source", "letter");
    PaypalHandler::pay(ofCart({{"phone_info", "555"}}));
    app.waitForScreens();
    EXPECT_EQ(shop.requests("/cgi-bin/webscr").last().host(), "www.wallet.example");
    EXPECT_EQ(shop.requests("shopcart", "setExpressCheckout").last().param("utm_source"), "letter");
    shop.reply(shopcart("doExpressCheckoutPayment"), success("77"));
    // Keeps the completion open while the page is led to a second success and then left.
    shop.hold(shopcart("doExpressCheckoutPayment"));
    // The address names another token. The app must complete with the one it opened PayPal with,
    // and take only the payer from here.
    goTo("/authsuccess?token=other&PayerID=P1&next=checkOutSuccess");
    // The second arrival, with another payer, must not start a second completion.
    goTo("/authsuccess?token=other&PayerID=P2");
    leaveWebPage();
    // Another payment is refused while the first is being completed, and she is told to wait.
    PaypalHandler::pay(ofCart());
    EXPECT_TRUE(app.sees(text("VERIFY.PAYMENT")));
    EXPECT_THAT(outcomes, IsEmpty());

    const Ref<ViewController> opener = app.top();
    shop.release(shopcart("doExpressCheckoutPayment"));
    app.waitForScreens();
    EXPECT_THAT(outcomes, ElementsAre("paid"));
    EXPECT_EQ(orderNumbersOf(payResult), "77");
    // The answer reaches the callback without moving her from where she is.
    EXPECT_EQ(app.top(), opener);
    EXPECT_EQ(shop.requests("shopcart", "setExpressCheckout").count(), 1);
    const auto posts = shop.requests("shopcart", "doExpressCheckoutPayment");
    ASSERT_EQ(posts.count(), 1);
    // The token is compared with the one in PayPal's own address, which came from the shop.
    EXPECT_EQ(posts[0].param("token"), shop.requests("/cgi-bin/webscr").last().param("token"));
    EXPECT_EQ(posts[0].param("PayerID") + posts[0].param("phone_info"), "P1555");
    // Joins two parameters: "0" for the address and "1" for https. Both requests have to carry the
    // same.
    for (const DemoRequest& request : {shop.requests("shopcart", "setExpressCheckout").last(), posts[0]})
        EXPECT_EQ(request.param("paypalInputAddress") + request.param("UseHttps"), "01");
}

TEST_F(PaymentFlows, PaypalsFailuresAreToldAndLoggedByTheirPlace) {
    start();
    // A refusal brings its own words. A yes without an address for PayPal cannot be followed, so
    // it gets the app's general message.
    for (const Json& reply : {refusal("No PayPal today."), success("")}) {
        shop.reply(shopcart("setExpressCheckout"), reply);
        PaypalHandler::pay(ofCart());
        EXPECT_TRUE(app.sees(reply.isOK() ? "Can't connect paypal." : "No PayPal today."));
    }
    shop.recover();
    for (const char* button : {"cancel", "fail"}) {
        PaypalHandler::pay(ofCart());
        press(button);
        app.waitForScreens();
    }
    // The name is a fixed word that others compare with, so renaming the class would have to keep
    // it.
    EXPECT_EQ(IContext::getCtx()->session->lastPopViewControllerClass.get(), "PaypalECViewController");

    // A refusal with this number does not end the payment: the page stays open, and after the
    // message the same approval can be tried again, as the press further down does.
    shop.reply(shopcart("doExpressCheckoutPayment"), refusal("Error 10486"));
    PaypalHandler::pay(ofCart());
    press("pay");
    EXPECT_TRUE(app.sees(text("PAYPAL.10486.DETAIL")));
    clock.advance(5);
    app.keepPicture("paypal-10486");
    app.tap(text("OK"));
    shop.recover();
    press("pay");
    // The two failures come from "cancel" and "fail". The refusal with 10486 reports none, since
    // the payment goes on and ends as paid.
    EXPECT_THAT(outcomes, ElementsAre("failed", "failed", "paid"));
    EXPECT_THAT(charges(), ElementsAre("paypal " + record["cart_amount"].toText()));
    EXPECT_THAT(missedPayments(),
                ElementsAre("PaypalSetCheckout", "authcancel", "doExpressCheckout", "doExpressCheckout"));
}

// By a redirect, or by a page that leads on after a moment.
TEST_F(PaymentFlows, SheSeesThatSheHasPaidAlsoWhenTheShopItselfCompletesPaypal) {
    startAsCustomer(paying("USD"));
    QStringList due;
    for (const char* button : {"payAtShop", "payAndWait"}) {
        SCOPED_TRACE(button);
        addToCart("1020");
        openPage();
        choose("paypal");
        due.append("paypal " + shownTotal());
        placeOrder();
        press(button);
        // The web engine works in real time, which the test's clock does not move, so this has to
        // be waited for.
        EXPECT_TRUE(eventually([&] { return bool(app.top<PlaceOrderViewController>()); }));
        app.waitForScreens();
        EXPECT_TRUE(app.sees(text("LABEL.SHOPCART.PAYSUCCESS")));
        // The shop has told of the success by its own page. Without heeding it the app would only
        // know that the page had ended.
        EXPECT_FALSE(app.sees(text("PAY.IN.DOUBT")));
        EXPECT_EQ(charges(), due);
        stack()->popToRoot(false);
    }
}

TEST_F(PaymentFlows, TheNextStartSaysNothingOfPaypalWhenTheShopsWayBackEndsUnpaid) {
    start();
    for (const char* end : {"authcancel", "authsuccess"}) {
        SCOPED_TRACE(end);
        PaypalHandler::pay(ofCart());
        app.waitForScreens();
        // With this, an approved payment is not the one that she has seen.
        addToCart("1001");
        // The shop itself leads her back, to a cancelled or an approved end, instead of completing
        // the payment.
        shop.redirect("/paypal/checkoutReturn", shop.address("web", QString("/paypal/%1?token=T&PayerID=P").arg(end)));
        press("payAtShop");
        EXPECT_TRUE(eventually([&] { return !outcomes.isEmpty(); }));
        app.waitForScreens();
        EXPECT_FALSE(app.top<PayPageViewController>());
        // Reads the list and empties it for the next round in one step.
        EXPECT_THAT(std::exchange(outcomes, {}), ElementsAre("failed"));
        // The note serves to tell her of a payment whose end she has not seen. This one has ended
        // before her eyes, so it must be gone.
        EXPECT_TRUE(UserDefaults::get(UserKey::unseenPayment).isAbsent());
        // The cart has grown in this round. With the old record the next payment would stop at
        // once as changed.
        record = KQCloud::get(shopcart("getCartResult")).result();
    }
}

TEST_F(PaymentFlows, WhatPaypalsPageLoadsOnceSheHasApprovedIsNoPaymentOnItsWay) {
    start();
    PaypalHandler::pay(ofCart());
    app.waitForScreens();
    addToCart("1001");
    // Holds the app's check, so she has approved but nothing has been completed yet.
    shop.hold(shopcart("getCartResult"));
    press("pay");
    // A failing page after a sent payment would normally mean doubt. Here the approval does not
    // take money, so the failure means nothing.
    shop.fail("/help/index.html", 502);
    app.web().go(shop.address("web", "/help/index.html"));
    EXPECT_TRUE(UserDefaults::get(UserKey::unseenPayment).isAbsent());
    app.tap("TopBackBtn");
    // The plain question whether to cancel, not the warning that money may be on its way.
    EXPECT_TRUE(app.sees(KQLanguage::getQuestion("CANCEL")));
    app.tap(text("NO"));
    shop.recover();
    app.waitForScreens();
    // The cart was changed above, so the check ends the payment as failed once its answer is
    // released.
    EXPECT_THAT(outcomes, ElementsAre("failed"));
    EXPECT_FALSE(app.top<PayPageViewController>());
    EXPECT_TRUE(UserDefaults::get(UserKey::unseenPayment).isAbsent());
}

// Then its own page has more to say, but she needs it no more than its name.
TEST_F(PaymentFlows, WhereTheShopNamesNoOrderOfPaypalItsOwnPageTellsOfTheSuccess) {
    start();
    shop.redirect("/checkOutSuccess", shop.address("web", "/thanks.html"));
    shop.replyWith("/thanks.html", DemoReply::page("Thank you"));
    // The shop's page comes, hangs or is lost. In each case she has paid, and only what she sees
    // may differ.
    enum { Come, Slow, Lost };
    for (const int page : {Come, Slow, Lost}) {
        outcomes.clear();
        PaypalHandler::pay(ofCart());
        goTo("/checkoutReturn?token=T&PayerID=P&next=/checkOutSuccess");
        // The way back has no order and no success yet, so nothing is reported.
        EXPECT_THAT(outcomes, IsEmpty());
        if (page == Slow) shop.hold("/thanks.html");
        if (page == Lost) shop.drop("/thanks.html");
        goTo("/checkOutSuccess");
        app.waitForScreens();
        EXPECT_THAT(outcomes, ElementsAre("paid"));
        // An answered or slow page stays open for her to read. A lost one has nothing to show and
        // closes by itself.
        EXPECT_EQ(bool(app.top<PayPageViewController>()), page != Lost);
        if (page == Lost) break;
        if (page == Come) EXPECT_EQ(app.web().text(), "Thank you");
        // Leaves at once: after the success no question whether to cancel may come.
        app.tap("TopBackBtn");
        app.waitForScreens();
        EXPECT_FALSE(app.top<PayPageViewController>());
        shop.release("/thanks.html");
    }
    EXPECT_FALSE(app.sees(text("PAY.IN.DOUBT")));
}

TEST_F(PaymentFlows, PaypalFinishedOnTheShopsPageReportsItsOrder) {
    start();
    // Turns the app to the beta host, from which PayPal's sandbox follows. The record is fetched
    // anew, since it has to come from the same host.
    IContext::getCtx()->envs->hostServer = shop.address("apiBeta", "");
    record = KQCloud::get(shopcart("getCartResult")).result();
    PaypalHandler::pay(ofCart());
    goTo("/checkoutReturn?token=T&PayerID=P");
    goTo("/checkOutSuccess?orderId=4711");
    EXPECT_EQ(shop.requests("/cgi-bin/webscr").last().host(), "sandbox.wallet.example");
    EXPECT_THAT(outcomes, ElementsAre("paid"));
    // The number is taken from the address of the success page.
    EXPECT_EQ(orderNumbersOf(payResult), "4711");
    // A result that is an object is no order number and must give an empty text. Where "orderIds"
    // is present it goes before "result".
    EXPECT_EQ(orderNumbersOf({{"result", Json{{"id", 1}}}}), "");
    EXPECT_EQ(orderNumbersOf({{"orderIds", "1,2"}, {"result", 3}}), "1,2");
}

TEST_F(PaymentFlows, ALateYesToOneOrderDoesNotConfirmTheNext) {
    start();
    openPage();
    choose("paypal");
    placeOrder();
    // The first payment is on its way when she leaves its page and checks out once more.
    shop.hold(shopcart("doExpressCheckoutPayment"));
    press("pay");
    leaveWebPage();
    stack()->popToRoot(false);
    addToCart("1020");
    openPage();
    const QString next = shownTotal();
    shop.recover();
    // Now the yes to the first order arrives, while the second one is on the screen.
    app.waitForScreens();

    // The charge is that of the first cart, taken from the record before the product was added.
    EXPECT_THAT(charges(), ElementsAre("paypal " + record["cart_amount"].toText()));
    app.tap(text("OK"));
    // A page that took the late yes for its own would show an order as placed that nobody has
    // paid.
    EXPECT_FALSE(app.sees(text("LABEL.SHOPCART.PAYSUCCESS")));
    EXPECT_EQ(shownTotal(), next);
}

// The customer may wait for it, or leave the provider's page and the checkout.
TEST_F(PaymentFlows, AnOrderWhoseAnswerWasLostIsInTheListAndNoLongerInTheCart) {
    start("USD");
    app.open<MyOrdersViewController>();
    for (const QString& method : {"braintree", "sofort", "paypal"}) {
        SCOPED_TRACE(method.toStdString());
        // Each charge empties the cart at the shop, so all but the first round have to fill it
        // again.
        if (charges().size() > 0) addToCart("1020");
        // What she has begun to write above the list stays, without a question.
        if (method == u"paypal") {
            app.open<ContactUsViewController>();
            app.type("ContactMessage", "Hello");
        }
        app.open<CartViewController>();
        app.tap("CartCheckout");
        app.waitForScreens();
        choose(method);
        placeOrder();
        // Both ways of charging lose their answers here; the method in hand uses one of them at
        // most.
        for (const char* charge : {"checkoutSubmit", "doExpressCheckoutPayment"}) shop.cutShort(shopcart(charge));
        // Held so that she can leave the page while the payment is on its way.
        for (const char* slow : {"providerReturn", "doExpressCheckoutPayment"}) shop.hold(shopcart(slow));
        if (method == u"braintree") {
            app.tap("Pay");
        } else {
            press("pay");
            leaveWebPage();
        }
        app.waitForScreens();
        // Ends the holding and the losses, so the list of orders can load.
        shop.recover();
        clock.advance(1);
        EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
        app.tap(text("OK"));
        EXPECT_EQ(app.top()->className(), "MyOrdersViewController");
        app.waitForScreens();
        // Orders are numbered in sequence, so the newest number follows from how many charges
        // there are.
        EXPECT_TRUE(app.sees(QString::number(52020000 + charges().size())));
        EXPECT_EQ(IContext::getCtx()->user->shopcartNum, 0);
    }
    // The unsent message lay above the list, and going back to the list must not throw it away.
    EXPECT_TRUE(stack()->find<ContactUsViewController>());
}

TEST_F(PaymentFlows, WhatArrivesWhileSheReadsOfTheDoubtIsInTheListAndNoLongerInTheCart) {
    start("USD");
    client();
    // Raises the doubt directly. The charge follows while the message is still open, as if it had
    // been under way.
    ofCart().doubt();
    app.waitForScreens();
    const Json fields{{"payment_method_nonce", "late"}, {"deviceData", "d"}};
    ASSERT_TRUE(KQCloud::post(shopcart("checkoutSubmit"), fields, true, {})->result.isOK());
    // The list and the cart must be fetched after this tap. Fetched with the message, they would
    // not know of the order.
    app.tap(text("OK"));
    app.waitForScreens();
    expectOrderInList();
    EXPECT_EQ(user().shopcartNum, 0);
}

// It says only to wait, and a header leads on: to the app it looks like a refusal.
TEST_F(PaymentFlows, SheMayHavePaidOnAPageOfPaypalsThatSeemedToBeTheEnd) {
    startAsCustomer(paying("USD"));
    openPage();
    choose("paypal");
    placeOrder();
    // A page without a form or a way on looks like an end, and it sends no word of success.
    shop.replyWith("/checkoutReturn", DemoReply::page("Please wait"));
    goTo("/checkoutReturn?token=T&PayerID=P");
    client();
    const Json fields{{"payment_method_nonce", "late"}, {"deviceData", "d"}};
    // Stands for the payment that goes through behind that page, sent past the app.
    ASSERT_TRUE(KQCloud::post(shopcart("checkoutSubmit"), fields, true, {})->result.isOK());
    app.tap("TopBackBtn");
    app.waitForScreens();
    EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
    // An empty cart alone would suggest that there is nothing to pay. The doubt has to win over
    // that.
    EXPECT_FALSE(app.sees(text("NOTHING.TO.PAY")));
}

TEST_F(PaymentFlows, NoPageToPayOpensOnceSheHasGoneOn) {
    start("BRL");
    // Three ways to leave: a further page, back to the root, and a link.
    const std::function<void()> ways[] = {[this] { app.open<KelbViewController>(); }, [] { stack()->popToRoot(false); },
                                          &RouteHandler::openWishListRight};
    // Each flow is named by the request it waits for before it can open its page.
    const std::pair<const char*, std::function<void(const Payment&)>> flows[] = {
        {"setExpressCheckout", &PaypalHandler::pay},
        {"checkoutInstallment", &BrazilHandler::pay},
        {"getCartResult", [](const Payment& payment) { WebPayHandler::pay("sofort", payment); }}};
    for (const auto& goOn : ways)
        for (const auto& [slow, pay] : flows) {
            app.open<KelbViewController>();
            shop.hold(shopcart(slow));
            pay(ofCart());
            // Makes sure the request is out before she goes on. Otherwise the flow might not have
            // started at all.
            app.settle();
            goOn();
            shop.recover();
            app.waitForScreens();
            // The late answer must open neither a form over the stack nor a page on it.
            EXPECT_FALSE(stack()->presented() || stack()->top().as<PayPageViewController>()) << slow;
        }
}

TEST_F(PaymentFlows, NoBillIsAskedForTwiceWhereAConnectionHasRested) {
    start("BRL");
    // The token's owner is kept within the lambda, so it lives as long as the table.
    const std::pair<const char*, std::function<void(const Payment&)>> flows[] = {
        {"setExpressCheckout", &PaypalHandler::pay},
        {"checkoutInstallment", &BrazilHandler::pay},
        {"getBraintreeToken",
         [token = make<ClientToken>()](const Payment& payment) { token->pay(PayMethod::card, payment); }}};
    for (const auto& [path, pay] : flows) {
        // Opens a connection that then stays idle for 30 seconds. When a request fails on such a
        // connection a network layer may repeat it by itself, which would be a second bill here.
        KQCloud::load(shopcart("getCartProduct"), {}, {});
        clock.advance(30);
        shop.drop(shopcart(path));
        pay(ofCart());
        app.settle();
        EXPECT_EQ(shop.requests("shopcart", path).count(), 1) << path;
    }
}

TEST_F(PaymentFlows, AnOrderStaysBelowAFormThatOpensWhileSheIsAskedWhetherToLeave) {
    start();
    app.open<ContactUsViewController>();
    // Text that has been typed is what makes the app ask before it leaves the page.
    app.type("ContactMessage", "Hello");
    const auto order = app.open<KelbViewController>();
    stack()->popToRoot();
    // The form opens while the question is still unanswered. Her "discard" must then no longer
    // take the order from below the form.
    PaymentForm::present(make<ViewController>());
    app.tap(text("DISCARD"));
    app.waitForScreens();
    EXPECT_EQ(stack()->top(), order);
}

TEST_F(PaymentFlows, AGuestWhoPaysWithPaypalFindsTheOrderInANewAccount) {
    checkOutAsGuest("CHF");
    choose("paypal");
    const QString total = shownTotal();
    placeOrder();
    // Compares the amount on PayPal's page too, so the total is the same at the checkout, at
    // PayPal and in the charge.
    EXPECT_EQ(app.web().run("amount.innerText").toText(), total);
    press("pay");
    EXPECT_THAT(charges(), ElementsAre("paypal " + total));
    EXPECT_TRUE(user().isLogined);
    // The mail is copied from the user first, since the shop has made up the account and only the
    // app's login tells its name.
    shop.withState<DemoCustomers>([email = user().usermail](DemoCustomers& customers) {
        ASSERT_TRUE(customers.find(email));
        EXPECT_EQ(customers.find(email)->orders.all().value(0).rows.size(), 2);
    });
}

TEST_F(PaymentFlows, AGuestFindsHerOrderAlsoWhenTheAnswerToPaypalWasLost) {
    // Of a customer whom the shop has refused to log in again.
    payAsGuestWithoutAnswer([] {
        // Leaves another customer's login on the device. The guest's new account must be found all
        // the same.
        storeLogin();
        EXUtil::setKey(UserKey::userId, "7001");
    });
    expectOrderInList();
    EXPECT_EQ(EXUtil::getKeyChainValue(KeychainItem::mail), DemoCustomer::demoEmail) << "beside that one's password";
}

TEST_F(PaymentFlows, AGuestFindsHerOrderOnceTheConnectionIsBack) {
    payAsGuestWithoutAnswer([this] {
        // Neither who she is nor what is in the cart can be asked, so at first the app cannot lead
        // her to the order.
        for (const QString& path : {QString(indexData), shopcart("getCartResult")}) shop.drop(path);
    });
    shop.recover();
    // She tries to order once more. That must lead to the order she has, not to a second one.
    placeOrder();
    EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
    expectOrderInList();
    app.tap(text("OK"));

    // The shop may take a moment to make an order of her cart.
    user().becomeGuest();
    // The session and the user are both reset, so the second half begins with a new guest.
    shop.endSessions();
    addToCart("1020");
    openPage();
    payWithoutAnswer([this] {
        shop.drop(indexData);
        // The shop still describes the old cart, as if no order had been made of it. An unchanged
        // cart is therefore no proof that nothing was paid.
        shop.reply(shopcart("getCartResult"), success(page->record().json));
    });
    shop.recover();
    placeOrder();
    // Still in doubt, although the cart looks as before.
    EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
}

TEST_F(PaymentFlows, AGuestsOrdersDoNotOpenOverWhatSheHasGoneOnTo) {
    // Keeps the app from learning of the new account until she has opened another page.
    payAsGuestWithoutAnswer([this] { shop.hold(indexData); });
    const auto next = app.open<KelbViewController>();
    shop.recover();
    app.waitForScreens();
    // The login may come late and still counts, but neither the list nor the message may cover the
    // page she has opened.
    EXPECT_TRUE(user().isLogined);
    EXPECT_EQ(app.top(), next);
    EXPECT_FALSE(app.sees(text("PAY.IN.DOUBT")));
}

TEST_F(PaymentFlows, EachWebMethodHasItsSubmitActionTitleAndResult) {
    start();
    // Code, submit action, shown title, and the key under which the success is reported. Titles
    // and keys do not follow from the code: two codes share "Sofort", and ocean_boleto goes
    // through the action of sofort.
    const std::array<const char*, 4> methods[] = {
        {"sofort", "checkoutGlobebillSubmit", "Sofort", "sofort"},
        {"adyen_sofort", "checkoutAdyenSubmit", "Sofort", "sofort"},
        {"webmoney", "checkoutGlobebillSubmit", "WebMoney", "webmoney"},
        {"ocean_webmoney", "checkoutOceanSubmit", "WebMoney", "webmoney"},
        {"ocean_yandex", "checkoutOceanSubmit", "Yandex", "ocean_yandex"},
        {"ocean_ideal", "checkoutOceanSubmit", "Ideal", "ocean_ideal"},
        {"adyen_ideal", "checkoutAdyenSubmit", "iDEAL", "adyen_ideal"},
        {"ocean_boleto", "checkoutGlobebillSubmit", "Boleto", "ocean_boleto"}};
    // Contains an ampersand and a parameter of its own. If it were not escaped in the address, the
    // request would call another action, which is counted at the end.
    const QString phone = "+49 1&t=checkoutSuccess";
    for (const auto& [code, action, title, successKey] : methods) {
        SCOPED_TRACE(code);
        addToCart("1020");
        record = KQCloud::get(shopcart("getCartResult")).result();
        WebPayHandler::pay(code, ofCart({{"phone_info", phone}}));
        app.waitForScreens();
        EXPECT_TRUE(app.sees(title));
        const DemoRequest submit = shop.requests("shopcart", action).last();
        EXPECT_EQ(submit.param("payCode"), code);
        EXPECT_EQ(submit.param("addressPhone"), phone);
        press("pay");
        app.waitForScreens();
        // Takes the result out, so that a method that reports nothing cannot pass with the result
        // of the one before.
        EXPECT_EQ(std::exchange(payResult, {}), (Json{{successKey, "1"}}));
    }
    EXPECT_EQ(shop.requests("shopcart", "checkoutSuccess").count(), 0);
}

// The web methods that are missing here are paid in troubles_test.cpp.
TEST_F(PaymentFlows, EachWebMethodLeadsFromThePageToItsSuccessViewInItsOwnCurrency) {
    const std::pair<QString, QString> methods[] = {{"sofort", "GBP"},       {"adyen_sofort", "GBP"},
                                                   {"webmoney", "USD"},     {"ocean_webmoney", "USD"},
                                                   {"ocean_yandex", "RUB"}, {"adyen_ideal", "EUR"}};
    start("GBP");
    int quantity = 0;
    for (const auto& [code, currency] : methods) {
        SCOPED_TRACE(code.toStdString());
        // The growing quantity gives each order its own total, and it also counts the charges
        // expected so far.
        addToCart("1020", ++quantity);
        openPage();
        choose(code);
        // Asked before the order is placed, since placing it may change the currency. The question
        // to switch appears just where it is needed.
        const bool mustSwitch = !CurrencyHandler::isUsing(currency);
        placeOrder();
        if (mustSwitch) app.tap(text("SWITCH"));
        press("pay");
        app.waitForScreens();
        EXPECT_TRUE(app.sees(text("LABEL.SHOPCART.PAYSUCCESS")));
        EXPECT_EQ(CurrencyHandler::usingCurrencyName(), currency);
        ASSERT_EQ(charges().size(), quantity);
        // The amount is read from the page after the switch, so the charge is compared in the
        // method's own currency.
        EXPECT_EQ(charges().last(), code + u' ' + page->record().cartAmount());
        // A finished payment must leave no doubt behind, or the next checkout would be stopped by
        // it.
        EXPECT_FALSE(PaymentInDoubt::isCartInDoubt());
        stack()->popToRoot(false);
    }
}

// A method that lacks its row among the web methods is offered, and then nothing follows.
TEST(PayMethods, EachThatIsOfferedHasAFlow) {
    // These have flows of their own. Any other code has to be known to WebPayHandler, so adding a
    // method without a flow fails here and not at the tap.
    const QStringList onSheetAndPage{PayMethod::paypal, PayMethod::card, PayMethod::applePay};
    const QStringList onPage{PayMethod::instalments, PayMethod::cashOnDelivery};
    for (const PayMethod& method : PayMethod::all())
        EXPECT_TRUE((onSheetAndPage + onPage).contains(method.code) || WebPayHandler::handles(method.code))
            << qPrintable(method.code);
    for (const SheetMethod& method : SheetMethod::all()) {
        EXPECT_TRUE(onSheetAndPage.contains(method.code) || WebPayHandler::handles(method.code))
            << qPrintable(method.code);
        // What the sheet offers must also exist among the methods, since it is found there by its
        // code.
        EXPECT_TRUE(PayMethod::find(method.code)) << qPrintable(method.code);
    }
}

TEST_F(PaymentFlows, TheShopsOwnPaypalPageIsPaidLikeTheOthers) {
    start();
    // Opened without a handler, so the success callback is set on the page itself.
    const auto page = app.open<WebPayViewController>(WebPayMethod::directPaypal(), Json{{"payCode", "paypal"}});
    page->setOnPayed([this] { outcomes.append("paid"); });
    app.tap("TopBackBtn");
    EXPECT_TRUE(app.sees(KQLanguage::getQuestion("CANCEL")));
    // Pays by a click in the page while the question lies over it, as when a payment goes through
    // just as she thinks of leaving.
    app.web().run("document.querySelector('#pay').click()");
    EXPECT_TRUE(eventually([&] { return !outcomes.isEmpty(); }));
    clock.advance(1);
    // The question has lost its sense with the success and must go.
    EXPECT_FALSE(app.sees(KQLanguage::getQuestion("CANCEL")));
    EXPECT_EQ(shop.requests("shopcart", "paypalCheckout").last().param("payCode"), "paypal");
    EXPECT_THAT(outcomes, ElementsAre("paid"));
    EXPECT_THAT(charges(), ElementsAre("paypal " + record["cart_amount"].toText()));
}

TEST_F(PaymentFlows, AWebPageShowsThatItWaitsAndAsksBeforeItIsLeftUnlessThePaymentIsOver) {
    start("USD");
    shop.hold(shopcart("checkoutAdyenSubmit"));
    WebPayHandler::pay("adyen_ideal", ofCart());
    // Nothing has arrived for five seconds, and the page has to show that it is waiting.
    clock.advance(5);
    EXPECT_TRUE(app.find("PageLoading"));
    // The method takes euros only. The switch must reach both the running app and the stored
    // setting, hence "EUR" twice.
    EXPECT_EQ(CurrencyHandler::usingCurrencyName() + EXUtil::getVal(UserKey::currency), "EUREUR");
    shop.recover();
    clock.advance(1);
    app.tap("TopBackBtn");
    app.tap(text("NO"));
    // The swipe has to ask as the button does; otherwise it would be a way past the question.
    app.swipeBack();
    app.tap(text("NO"));
    clock.advance(1);
    app.keepPicture("web-payment");
    // The cancellation is on its way to the shop, so the page shows that it loads again.
    shop.hold(shopcart("providerReturn"));
    press("cancel");
    EXPECT_TRUE(app.find("PageLoading"));
    shop.recover();

    // Cancelled at the provider, the payment is over, and she may leave without being asked.
    app.tap("TopBackBtn");
    app.waitForScreens();
    EXPECT_FALSE(app.top<PayPageViewController>());
    EXPECT_EQ(IContext::getCtx()->session->lastPopViewControllerClass.get(), "AdyenViewController");
    // Cancelling is neither a success nor a failure to the caller.
    EXPECT_THAT(outcomes, IsEmpty());
}

// A server that fails may have taken the payment all the same; a page that leads nowhere has not.
TEST_F(PaymentFlows, OnlyAPaymentOnItsWayIsInDoubtOnceItsPageIsLeft) {
    start("EUR");
    // `isAsked` says whether leaving brings a question, `isInDoubt` whether she is warned
    // afterwards. The cases run in this order, and the replies that one sets remain for the next.
    const struct {
        const char* name;
        std::function<void()> act;
        bool isAsked, isInDoubt;
    } cases[] = {
        {"with the bank", [] {}, true, false},
        {"refused", [&] { press("fail"); }, false, false},
        {"refused by a page that goes on to show terms",
         [&] {
             press("fail");
             // The count before is needed, because other cases may have loaded the same page. The
             // frame's request must have gone out before she leaves.
             const auto sent = shop.requests("/help/index.html").count();
             app.web().run(
                 "document.body.append(Object.assign(document.createElement('iframe'),"
                 " {src: '/help/index.html'})); 1");
             EXPECT_TRUE(eventually([&] { return shop.requests("/help/index.html").count() > sent; }));
         },
         false, false},
        {"dead end", [&] { app.web().go(shop.address("demoBank", "/checkout?token=spent")); }, false, false},
        {"empty page that answers no form",
         [&] {
             // An empty page to a plain link is a dead end. The same emptiness after a sent form,
             // in the last two cases, leaves a doubt.
             shop.replyWith("/empty", {"text/html", ""});
             app.web().go(shop.address("demoBank", "/empty"));
         },
         false, false},
        {"slow bank",
         [&] {
             shop.hold("/answer");
             press("pay");
         },
         true, true},
        {"bad gateway",
         [&] {
             // Ends the holding of the bank from the case before, so that this payment gets as far
             // as the shop.
             shop.recover();
             shop.fail(shopcart("providerReturn"), 502);
             press("pay");
         },
         true, true},
        {"empty answer of the shop",
         [&] {
             shop.replyWith(shopcart("providerReturn"), {"text/html", ""});
             press("pay");
         },
         true, true},
        {"empty answer of the bank",
         [&] {
             shop.replyWith("/answer", {"text/html", ""});
             press("pay");
         },
         true, true},
    };
    for (const auto& [name, act, isAsked, isInDoubt] : cases) {
        SCOPED_TRACE(name);
        openBank();
        act();
        app.tap("TopBackBtn");
        // A page that has ended closes without a question; while something may still come of it
        // she is asked.
        EXPECT_EQ(bool(app.sees(text("YES"))), isAsked);
        if (isAsked) app.tap(text("YES"));
        app.waitForScreens();
        EXPECT_FALSE(app.top<PayPageViewController>());
        EXPECT_EQ(bool(app.sees(text("PAY.IN.DOUBT"))), isInDoubt);
        if (isInDoubt) app.tap(text("OK"));
    }
    EXPECT_EQ(app.top()->className(), "MyOrdersViewController");
}

// The bank has the form, and may take the money.
TEST_F(PaymentFlows, AFormIsAnsweredOnlyByThePageThatItBrings) {
    start("EUR");
    const auto form = [](const char* action, const char* id) {
        return QString("<form method=post action=%1><button id=%2>%2</button></form>").arg(action, id);
    };
    // The target decides whether the page itself moves on or a window opens over it.
    const auto link = [](const QString& address, const char* id, const char* target = "_self") {
        return QString("<a href='%1' id=%2 target=%3>%2</a> ").arg(address, id, target);
    };
    const QString terms = shop.address("web", "/terms"), shopsPage = shop.address("web", "/help/index.html");
    shop.redirect("/terms", shopsPage);
    shop.redirect("/moved", "/help");
    shop.replyWith("/help", DemoReply::page("<button id=help>Help</button>"));
    shop.replyWith("/accounts", DemoReply::page("<button>Accounts</button>"));
    // One login page with three endings: it leads on, closes itself, or moves the page that opened
    // it. "confirm" on it is a payment, so a window can hold that as well.
    shop.replyWith("/log-in", DemoReply::page(form("/accounts", "in") + form("/answer", "confirm") +
                                              form("/closes", "out") + form("/leads-on", "on")));
    shop.replyWith("/closes", DemoReply::page("<script>close()</script>"));
    shop.replyWith("/leads-on", DemoReply::page("<script>opener.location = '/help'; close()</script>"));
    shop.replyWith("/framed", DemoReply::page("<iframe src='" + shopsPage + "'></iframe>"));
    // Put on top of the bank's own page, whose pay button stays below. So a visit can mix the real
    // payment with all these ways around it.
    const QString page = link("/help", "help") + link("/moved", "moved") + link("/log-in", "window", "_blank") +
                         link(terms, "terms", "_blank") + link("/framed", "framed") +
                         link(shop.address("api", shopcart("providerReturn")), "shop", "_blank") +
                         "<b id=script onclick=\"location = '/help'\">Help</b> "
                         "<b id=popup onclick=\"self.open('/log-in')\">Log in</b> "
                         "<b id=check onclick=\"self.open('/help'); pay.click()\">Pay and check</b>" +
                         form("/accounts", "in");
    // Each visit is a list of taps by element id. "back", "closes" and "twice" are no elements but
    // steps that the loop plays itself. The last value tells whether the payment was sent and is
    // still without its answer.
    const std::tuple<const char*, QStringList, bool> visits[] = {
        {"a link", {"pay", "help"}, true},
        {"a link that is redirected", {"pay", "moved"}, true},
        {"a script", {"pay", "script"}, true},
        {"another form", {"pay", "in"}, true},
        {"a window that she leaves", {"window", "confirm", "back"}, true},
        {"the page below a window", {"check", "back"}, true},
        {"the shop's terms", {"pay", "terms", "back"}, true},
        {"the way back to the shop in a window", {"shop", "back"}, true},
        {"nothing but a login", {"in"}, false},
        {"a login that its page has sent twice", {"twice"}, false},
        {"a login in a window", {"window", "in", "back"}, false},
        {"a login in a window that closes itself", {"popup", "out", "closes"}, false},
        {"a login in a window that leads the page on", {"popup", "on", "closes"}, false},
        {"the terms", {"help"}, false},
        {"a page of the shop in a frame", {"framed"}, false},
    };
    const auto isSent = [&](const QString& path, qsizetype count) {
        return eventually([&] { return shop.requests(path).count() == count; });
    };
    for (const auto& [name, taps, isInDoubt] : visits) {
        SCOPED_TRACE(name);
        // Both addresses that take a payment are held, so no answer can settle the matter before
        // she leaves.
        for (const QString& slow : {QString("/answer"), shopcart("providerReturn")}) shop.hold(slow);
        openBank();
        app.web().run("document.body.insertAdjacentHTML('afterbegin', " + WebView::scriptText(page) + ")");
        for (const QString& id : taps) {
            if (id == u"back") {
                app.tap("TopBackBtn");
            } else if (id == u"closes") {
                EXPECT_TRUE(
                    eventually([&] { return app.web().run("!!document.querySelector('#help')") == Json(true); }));
            } else if (id == u"twice") {
                // The first click's answer is held until both requests are counted, as clicks in
                // quick succession could otherwise be merged into one.
                const auto sent = shop.requests("/accounts").count();
                shop.hold("/accounts");
                for (int time = 1; time <= 2; ++time) {
                    // The trailing 1 gives the script a plain value to return.
                    app.web().run("self.in.click(); 1");
                    EXPECT_TRUE(isSent("/accounts", sent + time));
                }
                shop.release("/accounts");
                EXPECT_TRUE(eventually([&] { return app.web().text() == "Accounts"; }));
            } else {
                // Only these taps send a payment. For them the loop waits until the request has
                // arrived, as a later tap could otherwise overtake it.
                const QString slow = QStringList{"pay", "confirm", "check"}.contains(id) ? "/answer"
                                     : id == u"shop"                                     ? shopcart("providerReturn")
                                                                                         : QString();
                const auto sent = slow.isEmpty() ? 0 : shop.requests(slow).count();
                app.web().tap('#' + id);
                EXPECT_TRUE(slow.isEmpty() || isSent(slow, sent + 1));
            }
        }
        app.waitForScreens();
        app.tap("TopBackBtn");
        // The sharper question is for a payment that may have been sent, the usual one for all
        // else.
        EXPECT_TRUE(app.sees(isInDoubt ? text("PAY.LEAVE") : KQLanguage::getQuestion("CANCEL")));
        app.tap(text("YES"));
        app.waitForScreens();
        EXPECT_EQ(bool(app.sees(text("PAY.IN.DOUBT"))), isInDoubt);
        if (isInDoubt) app.tap(text("OK"));
        // Lets go of the held requests, so the next visit counts only its own.
        for (const QString& slow : {QString("/answer"), shopcart("providerReturn")}) shop.release(slow);
    }
}

// The bank's own check may do so in a frame, where the shop has only said that it waits.
TEST_F(PaymentFlows, APageThatOnlySaysToWaitHasNotAnsweredHoweverLateItLeadsOn) {
    start("EUR");
    const QString wayBack = shop.address("api", shopcart("providerReturn"));
    // The page says nothing useful and moves on half a second later. Leaving it may not be taken
    // as leaving a page that has answered.
    shop.replyWith("/waits",
                   DemoReply::page("Please wait<script>setTimeout(() => location = '/answer', 500)</script>"));
    shop.replyWith("/checks", DemoReply::page("Please wait<iframe src=/check></iframe>"));
    shop.replyWith("/check", DemoReply::page("<form method=post action='" + wayBack +
                                             "'></form><script>document.forms[0].submit()</script>"));
    shop.replyWith("/tells", DemoReply::page("Please wait<iframe src='" + wayBack + "'></iframe>"));
    shop.replyWith("/tellsLater", DemoReply::page("Please wait<script>setTimeout(() => document.body.append("
                                                  "Object.assign(document.createElement('iframe'), {src: '" +
                                                  wayBack + "'})), 500)</script>"));
    shop.replyWith(shopcart("providerReturn"), DemoReply::page("Please wait"));
    // The bank's real answer stays out, so the doubt cannot be settled by it.
    shop.hold("/answer");
    for (const auto& [action, goesOnTo] : {std::pair("/waits", QString("/answer")),
                                           {"/checks", wayBack},
                                           {"/tells", wayBack},
                                           {"/tellsLater", wayBack}}) {
        SCOPED_TRACE(action);
        openBank();
        const auto sent = shop.requests(goesOnTo).count();
        // Points the bank's form to the page under test, so the tap on "Pay" is a real one.
        app.web().run(QString("document.forms[0].action = '%1'; 1").arg(action));
        app.web().tap("#pay");
        // She leaves only after the page has gone on to its next address, in itself or in a frame.
        EXPECT_TRUE(eventually([&] { return shop.requests(goesOnTo).count() > sent; }));
        app.waitForScreens();
        app.tap("TopBackBtn");
        EXPECT_TRUE(app.sees(text("PAY.LEAVE")));
        app.tap(text("YES"));
        app.waitForScreens();
        app.tap(text("OK"));
    }
}

// She still sees the page before it, and presses "Pay" once more.
TEST_F(PaymentFlows, ATapOnAPageThatIsStillComingIsNoWishToLeaveIt) {
    start("EUR");
    // The page leads on at once, or some time after it has loaded. The two are told to the app at
    // different moments.
    for (const char* goesOn : {"location = '/answer'", "onload = () => setTimeout(() => location = '/answer', 300)"}) {
        SCOPED_TRACE(goesOn);
        shop.replyWith("/waits",
                       DemoReply::page(QString("<script src=/slow.js></script><script>%1</script>").arg(goesOn)));
        // The script blocks the new page while it is read, so the old one stays on the screen, and
        // she can tap there.
        for (const char* slow : {"/slow.js", "/answer"}) shop.hold(slow);
        openBank();
        app.web().run("document.forms[0].action = '/waits'; 1");
        // Counts from the earlier round are taken off, as both rounds use the same addresses.
        const auto scripts = shop.requests("/slow.js").count(), answers = shop.requests("/answer").count();
        QTimer impatience;
        // The tap on "Pay" and the waiting below both run the event loop, in which this timer
        // plays the impatient customer. It waits until the new page has asked for its script,
        // clicks once and then lets the script come.
        QObject::connect(&impatience, &QTimer::timeout, [&] {
            if (shop.requests("/slow.js").count() == scripts) return;
            clickWindow({150, 300});
            shop.release("/slow.js");
            impatience.stop();
        });
        impatience.start(200);
        app.web().tap("#pay");
        EXPECT_TRUE(eventually([&] { return shop.requests("/answer").count() > answers; }));
        app.tap("TopBackBtn");
        EXPECT_TRUE(app.sees(text("PAY.LEAVE")));
        app.tap(text("YES"));
        app.waitForScreens();
        app.tap(text("OK"));
    }
}

// The bank would refuse the second, and the shop's answer to the first would be lost.
TEST_F(PaymentFlows, TwoTapsOnPayAreSentOnce) {
    start("EUR");
    // Holds the way back to the shop, so the first payment is still open while the second tap
    // arrives.
    shop.hold(shopcart("providerReturn"));
    openBank();
    app.web().tapTwice("#pay");
    EXPECT_TRUE(eventually([&] { return shop.requests(shopcart("providerReturn")).count() == 1; }));
    shop.release(shopcart("providerReturn"));
    EXPECT_TRUE(eventually([&] { return !outcomes.isEmpty(); }));
    EXPECT_THAT(outcomes, ElementsAre("paid"));
    // The bank has been asked once, so the second tap was dropped before it became a request.
    EXPECT_EQ(shop.requests("/answer").count(), 1);
}

// Such as the digits of a PIN, when the code that she has asked for brings no page.
TEST_F(PaymentFlows, OnlyTheButtonThatHasSentIsNotHeardAgain) {
    start("EUR");
    // Status 204 means that there is no content and the page stays, so the tap on the link is
    // followed by no new page.
    shop.replyWith("/nothing", {"text/html", "", 204});
    openBank();
    app.web().run(
        "document.body.innerHTML = '<a id=ask href=/nothing>Send the code</a><button id=one>1</button>';"
        "pin = ''; one.onclick = () => pin += 1; 1");
    // The link has sent something and may be deaf for a while; the digit beside it has not, and
    // both taps on it must be heard.
    for (const char* each : {"#ask", "#one", "#one"}) app.web().tap(each);
    EXPECT_EQ(app.web().run("pin"), Json("11"));
}

// "Pay" stands where "Place order" was. It can be seen only once the page has its style, or one that says to wait has
// led on to it.
TEST_F(PaymentFlows, NobodyPaysInAPageThatSheHasNotSeen) {
    start("EUR");
    const QString path = shopcart("checkoutGlobebillSubmit");
    shop.replyWith("/pay", DemoReply::page(payPage));
    // These tests click through a real window, since the rule is about when something was painted
    // and where the tap falls.
    PhoneScreen::open();
    QString waits = QString("Please wait<img src=/later>") + tellsSight;
    // Turns the page that reports being seen into one that waits for "/late" and then leads to the
    // pay page. Being seen, it still has nothing to pay on.
    waits.replace("fetch('/seen')", "fetch('/late').then(() => setTimeout(() => location = '/pay', 200))");
    for (const QString& page : {"<link rel=stylesheet href=/late>" + payPage, waits}) {
        SCOPED_TRACE(page.toStdString());
        shop.replyWith(path, DemoReply::page(page));
        // Three things are held: the shop's page, the style or signal that it needs, and a picture
        // that keeps the waiting page from finishing.
        for (const QString& late : {path, QString("/late"), QString("/later")}) shop.hold(late);
        const auto late = shop.requests("/late").count(), seen = shop.requests("/seen").count();
        // The tap on "Place order", after which the bank's page opens in the same spot.
        tapAt(190, 1);
        openBank();
        tapAt(190, 1);
        QTimer impatience;
        // Clicks when the new page has come but cannot be seen yet, and only then releases what it
        // waits for. A click that the engine kept until the page was drawn would pay unseen.
        QObject::connect(&impatience, &QTimer::timeout, [&] {
            if (shop.requests("/late").count() == late) return;
            impatience.stop();
            clickWindow({100, 500}, Clock::monotonic());
            shop.release("/late");
        });
        impatience.start(200);
        shop.release(path);
        // The page reports that it has been painted. From here on a tap may count, after a short
        // pause.
        EXPECT_TRUE(eventually([&] { return shop.requests("/seen").count() > seen; }));
        expectOnlyTheLaterTapIsHeard(100);
        app.tap("TopBackBtn");
        app.tap(text("YES"));
        app.waitForScreens();
    }
}

TEST_F(PaymentFlows, WhoeverTapsAgainForWantOfTheNextPagePaysNothingThere) {
    start("EUR");
    shop.replyWith(
        shopcart("checkoutGlobebillSubmit"),
        DemoReply::page(tellsSight + QString("<a href=/pay style='position: fixed; inset: 0'>Continue</a>")));
    shop.replyWith("/pay", DemoReply::page(payPage));
    // The next page is slow, so the first tap on "Continue" seems to have had no effect.
    shop.hold("/pay");
    PhoneScreen::open();
    openBank();
    EXPECT_TRUE(eventually([&] { return shop.requests("/seen").count() == 1; }));
    for (int taps = 0; taps < 2; ++taps) {
        tapAt(190, 1);
        // Still one request after the second tap, which is therefore neither sent again nor kept
        // for the next page.
        EXPECT_TRUE(eventually([&] { return shop.requests("/pay").count() == 1; }));
    }
    shop.release("/pay");
    EXPECT_TRUE(eventually([&] { return shop.requests("/seen").count() == 2; }));
    expectOnlyTheLaterTapIsHeard(190);
}

// Many a provider's page has loaded long before its script draws it. A frame that only counts visitors shows nothing.
TEST_F(PaymentFlows, APageThatIsDrawnLateIsNotSeenBefore) {
    start("EUR");
    shop.replyWith("/counter", DemoReply::page("1"));
    // The page loads completely and shows nothing: its only frame measures one point. The button
    // is drawn once "/late" has answered.
    shop.replyWith(
        shopcart("checkoutGlobebillSubmit"),
        DemoReply::page(tellsSight + ("<body><iframe width=1 height=1 src='" + shop.address("demoBank", "/counter")) +
                        "'></iframe><script>heard = ''; fetch('/late').then(() => document.body.innerHTML = "
                        "`<button style='position: fixed; inset: 0; width: 100%'>Pay</button>`);"
                        "onclick = tap => heard += tap.clientX + ' '</script>"));
    shop.hold("/late");
    PhoneScreen::open();
    tapAt(190, 1);
    openBank();
    // A second passes with the page loaded and empty. If loading counted as seeing, the wait would
    // be over before the button appears.
    clock.advance(1);
    shop.release("/late");
    EXPECT_TRUE(eventually([&] { return shop.requests("/seen").count() == 1; }));
    expectOnlyTheLaterTapIsHeard(190);
}

TEST_F(PaymentFlows, EachDigitOfAPinIsHeardThoughItsPageStillWaitsForAPicture) {
    start("EUR");
    // A link over the whole page that leads to the same page again, as a keypad would that sends
    // each digit by itself.
    const QString digit = tellsSight + QString("<a href=/pin style='position: fixed; inset: 0'>1</a>");
    shop.replyWith(shopcart("checkoutGlobebillSubmit"), DemoReply::page(digit));
    shop.replyWith("/pin", DemoReply::page(digit + "<img src=/late.png>"));
    // The picture never arrives, so the pages never finish loading. Waiting for that would make
    // the app swallow her digits.
    shop.hold("/late.png");
    PhoneScreen::open();
    openBank();
    QTimer customer;
    QObject::connect(&customer, &QTimer::timeout, [&, digits = 0]() mutable {
        // While no new page has been painted since the last digit there is nothing to tap. Each
        // painted page gets one click.
        if (shop.requests("/seen").count() == digits) return;
        if (digits == 4) return shop.recover("/late.png");
        // Each click is dated one second later than the last, so it counts as a separate tap and
        // not as an impatient one.
        clickWindow({190, 500}, Clock::monotonic() + ++digits);
    });
    customer.start(200);
    EXPECT_TRUE(eventually([&] { return shop.requests("/pin").count() == 4; }));
}

// The first one has paid: the shop has been told.
TEST_F(PaymentFlows, APageThatSendsAPaymentTwiceLeavesADoubtOnceTheShopWasTold) {
    start("EUR");
    shop.hold(shopcart("providerReturn"));
    openBank();
    // Called from a script and not by a tap, so the app's guard against double taps does not step
    // in.
    app.web().run("pay.click(); 1");
    EXPECT_TRUE(eventually([&] { return shop.requests(shopcart("providerReturn")).count() == 1; }));
    // The second sending replaces the first in the page, though the shop already holds the first.
    app.web().run("pay.click(); 1");
    // The bank refuses the repeated payment. Taken by itself, this page would say that nothing was
    // paid.
    EXPECT_TRUE(eventually([&] { return app.web().text().contains("no longer open"); }));
    app.waitForScreens();
    app.tap("TopBackBtn");
    EXPECT_TRUE(app.sees(text("PAY.LEAVE")));
}

TEST_F(PaymentFlows, TwoTapsThatAPageSendsBothLeaveADoubt) {
    start("EUR");
    shop.replyWith("/answer", DemoReply::page("Expired"));
    shop.hold("/answer");
    openBank();
    // The form is sent at the first touch and the button no longer sends it, so each of the two
    // taps makes a request before a click exists.
    app.web().run("pay.onpointerdown = () => pay.form.submit(); pay.type = 'button'; 1");
    app.web().tapTwice("#pay");
    EXPECT_TRUE(eventually([&] { return shop.requests("/answer").count() == 2; }));
    shop.release("/answer");
    EXPECT_TRUE(eventually([&] { return app.web().text() == "Expired"; }));
    app.waitForScreens();
    app.tap("TopBackBtn");
    // Two payments went out and one page came. It can answer for one of them only.
    EXPECT_TRUE(app.sees(text("PAY.LEAVE")));
}

TEST_F(PaymentFlows, ABanksPageThatHasComeBelowAWindowMayBePaidIn) {
    start("EUR");
    // The button sends the form and opens a window in one click, so the bank's page arrives below
    // the window.
    shop.replyWith(shopcart("checkoutGlobebillSubmit"),
                   DemoReply::page("<form method=post action='" + shop.address("demoBank", "/form") +
                                   "'><button onclick=\"self.open('/help/index.html')\">Go on</button></form>"));
    shop.replyWith("/form", DemoReply::page("<form method=post action=/answer><button id=pay>Pay</button></form>"));
    shop.hold("/answer");
    openBank();
    app.web().tap("button");
    EXPECT_TRUE(eventually([&] { return shop.requests("/form").count() > 0; }));
    // Closes the window. The page below must be known as a new one, in which a payment can be
    // sent.
    app.tap("TopBackBtn");
    press("pay");
    EXPECT_TRUE(eventually([&] { return shop.requests("/answer").count() > 0; }));
    app.tap("TopBackBtn");
    EXPECT_TRUE(app.sees(text("PAY.LEAVE")));
}

// No page comes from there, so the answer that is on its way still does. It is lost only where a server has led there.
TEST_F(PaymentFlows, WhileABankAnswersItsPageMayOpenTheBanksAppOrCall) {
    start("EUR");
    shop.replyWith("/form", DemoReply::page("<form method=post action=/next></form><a href=tel:+49301234>Call us</a>"));
    shop.redirect("/next", shop.address("api", shopcart("checkoutSuccess")));
    // To the engine this is a step of the page, as it began as an ordinary request. It gives up
    // the answer that was on its way.
    shop.redirect("/app", "bankapp://pay");
    // The last value tells whether the bank's answer can still arrive after the step.
    const std::tuple<const char*, std::function<void()>, bool> ways[] = {
        {"app", [&] { app.web().go("bankapp://pay"); }, true},
        {"telephone", [&] { app.web().tap("a"); }, true},
        {"a server that leads to the app", [&] { app.web().go("/app"); }, false},
    };
    for (const auto& [name, go, isAnswerHeard] : ways) {
        SCOPED_TRACE(name);
        outcomes.clear();
        // The answer must be outstanding when the page calls the app or the telephone.
        shop.hold("/next");
        openBank();
        app.web().go(shop.address("demoBank", "/form"));
        const auto sent = shop.requests("/next").count();
        app.web().run("document.forms[0].submit(); 1");
        EXPECT_TRUE(eventually([&] { return shop.requests("/next").count() > sent; }));
        go();
        app.tap("TopBackBtn");
        EXPECT_TRUE(app.sees(text("PAY.LEAVE")));
        // Where the answer still comes she stays and hears of the success. Where it was given up
        // she leaves, and the doubt remains.
        app.tap(text(isAnswerHeard ? "NO" : "YES"));
        shop.release("/next");
        if (isAnswerHeard) EXPECT_TRUE(eventually([&] { return outcomes.contains("paid"); }));
    }
    app.waitForScreens();
    EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
    // Of the three ways just one is handed to the system, as the call is in the test of the bank's
    // telephone link.
    EXPECT_EQ(kits.asked("otherApps.open").size(), 1);
}

TEST_F(PaymentFlows, AProvidersFrameOnTheShopsPageIsLeftAsItsOwnPageIs) {
    start("EUR");
    const QString form = "<form method=post action='" + shop.address("api", shopcart("providerReturn")) + "'></form>";
    // The frame sends its form on a message from outside, since the test's script cannot reach
    // into a page of another host.
    shop.replyWith("/form", DemoReply::page(form + "<script>onmessage = () => document.forms[0].submit()</script>"));
    shop.replyWith(shopcart("checkoutGlobebillSubmit"),
                   DemoReply::page("<iframe src='" + shop.address("demoBank", "/form") + "'></iframe>"));
    for (const bool isSent : {false, true}) {
        openBank();
        if (isSent) app.web().run("frames[0].postMessage('pay', '*')");
        // `isSent` serves as the count: no request in the first round, one in the second.
        EXPECT_TRUE(eventually([&] { return shop.requests("shopcart", "providerReturn").count() == isSent; }));
        app.tap("TopBackBtn");
        // The shop's page itself has not moved. What has happened in the frame must decide which
        // question she gets.
        EXPECT_TRUE(app.sees(isSent ? text("PAY.LEAVE") : KQLanguage::getQuestion("CANCEL")));
        app.tap(text("YES"));
        app.waitForScreens();
        EXPECT_EQ(bool(app.sees(text("PAY.IN.DOUBT"))), isSent);
    }
}

// The shop's page leads on to the bank so, and the bank's to its server, at times by a page that only says to wait. A
// page that is still at work is told to have ended only after that.
TEST_F(PaymentFlows, AFormThatSendsItselfIsLeftAsOneThatSheHasSent) {
    start("EUR");
    // The page sends its form on loading and then keeps its script busy for 300 milliseconds. The
    // end of loading is thus reported after the sending, and must not wipe out the note of it.
    const auto sendsItself = [](const QString& address) {
        return DemoReply::page(
            "<form method=post action='" + address +
            "'></form><script>onload = () => { document.forms[0].submit(); setTimeout(work); };"
            "const work = () => { for (const end = Date.now() + 300; Date.now() < end;); }</script>");
    };
    shop.replyWith(shopcart("checkoutGlobebillSubmit"), sendsItself(shop.address("demoBank", "/form")));
    shop.replyWith("/waits", DemoReply::page("Please wait<script>onload = () => location = '/answer'</script>"));
    shop.hold("/answer");
    shop.replyWith("/nothing", {"text/html", "", 204});
    // A bank's page that waits for her has sent nothing. The others have: to a slow answer, by way
    // of a waiting page, to a dead connection, and to a reply without content.
    const std::pair<DemoReply, bool> pages[] = {{DemoReply::page("<button>Pay</button>"), false},
                                                {sendsItself("/answer"), true},
                                                {sendsItself("/waits"), true},
                                                // It may have arrived before the connection was lost.
                                                {sendsItself("http://127.0.0.1:4"), true},
                                                {sendsItself("/nothing"), true}};
    for (const auto& [page, isSent] : pages) {
        shop.replyWith("/form", page);
        openBank();
        app.tap("TopBackBtn");
        EXPECT_TRUE(app.sees(isSent ? text("PAY.LEAVE") : KQLanguage::getQuestion("CANCEL")));
        app.tap(text("YES"));
        app.waitForScreens();
        EXPECT_EQ(bool(app.sees(text("PAY.IN.DOUBT"))), isSent);
        if (isSent) app.tap(text("OK"));
    }

    // A page that still waits for a picture has lost its form.
    shop.hold("/slow.png");
    // The form's request is lost while the picture still loads, so the failure comes before the
    // page has finished.
    shop.drop("/lost");
    shop.replyWith("/form", DemoReply::page("<form method=post action=/lost></form><img src=/slow.png>"
                                            "<script>document.forms[0].submit()</script>"));
    QTimer picture;
    QObject::connect(&picture, &QTimer::timeout, [&] {
        // Lets the page finish once the form has been sent. Its regular end must not cover up the
        // lost form.
        if (shop.requests("/lost").count() > 0) shop.recover("/slow.png");
    });
    picture.start(200);
    openBank();
    app.tap("TopBackBtn");
    EXPECT_TRUE(app.sees(text("PAY.LEAVE")));
}

// As of many a shop behind a proxy that speaks https for it. The frame itself stays empty then.
TEST_F(PaymentFlows, AProvidersFrameTellsOfTheSuccessAlsoWhenItIsRedirectedOverPlainHttp) {
    start("EUR");
    shop.redirect("/paid", shop.address("api", shopcart("checkoutSuccess")));
    // An empty frame on the shop's page, which the script below sends to the provider.
    shop.replyWith(shopcart("checkoutGlobebillSubmit"), DemoReply::page("<iframe></iframe>"));
    openBank();
    // From here the engine would not load the shop's address over plain http. The redirect has to
    // be noticed by its address alone.
    Cookies::setHttpsOnly({"shop.example"});
    app.web().run("frames[0].location = '" + shop.address("demoBank", "/paid") + "'; 1");
    EXPECT_TRUE(eventually([&] { return !outcomes.isEmpty(); }));
    EXPECT_THAT(outcomes, ElementsAre("paid"));
}

// Its page may go on until it has closed.
TEST_F(PaymentFlows, ASuccessIsNotDoubtedForWhatThePageLoadsAfterwards) {
    start("EUR");
    // Two frames, so that one can bring the success and the other can go on loading afterwards.
    shop.replyWith(shopcart("checkoutGlobebillSubmit"), DemoReply::page("<iframe></iframe><iframe></iframe>"));
    openBank();
    const QString success = shop.address("api", shopcart("checkoutSuccess"));
    const QString bank = shop.address("demoBank", "/closing");
    shop.redirect("/closing", shop.address("api", shopcart("providerReturn")));
    app.web().run("frames[0].location = '" + success + "'; frames[1].location = '" + bank + "'; 1");
    // Waits until the second frame has reached the shop, or the test would end before the case it
    // is about.
    EXPECT_TRUE(eventually([&] { return shop.requests("shopcart", "providerReturn").count() > 0; }));
    app.waitForScreens();
    EXPECT_THAT(outcomes, ElementsAre("paid"));
    // The way back to the shop usually starts a doubt, but the success came first and settles the
    // matter.
    EXPECT_FALSE(app.sees(text("PAY.IN.DOUBT")));
}

TEST_F(PaymentFlows, FromAPaymentSlipSheComesBackToTheBanksPageAsItWas) {
    start("EUR");
    shop.replyWith("/slip.pdf", {"application/pdf", "%PDF-1.4"});
    openBank();
    app.web().run("document.body.insertAdjacentHTML('afterbegin', '<a id=slip href=/slip.pdf>Slip</a>')");
    // Twice, since the second slip must open and close as the first did.
    for (int time = 0; time < 2; ++time) {
        app.web().tap("#slip");
        EXPECT_TRUE(eventually([&] { return app.web().view()->url().path() == "/slip.pdf"; }));
        app.tap("TopBackBtn");
        // The link was put in by a script. Still finding it shows that the page was kept and not
        // loaded again.
        EXPECT_EQ(app.web().text().section('\n', 0, 0), "Slip");
    }
    // Otherwise she would stand at "Place order" again, with the bank's money on its way.
    shop.replyWith("/receipt", {"application/pdf", "%PDF-1.4"});
    // The receipt comes by a link, and by a form in a new window. Its address has no ending that
    // would give away a PDF, so its type has to tell.
    for (const QString receipt :
         {"<a id=receipt href=/receipt>Receipt</a>",
          "<form method=post action=/receipt target=_blank><button id=receipt>Receipt</button></form>"}) {
        app.web().run("document.body.insertAdjacentHTML('afterbegin', " + WebView::scriptText(receipt) + ")");
        app.web().tap("#receipt");
        EXPECT_TRUE(eventually([&] { return app.web().view()->url().path() == "/receipt"; }));
        EXPECT_EQ(app.web().run("document.querySelector('embed').type"), "application/pdf");
        app.tap("TopBackBtn");
        ASSERT_TRUE(app.top<PayPageViewController>());
        // She is back at the bank, from where the payment can still be finished.
        EXPECT_TRUE(eventually([&] { return app.web().view()->url().path() == "/checkout"; }));
    }
    // Nor does a page go back to the one before it for the terms that it shows.
    shop.replyWith("/terms", DemoReply::page("<embed type=application/pdf src=/slip.pdf><button>Agree</button>"));
    // The embedded document is only a part of this page. Back therefore has to ask, and not step
    // to the page before.
    app.web().go(shop.address("demoBank", "/terms"));
    app.tap("TopBackBtn");
    EXPECT_TRUE(app.sees(KQLanguage::getQuestion("CANCEL")));
}

// It bears no host, yet she is not at a provider's.
TEST_F(PaymentFlows, ASlipThatTheShopsOwnPageMakesIsNoStepOfThePayment) {
    start("EUR");
    // The slip is made within the page as a blob, whose address names no host.
    shop.replyWith(shopcart("checkoutGlobebillSubmit"),
                   DemoReply::page("<b>Slip</b><form></form><script>onclick = () =>"
                                   " open(URL.createObjectURL(new Blob(['%PDF-1.4'], {type: 'application/pdf'})))"
                                   "</script>"));
    openBank();
    app.web().tap("b");
    EXPECT_TRUE(eventually([&] { return app.web().run("!!document.querySelector('embed')") == Json(true); }));
    app.tap("TopBackBtn");
    // The first step back closes the slip and shows the shop's page again; only the second asks
    // whether to cancel.
    EXPECT_EQ(app.web().text(), "Slip");
    app.tap("TopBackBtn");
    EXPECT_TRUE(app.sees(KQLanguage::getQuestion("CANCEL")));
}

// A waiting page that gives way to the receipt leaves only the shop's own one before it in the history.
TEST_F(PaymentFlows, FromAReceiptSheNeverGoesBackToPayAgain) {
    start("EUR");
    shop.replyWith("/receipt", {"application/pdf", "%PDF-1.4"});
    shop.replyWith("/waits", DemoReply::page("<button>Wait</button>"));
    shop.replyWith(shopcart("checkoutGlobebillSubmit"),
                   DemoReply::page("<a href='" + shop.address("demoBank", "/waits") + "'>Pay</a>"));
    openBank();
    app.web().tap("a");
    EXPECT_TRUE(eventually([&] { return app.web().text() == "Wait"; }));
    // Replaces the waiting page in the history. One step back would now load the shop's page,
    // which submits the order again.
    app.web().run("location.replace('/receipt'); 1");
    EXPECT_TRUE(eventually([&] { return app.web().run("!!document.querySelector('embed')") == Json(true); }));
    app.tap("TopBackBtn");
    EXPECT_TRUE(eventually([&] { return bool(app.sees(KQLanguage::getQuestion("CANCEL"))); }));
    // The order has been submitted once, and going back has not repeated it.
    EXPECT_EQ(shop.requests("shopcart", "checkoutGlobebillSubmit").count(), 1);
}

// The shop has answered with it, so the order is placed, wherever the slip lies.
TEST_F(PaymentFlows, FromASlipOfTheShopSheDoesNotComeBackToTheBanksPage) {
    start("EUR");
    const DemoReply slip("application/pdf", "%PDF-1.4");
    const QString elsewhere = shop.address("images", "/slip");
    shop.replyWith("/slip", slip);
    // The slip comes under a window, directly, by a redirect to another host, and by a page that
    // leads there.
    for (const auto& [answer, opens] : {std::pair(slip, "self.open('/help/index.html')"),
                                        {slip, ""},
                                        {DemoReply::redirect(elsewhere), ""},
                                        {DemoReply::page("<script>location = '" + elsewhere + "'</script>"), ""}}) {
        shop.replyWith(shopcart("providerReturn"), answer);
        openBank();
        app.web().run("pay.setAttribute('onclick', " + WebView::scriptText(opens) + "); 1");
        press("pay");
        // With a window on top the slip lies below it, so the window has to be closed first.
        if (*opens) {
            EXPECT_TRUE(eventually([&] { return shop.requests("shopcart", "providerReturn").count() > 0; }));
            app.tap("TopBackBtn");
        }
        EXPECT_TRUE(eventually([&] { return app.web().run("!!document.querySelector('embed')") == Json(true); }));
        app.tap("TopBackBtn");
        app.waitForScreens();
        // Going back closes the payment altogether, and does not lead to the bank's form for an
        // order that is placed.
        EXPECT_FALSE(app.top<PayPageViewController>());
    }
}

// Only the bank's page can still lead back to the shop, and may do so once it has heard from her bank.
TEST_F(PaymentFlows, FromAReceiptThatHasOpenedByItselfSheComesBackToTheBankWhichGoesOn) {
    start("EUR");
    shop.replyWith("/receipt", {"application/pdf", "%PDF-1.4"});
    // The receipt opens by a script, without a tap, as a link and as a sent form. The history may
    // treat such pages otherwise than those she has opened herself.
    for (const char* opens : {"location = '/receipt'", "document.forms[0].action = '/receipt', pay.click()"}) {
        SCOPED_TRACE(opens);
        outcomes.clear();
        // The payment of the round before has emptied the cart, and the record has to match the
        // new one.
        addToCart("1077");
        record = KQCloud::get(shopcart("getCartResult")).result();
        openBank();
        app.web().run(QString(opens) + "; 1");
        EXPECT_TRUE(eventually([&] { return app.web().run("!!document.querySelector('embed')") == Json(true); }));
        app.tap("TopBackBtn");
        // Waits until the bank's button exists again before it is pressed.
        EXPECT_TRUE(eventually([&] { return app.web().run("!!self.pay") == Json(true); }));
        app.web().run("document.forms[0].action = '/answer', pay.click(); 1");
        EXPECT_TRUE(eventually([&] { return !outcomes.isEmpty(); }));
        EXPECT_THAT(outcomes, ElementsAre("paid"));
        EXPECT_EQ(charges().last(), "sofort " + record["cart_amount"].toText());
    }
}

TEST_F(PaymentFlows, FromAReceiptSheDoesNotSendAgainWhatTheBanksPageHasSentByItself) {
    start("EUR");
    shop.replyWith("/receipt", {"application/pdf", "%PDF-1.4"});
    // After half a second the page posts by itself and gets the receipt as the answer. Loading
    // this page again would start the same timer and post once more.
    shop.replyWith("/waits",
                   DemoReply::page("Please wait<form method=post action=/receipt></form><script>"
                                   "onload = () => setTimeout(() => document.forms[0].submit(), 500)</script>"));
    openBank();
    app.web().go(shop.address("demoBank", "/waits"));
    EXPECT_TRUE(eventually([&] { return app.web().run("!!document.querySelector('embed')") == Json(true); }));
    app.tap("TopBackBtn");
    // Instead of going back in the history, she is told that the answer is gone.
    EXPECT_TRUE(eventually([&] { return bool(app.sees(text("MSG.ANSWER.LOST"))); }));
    // The form has been sent once and not again by going back.
    EXPECT_EQ(shop.requests("/receipt").count(), 1);
    // The first time it may have paid.
    app.tap(text("GO.BACK"));
    app.waitForScreens();
    EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
}

TEST_F(PaymentFlows, HoweverTheBankLeadsOnSheHasPaidOnceAndHearsOfIt) {
    start("EUR");
    const auto form = [](const QString& address, const char* target = "_self") {
        const QString html =
            "<form method=post target=%1 action='%2'></form><script>document.forms[0].submit()</script>";
        return DemoReply::page(html.arg(target, address));
    };
    // The second name is an address that the way passes repeatedly: one page reloads itself, the
    // other is led back to and sends its form again.
    const std::pair<QString, QString> ways[] = {{"/form", ""},      {"/form307", ""}, {"/form308", ""},
                                                {"/header", ""},    {"/frame", ""},   {"/reload", "/reload"},
                                                {"/again", "/code"}};
    for (const auto& [way, repeated] : ways) {
        SCOPED_TRACE(way.toStdString());
        outcomes.clear();
        // The ledger grows over the rounds, so the charges are counted from here.
        const auto paidBefore = charges().count();
        addToCart("1077");
        record = KQCloud::get(shopcart("getCartResult")).result();
        openBank();

        // Carries over the query of the bank's page, which names the payment, and adds the choice
        // to pay. It is different in each round, so the replies are set inside the loop.
        const QString end = "/answer?" + app.web().view()->url().query() + "&choice=pay";
        shop.replyWith("/form", form(end));
        shop.replyWith("/form307", form("/hop307"));
        // The codes 307 and 308 keep the method, so the form arrives at the end as a POST. The
        // plain form needs no such step.
        shop.replyWith("/hop307", DemoReply::redirect(end, 307));
        shop.replyWith("/form308", form("/hop308"));
        shop.replyWith("/hop308", DemoReply::redirect(end, 308));
        DemoReply waits = DemoReply::page("Please wait");
        waits.headers.set("Refresh", "0; url=" + end);
        shop.replyWith("/header", waits);
        shop.replyWith("/frame", DemoReply::page("<iframe src=/check></iframe>"));
        // The form in the frame targets the whole window, so the frame leads the page on and not
        // itself.
        shop.replyWith("/check", form(end, "_top"));
        shop.replyWith("/reload", DemoReply::page("<script>setTimeout(() => location.reload(), 50)</script>"));
        // Whoever has not confirmed it is led back, and asked once more.
        shop.replyWith("/again", DemoReply::page("<form method=post action=/code></form><script>"
                                                 "setTimeout(() => document.forms[0].submit(), 500)</script>"));
        shop.replyWith("/code", DemoReply::page("<script>setTimeout(() => history.back(), 50)</script>"));
        app.web().run("location = " + WebView::scriptText(way) + "; 1");
        if (!repeated.isEmpty()) {
            // Several passes must get through before the way is opened. An app that took the
            // repetition for a double payment would stop it.
            EXPECT_TRUE(eventually([&] { return shop.requests(repeated).count() > 2; }));
            shop.redirect(repeated, end);
        }

        EXPECT_TRUE(eventually([&] { return !outcomes.isEmpty(); }));
        EXPECT_THAT(outcomes, ElementsAre("paid"));
        // Compares only the charges of this round: one, and of the right amount.
        EXPECT_THAT(charges().mid(paidBefore), ElementsAre("sofort " + record["cart_amount"].toText()));
    }
}

TEST_F(PaymentFlows, TheBankCanBeCalledFromItsPage) {
    start("EUR");
    openBank();
    app.web().run("document.body.insertAdjacentHTML('afterbegin', '<a id=call href=tel:+49301234>Call us</a>')");
    app.web().tap("#call");
    EXPECT_TRUE(eventually([&] { return !kits.asked("otherApps.open").isEmpty(); }));
    EXPECT_EQ(kits.asked("otherApps.open").value(0)["address"], "tel:+49301234");
    // The call has not moved the page and nothing was sent, so leaving asks the usual question.
    app.tap("TopBackBtn");
    EXPECT_TRUE(app.sees(KQLanguage::getQuestion("CANCEL")));
}

TEST_F(PaymentFlows, SheMayGoBackWhileTheShopIsSlowToSayWhatAnOrderIsNow) {
    start("USD");
    // Two pages that ask the shop for the order again when she comes back to them.
    const std::pair<QString, std::function<void()>> pages[] = {
        {shopcart("getCartResult"), [this] { openPage(); }},
        {OrderRecord::loadPath, [this] { app.open<OrderDetailViewController>(unpaidOrderId); }}};
    for (const auto& [path, open] : pages) {
        SCOPED_TRACE(path.toStdString());
        open();
        const Ref<ViewController> page = app.top();
        app.open<KelbViewController>();
        shop.hold(path);
        // Returns to the page, which now waits for an answer that is held.
        app.tap("TopBackBtn");
        app.waitForScreens();
        ASSERT_EQ(app.top(), page);
        app.tap("TopBackBtn");
        app.waitForScreens();
        // The waiting page must let her go. An overlay that locked it would keep her until the
        // shop answered.
        EXPECT_NE(app.top(), page);
        shop.recover();
    }
}

TEST_F(PaymentFlows, SheMayGoBackWhileTheShopIsSlowToOpenAPayment) {
    start("USD");
    // The last name is the control that leads back: the bar's button on a page, the cancel button
    // in the cash sheet.
    const struct {
        const char *method, *currency, *addressId, *slow, *wayBack;
    } cases[] = {{"paypal", "USD", DemoAddressBook::inUnitedStates, "setExpressCheckout", "TopBackBtn"},
                 {"ocean_installment", "BRL", DemoAddressBook::inBrazil, "checkoutInstallment", "TopBackBtn"},
                 {"cod_payment", "GBP", DemoAddressBook::inEmirates, "phoneVerifyCodeSubmit", "CodCancel"}};
    for (const auto& [method, currency, addressId, slow, wayBack] : cases) {
        SCOPED_TRACE(method);
        // Starts the app again for each case, because the currency is read from the defaults at
        // the start.
        app.restart(paying(currency));
        shipTo(addressId);
        openPage();
        choose(method);
        // More backspaces than the field can hold, so it is empty whatever was in it before.
        if (app.find("OrderCpf")) app.type("OrderCpf", QString(20, u'\b') + "529.982.247-25");
        shop.hold(shopcart(slow));
        placeOrder();
        if (app.find("CodSend")) {
            app.tap("CodSend");
            app.type("CodCode", app.texts().filter("SMS: ").value(0).right(4));
            app.tap("CodConfirm");
        }
        // Makes sure that the slow request is really waiting before she goes back.
        EXPECT_EQ(shop.requests("shopcart", slow).count(), 1);
        app.tap(wayBack);
        clock.advance(1);
        // Either the control has gone, as with the closed sheet, or the checkout is no longer on
        // top.
        EXPECT_FALSE(app.find(wayBack) && app.top<PlaceOrderViewController>());
        shop.recover();
    }
}

TEST_F(PaymentFlows, AChargeWithoutAnAnswerCanBeLeftAndItsLateYesIsToldToHerAlone) {
    start("USD");
    QStringList due;
    // The third round repeats the card with another user logged in by the time the answer comes.
    for (const auto& [method, isHers] : {std::pair("braintree", true), {"applepay", true}, {"braintree", false}}) {
        SCOPED_TRACE(method);
        if (!due.isEmpty()) addToCart("1020");
        openPage();
        choose(method);
        due.append(method + QString(' ') + shownTotal());
        placeOrder();
        shop.hold(shopcart("checkoutSubmit"));
        app.tap("Pay");
        // Passes half a minute, after which the charge is still open and she can leave it.
        clock.advance(31);
        app.keepPicture(QString("unanswered-") + method);
        EXPECT_TRUE(app.sees(text("VERIFY.PAYMENT")));
        app.tap("TopBackBtn");
        app.waitForScreens();
        EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
        EXPECT_EQ(app.top()->className(), "MyOrdersViewController");
        // Another payment must not start while this one has no answer, even for a different order.
        PaypalHandler::pay(ofOrder());
        EXPECT_TRUE(app.sees(text("VERIFY.PAYMENT")));

        // Puts another person's number in the user, as after a change of account. The payment
        // still belongs to the former one.
        if (!isHers) user().fetchProperties({{"userid", "another's"}});
        shop.recover();
        app.settle();
        // The late yes is announced only to the customer who has paid. It also takes the place of
        // the doubt.
        EXPECT_EQ(bool(app.sees(text("PAY.ARRIVED"))), isHers);
        if (isHers) app.tap(text("OK"));
        EXPECT_FALSE(app.sees(text("PAY.IN.DOUBT")));
        // The charge is the same in all rounds. Whether somebody is told changes nothing in it.
        EXPECT_EQ(charges(), due);
    }
}

TEST_F(PaymentFlows, ALostAnswerIsToldToHerAlone) {
    start();
    // The order of the rounds matters: the first leaves the other user in place, so in the second
    // the payment is made and doubted by the same one.
    for (const bool isHers : {false, true}) {
        // Has to be made before the user changes, since it remembers whose payment it is.
        const Payment payment = ofCart();
        if (!isHers) user().fetchProperties({{"userid", "another's"}});
        payment.doubt();
        app.waitForScreens();
        EXPECT_EQ(bool(app.sees(text("PAY.IN.DOUBT"))), isHers);
    }
}

TEST_F(PaymentFlows, ALostAnswerLeadsToHerOrdersAlsoWhileTheDevicesSheetCloses) {
    start();
    // The list lies two pages down, so it has to be returned to and not opened anew.
    app.open<MyOrdersViewController>();
    app.open<KelbViewController>();
    // The form is still over the stack when the doubt comes, and must not keep the stack from
    // moving.
    PaymentForm::present(make<ViewController>());
    ofOrder().doubt();
    app.waitForScreens();
    EXPECT_TRUE(stack()->top().as<MyOrdersViewController>());
}

TEST_F(PaymentFlows, AWebPageThatWasLostIsNotAskedForAgainAndLeadsBack) {
    start("EUR");
    // The submission is lost, and the shop may have received it. That is why the message speaks of
    // a lost answer.
    shop.drop(shopcart("checkoutAdyenSubmit"));
    WebPayHandler::pay("adyen_ideal", ofCart());
    clock.advance(1);
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    app.keepPicture("web-payment-lost");

    // Counted before she goes back. The same number afterwards shows that the way back has not
    // submitted again.
    const auto sent = shop.requests("shopcart", "checkoutAdyenSubmit").count();
    app.tap(text("GO.BACK"));
    app.waitForScreens();
    EXPECT_FALSE(app.top<PayPageViewController>());
    EXPECT_EQ(shop.requests("shopcart", "checkoutAdyenSubmit").count(), sent);

    // The shop was reached and redirected to an address where nothing answers, so the order may
    // exist, and the message stays the careful one.
    shop.redirect(shopcart("checkoutAdyenSubmit"), "http://127.0.0.1:4");
    WebPayHandler::pay("adyen_ideal", ofCart());
    clock.advance(1);
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));

    // Now the shop itself cannot be reached. Nothing can have arrived, so the plain message about
    // the connection is right.
    IContext::getCtx()->envs->hostServer = "http://127.0.0.1:4";
    app.open<WebPayViewController>(*WebPayMethod::find("adyen_ideal"), Json::dict());
    EXPECT_TRUE(app.sees(text("MSG.CONNECTION.LOST")));
}

// The engine lists cookies from the oldest to the newest, and lets only young ones come with a foreign form.
TEST_F(PaymentFlows, TheLoginCookieIsKeptYoungAndComesWithAProvidersPost) {
    start("RUB");
    WebPayHandler::pay("ocean_yandex", ofCart());
    app.waitForScreens();
    const QString providersPage = app.web().view()->url().toString();
    // A second cookie with SameSite=Lax. It serves for comparison: it ages like the login cookie,
    // but nobody renews it.
    Cookies::receive(shop.address("api", "/"), "later=1; Path=/; SameSite=Lax");
    clock.advance(61);
    app.web().go(shop.address("api", "/help/index.html"));
    // The cookie added last is now listed first, so the login cookie has been set again and counts
    // as the newer one.
    EXPECT_TRUE(shop.requests("/help/index.html").last().header("Cookie").startsWith("later="));

    app.web().go(providersPage);
    press("pay");
    const DemoRequest back = shop.requests("shopcart", "providerReturn").last();
    EXPECT_EQ(back.method + " " + back.header("Origin"), "POST http://secure.gateway.example");
    // The Lax cookie stays away from a POST that comes from another site. The login cookie must
    // come, or the shop would not know whose payment this is.
    EXPECT_EQ(back.cookie("later"), "");
    EXPECT_THAT(charges(), ElementsAre("ocean_yandex " + record["cart_amount"].toText()));
    // The renewed login cookie has to bear an expiry date in each place where it is stored, so it
    // is not lost with the session.
    for (const QNetworkCookie& cookie : Cookies::all())
        EXPECT_TRUE(cookie.name() != DemoCall::sessionCookie || !cookie.isSessionCookie());
}

// Takes five real minutes, since the engine has its own clock: --gtest_also_run_disabled_tests runs it.
TEST_F(PaymentFlows, DISABLED_TheLoginCookieComesWithAProvidersPostMinutesLater) {
    start("RUB");
    WebPayHandler::pay("ocean_yandex", ofCart());
    for (int second = 0; second < 280; ++second) {
        // The engine's cookies age in real time and the app's renewal follows the test's clock, so
        // both have to move on together.
        QThread::sleep(1);
        clock.advance(1);
    }
    press("pay");
    EXPECT_EQ(charges().size(), 1);
}
