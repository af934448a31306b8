// The payment sheet and the repay pop-up. How an order's sheet bears up under trouble is in troubles_test.cpp.

#include "app/core/app_session.h"
#include "payment/again/payment_pop_view.h"
#include "platform/device/device.h"
#include "tests/payment/sheet_test.h"
#include "tests/support/cut_off_texts.h"
#include "user/kq_user.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Deliberately not in the order of the sheet's rows, so a test can tell that the sheet sorts them
// itself. Some codes share a row: the eleven codes give nine rows, as both webmoney codes become
// one and both sofort codes another, while each ideal code keeps its own.
const QStringList everyCode{"adyen_sofort", "sofort",      "ocean_webmoney", "webmoney",
                            "ocean_yandex", "adyen_ideal", "ocean_ideal",    "ocean_boleto",
                            "applepay",     "braintree",   "paypal"};
constexpr auto orderToken = "/index.php?com=customer&t=braintreeToken";
constexpr auto repay = "/index.php?com=customer&t=braintreeRepay";

// Sets up the same payment choices in three places: the sheet of a cart, the sheet of an unpaid
// order and the repay pop-up. What a payment leads to is read from the host, from paidInPopUp or
// from what the kits and the shop were asked.
class PayingAgain : public SheetTest {
protected:
    void start() { startAsCustomer(paying("EUR")); }

    // As the one-page cart does at each redraw.
    void drawCart(const Json& changes = Json::dict()) {
        // The host is kept over redraws while the sheet is replaced, so what the host has recorded
        // survives. The old sheet must be taken off first, or two would lie on the same page.
        if (!host) host = app.open<SheetHost>();
        if (sheet) sheet->removeFromSuperview();
        cart = KQCloud::get(shopcart("getCartResult")).result().merge(changes);
        sheet = PaymentView::withCartJson(cart, host.ref());
        finishSliding();
    }
    void tapAndWait(const Target& what) {
        app.tap(what);
        finishSliding();
    }
    void payCartBy(const QString& row) {
        tapAndWait("PaymentCheckout");
        tapAndWait(row);
    }
    void showPopUp(const Json& changes = Json::dict()) {
        // The changes count only when the pop-up is first built. Later calls show the same object
        // again, so a token it already has is kept between showings. The reference is weak, so a
        // pop-up that is gone is built anew.
        if (!popUp) {
            app.open<KelbViewController>();
            const auto fresh = make<PaymentPopView>(unpaidOrder(changes));
            fresh->onPayed = [this](const Json& payResult) { paidInPopUp.append(payResult); };
            popUp = fresh;
            fresh->show();
        } else {
            popUp->show();
        }
        finishSliding();
    }
    QList<Ref<View>> rows() {
        // The container holds other views besides the rows; the prefix "Pay-" picks out the rows,
        // and rowNames() cuts off its four characters.
        QList<Ref<View>> found = app.find("PaymentPopContainer")->subviews();
        found.removeIf([](const Ref<View>& view) { return !view->identifier().startsWith("Pay-"); });
        return found;
    }
    QString rowNames() {
        QStringList names;
        for (const Ref<View>& row : rows()) names.append(row->identifier().sliced(4));
        return names.join(u',');
    }
    // Joins amount, currency and country without gaps, so "12.50EURUS" means 12.50 in EUR for US.
    QString onDeviceSheet() {
        const Json request = kits.asked("devicePay.sheet").last();
        return request["amount"].toText() + request["currencyCode"].toText() + request["countryCode"].toText();
    }

    Json cart;
    Weak<PaymentPopView> popUp;
    QList<Json> paidInPopUp;
};

}  // namespace

TEST_F(PayingAgain, ACartListsWhatCanBePaidInTheSheetsOwnOrder) {
    start();
    const Json offered = {{"payment_method", everyCode + QStringList{"cod_payment"}},
                          {"payment_tips", Json{{"sofort", "2% off"}}}};
    const auto listed = [&] {
        drawCart(offered);
        tapAndWait("PaymentCheckout");
        return rowNames();
    };
    // Without a token the card and device rows are missing, but the other rows still have to be
    // offered. The code cod_payment gets no row in any of the three lists.
    shop.fail(shopcart("getBraintreeToken"), 500);
    EXPECT_EQ(listed(), "paypal,boleto,ideal,ideal,yandex,webmoney,sofort");
    shop.recover();
    EXPECT_EQ(listed(), "paypal,credit,applepay,boleto,ideal,ideal,yandex,webmoney,sofort");
    kits.always("devicePay.canPay", false);
    EXPECT_EQ(listed(), "paypal,credit,boleto,ideal,ideal,yandex,webmoney,sofort");
    // Three drawings, two requests: the first failed and was repeated, and the token from the
    // second served the third drawing too.
    EXPECT_EQ(shop.requests(shopcart("getBraintreeToken")).count(), 2);
    EXPECT_TRUE(app.seesPart("2% off"));

    tapAndWait(text("CANCEL"));
    // Cancelling folds the sheet down to a bar of 60 at the foot of a screen 667 high, so its top
    // lies at 607.
    EXPECT_EQ(sheet->y(), 667 - 60);
    EXPECT_TRUE(app.sees(cart["cart_amount"].toText()));

    // The host can stop a payment at its gate. It is told the code first, and a closed gate means
    // no request to the shop and no logged order.
    host->isGateOpen = false;
    payCartBy("Pay-paypal");
    EXPECT_THAT(host->gateCodes, ElementsAre("paypal"));
    EXPECT_EQ(shop.requests(shopcart("setExpressCheckout")).count(), 0);
    EXPECT_THAT(loggedEvents("Place_OrderV5"), IsEmpty());

    // A redraw under open rows leaves no dimming behind.
    tapAndWait("PaymentCheckout");
    drawCart();
    app.tap("TopBackBtn");
}

TEST_F(PayingAgain, ACartsCardPaymentOutlivesARedrawAndARefusedOneGetsANewToken) {
    start();
    drawCart();
    host->appendInfo = Json{{"payComments", "Ring twice"}};
    payCartBy("Pay-credit");
    // Opening the card form does not yet count as placing an order.
    EXPECT_THAT(loggedEvents("Place_OrderV5"), IsEmpty());
    app.tap("Pay with a card that is declined");
    app.waitForScreens();
    EXPECT_EQ(host->failures, 1);

    shop.hold(shopcart("checkoutSubmit"));
    payCartBy("Pay-credit");
    app.tap("Pay");
    const Json paidCart = cart;
    // Replaces the sheet while its submit is still held. The answer therefore arrives after the
    // sheet that started the payment has left the page, and the host must still hear of it, once.
    sheet->removeFromSuperview();
    sheet = PaymentView::withCartJson(paidCart, host.ref());
    shop.recover();
    finishSliding();

    EXPECT_THAT(charges(), ElementsAre("braintree " + paidCart["cart_amount"].toText()));
    EXPECT_EQ(kits.asked("card.form").last()["amount"], paidCart["cart_amount"]);
    EXPECT_EQ(shop.requests(shopcart("checkoutSubmit")).last().param("payComments"), "Ring twice");
    EXPECT_THAT(host->paid, ElementsAre(success("52020001").set("orderIds", "52020001")));
    EXPECT_EQ(IContext::getCtx()->session->lastUsePayment, "braintree");
    EXPECT_FALSE(app.find("PaymentAmount"));
}

TEST_F(PayingAgain, TheDeviceSheetOfACartHasItsAmountAndTheTypedPhone) {
    start();
    drawCart({{"unsigned_cart_amount", 12.5}});
    host->phone = "0301234";
    kits.always("card.deviceData", "");
    payCartBy("Pay-applepay");
    app.tap("Pay");
    app.waitForScreens();

    EXPECT_EQ(onDeviceSheet(), "12.50EURUS");
    EXPECT_EQ(kits.asked("devicePay.sheet").last()["contact"]["phone"], "0301234");
    // Here the shop decides about a payment without device data, and its refusal is a toast.
    EXPECT_FALSE(shop.requests(shopcart("checkoutSubmit")).last().has("deviceData"));
    EXPECT_TRUE(app.sees("The payment could not be screened."));
    // An alert would have an OK button; its absence shows that the refusal came as a toast.
    EXPECT_FALSE(app.sees(text("OK")));
    EXPECT_THAT(kits.asked("devicePay.report"), ElementsAre(Json{{"succeeded", false}}));
}

TEST_F(PayingAgain, EachWebRowPaysTheOrderAndReportsItsOwnKey) {
    start();
    // Each line gives the offered code, the code told to the gate, the part that names the submit
    // request, and the key reported on success. For adyen_sofort the gate hears "sofort", the
    // request is checkoutAdyenSubmit, and the shop still receives the full code as payCode. The
    // ideal codes keep their full names at the gate and differ in their success keys, "ideal" and
    // "adyenIdeal".
    const std::array<const char*, 4> webRows[] = {{"ocean_boleto", "ocean_boleto", "Globebill", "boleto"},
                                                  {"ocean_ideal", "ocean_ideal", "Ocean", "ideal"},
                                                  {"adyen_ideal", "adyen_ideal", "Adyen", "adyenIdeal"},
                                                  {"ocean_yandex", "ocean_yandex", "Ocean", "yandex"},
                                                  {"webmoney", "webmoney", "Globebill", "webmoney"},
                                                  {"ocean_webmoney", "webmoney", "Ocean", "webmoney"},
                                                  {"sofort", "sofort", "Globebill", "sofort"},
                                                  {"adyen_sofort", "sofort", "Adyen", "sofort"}};
    for (const auto& [code, gateCode, supplier, successKey] : webRows) {
        SCOPED_TRACE(code);
        hostOrder({{"payment_method", QStringList{code}}});
        openRows();
        // The order offers a single code, so the first row is the one meant, whatever its name.
        app.tap(rows().value(0));
        press("pay");
        app.waitForScreens();

        const DemoRequest submit = shop.requests("shopcart", QString("checkout%1Submit").arg(supplier)).last();
        EXPECT_EQ(submit.param("payCode") + submit.param("orders_id"), QString(code) + unpaidOrderId);
        EXPECT_THAT(host->gateCodes, ElementsAre(gateCode));
        EXPECT_THAT(host->paid, ElementsAre(Json::dict().set(successKey, "1")));
    }
    // None of these codes needs a card token, so an order that offers only them does not ask for
    // one.
    EXPECT_EQ(shop.requests(orderToken).count(), 0);
}

TEST_F(PayingAgain, AnOrderWithoutAListOffersWhatItsTokenAllows) {
    start();
    hostOrder();
    openRows();
    EXPECT_EQ(rowNames(), "paypal,credit,applepay");
    EXPECT_TRUE(app.sees(inPounds()));
    app.tapAt({100, 200});
    finishSliding();
    EXPECT_FALSE(app.sees(inPounds()));
    openRows();
    tapAndWait("Pay-applepay");
    // The device sheet asks for dollars although the payment sheet shows the order in pounds.
    EXPECT_EQ(onDeviceSheet(), "71.30USDIE");
    // Closing and reopening the rows does not ask again; the first token is kept.
    EXPECT_EQ(shop.requests(orderToken).count(), 1);
    app.tap("Cancel");
    app.waitForScreens();

    shop.reply(orderToken, refusal("Try later."));
    hostOrder();
    openRows();
    EXPECT_TRUE(app.sees("Try later."));
    EXPECT_FALSE(app.sees(inPounds()));
    // After the refusal the first tap shows only the message. The second opens the rows with
    // PayPal alone and sends no further request: one from the earlier sheet and one from this make
    // two.
    openRows();
    EXPECT_EQ(rowNames(), "paypal");
    EXPECT_EQ(shop.requests(orderToken).count(), 2);
}

TEST_F(PayingAgain, AMissedPaypalPaymentIsLoggedWithItsOrder) {
    start();
    hostOrder();
    shop.reply("/index.php?com=customer&t=setExpressCheckout", refusal("PayPal is away."));
    openRows();
    tapAndWait("Pay-paypal");
    EXPECT_TRUE(app.sees("PayPal is away."));
    EXPECT_EQ(host->failures, 0);
    // The log is not looked for at once; the clock moves on first so that it can be sent.
    clock.advance(12);
    const AskedRequests log = shop.requests("/gelf");
    EXPECT_TRUE(std::ranges::any_of(log, [](const DemoRequest& record) {
        return record.json()["errPlace"] == "PaypalSetCheckout" && record.body.contains(unpaidOrderId);
    }));
}

TEST_F(PayingAgain, ThePopUpAsksForItsTokenUntilItHasOne) {
    start();
    shop.hold(orderToken);
    showPopUp();
    EXPECT_TRUE(app.sees(text("ESTABL.SECURE.CONN")));
    // Dismisses the pop-up while the token is still on its way. The late answer must not bring it
    // up again.
    app.tapAt({100, 200});
    shop.recover();
    finishSliding();
    EXPECT_FALSE(app.find("Pay-paypal"));

    shop.reply(orderToken, refusal("Try later."));
    showPopUp();
    EXPECT_TRUE(app.sees("Try later."));
    EXPECT_EQ(popUp->alpha(), 0);

    shop.reply(orderToken, success(""));
    showPopUp();
    app.tapAt({100, 200});
    showPopUp();
    // The held request, the refused one and the answered one make three. The fourth showing sends
    // none, because the pop-up now has its token, even though this one brings neither a card nor a
    // device row.
    EXPECT_EQ(shop.requests(orderToken).count(), 3);
    EXPECT_TRUE(app.sees(text("SELECT.YOUR.PAYMENT.METHOD")));
    EXPECT_TRUE(app.find("Pay-paypal"));
    EXPECT_FALSE(app.find("Pay-credit") || app.find("Pay-applepay"));
}

TEST_F(PayingAgain, ThePopUpPaysByDeviceInDollarsAfterARefusedCard) {
    start();
    showPopUp();
    EXPECT_EQ(app.find("Pay-applepay")->frame(), QRectF(252, 40, 111, 50));
    tapAndWait("Pay-credit");
    EXPECT_TRUE(app.sees(inPounds()) && app.sees("2 items"));
    tapAndWait("Pay with a card that is declined");
    EXPECT_THAT(paidInPopUp, IsEmpty());

    showPopUp();
    tapAndWait("Pay-applepay");
    tapAndWait("Pay");
    EXPECT_EQ(onDeviceSheet(), "71.30USDIE");
    EXPECT_THAT(charges(), ElementsAre("applepay US$71.30"));
    // The names must match exactly, so a parameter that is added to or dropped from the repay
    // request fails here.
    EXPECT_THAT(shop.requests(repay).last().params.keys(),
                testing::UnorderedElementsAre("com", "t", "deviceData", "payCode", "UseHttps", "payType", "orders_id",
                                              "payment_method_nonce"));
    EXPECT_THAT(paidInPopUp, ElementsAre(Json{{"orderId", unpaidOrderId}}));
    EXPECT_THAT(loggedEvents("Payment"),
                ElementsAre("Payment Braintree_Repay_Fail", "Payment Braintree_Repay_Success"));
    EXPECT_EQ(popUp->alpha(), 0);
}

TEST_F(PayingAgain, ThePopUpStaysUntilPaypalHasPaidAndThenReportsThePurchase) {
    start();
    showPopUp();
    tapAndWait("Pay-paypal");
    press("cancel");
    app.waitForScreens();
    // No showPopUp() comes before this tap: cancelling PayPal has to leave the pop-up open for a
    // second try.
    tapAndWait("Pay-paypal");
    press("pay");
    finishSliding();

    // PayPal charges the order in pounds, whereas the device payment charges it in dollars.
    EXPECT_THAT(charges(), ElementsAre("paypal " + inPounds()));
    EXPECT_THAT(paidInPopUp, ElementsAre(Json{{"orderId", unpaidOrderId}}));
    EXPECT_THAT(loggedEvents("Payment"), ElementsAre("Payment Paypal_Repay_Fail", "Payment Paypal_Repay_Success"));
    const Json action = kits.asked("deepLink.actionDone").value(0);
    EXPECT_EQ(action["name"], "purchase_100");
    // Compared with a margin, since 71.3 has no exact binary form.
    EXPECT_NEAR(action["data"]["totalCart"].toFloat(), 71.3, 0.001);
    EXPECT_EQ(popUp->alpha(), 0);
}

// A push has led her from the bank's page to her unpaid order.
TEST_F(PayingAgain, TheEndOfOnePaymentLeavesWhatTheNextStartSaysOfTheOther) {
    const QString bank = shopcart("providerReturn");
    startAsCustomer(paying("GBP"));
    // Two payments are under way at once, one through the bank's page for a new order and one by
    // card for an unpaid order. The turns finish the first, the second, and both.
    for (const auto& [isBankDone, isCardDone] : {std::pair(true, false), {false, true}, {true, true}}) {
        SCOPED_TRACE(std::string(isBankDone ? "bank " : "") + (isCardDone ? "card" : ""));
        addToCart("1004");
        openPage();
        choose("sofort");
        // Both answers are held before either payment starts, so that each turn can let through
        // just the ones it wants finished.
        for (const QString& path : {bank, QString(repay)}) shop.hold(path);
        placeOrder();
        press("pay");
        hostOrder({{"payment_method", QStringList{"braintree"}}});
        openRows();
        tapAndWait("Pay-credit");
        tapAndWait("Pay");
        if (isBankDone) shop.recover(bank);
        if (isCardDone) shop.recover(repay);
        EXPECT_TRUE(eventually([&] { return !isBankDone || app.sees(text("PAY.ARRIVED")); }));
        // The flag counts as 0 or 1 here, so an unfinished card payment must have reported
        // nothing.
        EXPECT_TRUE(eventually([&] { return host->paid.size() == isCardDone; }));
        // The message after a restart depends on what each payment has left stored. Ending one
        // must not wipe the note of the other, so the doubt is gone only when both have ended.
        app.restart(paying("GBP"));
        shop.recover();
        clock.advance(2);
        EXPECT_EQ(bool(app.sees(text("PAY.IN.DOUBT"))), !isBankDone || !isCardDone);
        // Closes the message, so the next turn does not start beneath it.
        if (app.sees(text("OK"))) app.tap(text("OK"));
    }
}

class PayingAgainLook : public PayingAgain, public testing::WithParamInterface<const char*> {
protected:
    void look(const QString& name) {
        EXPECT_THAT(cutOffTexts(), IsEmpty());
        // The language is part of the picture's name, so the runs do not overwrite each other's
        // pictures.
        app.keepPicture(name + u'-' + GetParam());
    }
};

TEST_P(PayingAgainLook, NoTextIsCutOffAndTheLastOfManyRowsCanBeReached) {
    StartOptions options = paying("EUR");
    // Set before the start, so the app comes up in this language and no text is left from another.
    options.userDefaults.set(UserKey::language, GetParam());
    startAsCustomer(options);
    drawCart({{"payment_tips", Json{{"braintree", "3% off"}}}});
    look("cart-bar");
    tapAndWait("PaymentCheckout");
    look("cart-rows");

    hostOrder({{"payment_method", everyCode}});
    openRows();
    look("order-rows");
    // With the gate closed a tap records its code and pays nothing. That is enough to show that
    // the last of the nine rows, sofort, can be reached.
    host->isGateOpen = false;
    app.tap(rows().last());
    EXPECT_THAT(host->gateCodes, ElementsAre("sofort"));

    showPopUp();
    look("pop-up");
}

// Every step of the look test runs once per language; Arabic adds a script that is written from
// right to left.
INSTANTIATE_TEST_SUITE_P(Languages, PayingAgainLook, testing::Values("en-GB", "de-DE", "ar-AR"));
