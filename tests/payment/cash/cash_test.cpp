/*
 * Plays a customer who pays in cash at the door: a sheet asks for her phone, an SMS brings a code,
 * and the right code releases the order. begin() logs her in and fetches the order record, order()
 * asks the handler to pay and lets the sheet open, and confirmPhone() copies the code from the
 * demo's SMS text. The handler lives through a whole test, so what its sheet keeps between two
 * openings can be seen. Requests are held, refused or cut short to find out when an order goes out
 * and how often.
 */
#include <QApplication>
#include <QKeyEvent>
#include <QWidget>

#include "app/core/notify.h"
#include "checkout/page/place_order_record.h"
#include "payment/cash/cod_pay_handler.h"
#include "tests/payment/payment_test.h"
#include "tests/support/cut_off_texts.h"
#include "tests/support/heard.h"
#include "toolkit/text/text_field.h"
#include "toolkit/window/phone_screen.h"

namespace {

class CashOnDelivery : public PaymentTest {
protected:
    // Leaves `record` as the shop's answer to choosing this method. Tests alter it before order()
    // hands it on, to play another address or a confirmed phone.
    void begin(const QString& language = "en-GB") {
        // The "utm_source" is stored before the start, so that the submitted order can be seen to
        // carry it.
        startAsCustomer({.userDefaults = {{UserKey::language, language}, {"utm_source", "letter"}}});
        shipTo(DemoAddressBook::inEmirates);
        record = KQCloud::get(shopcart("setCodPayment"), Json{{"selectCodpayment", "1"}}).result();
        app.open<KelbViewController>();
        heard = make<Heard>(QStringList{Notify::placeOrderSuccess.name, Notify::placeOrderFail.name});
    }
    void order() {
        // This phone goes along with the order as "addressPhone". The code is sent to another one,
        // the number of the shipping address, which the sheet shows.
        handler->requestPay(Payment::ofPlaceOrder({{"phone_info", "0509876543"}}, record));
        clock.advance(0.4);
    }
    void close(const QString& button) {
        app.tap(button);
        clock.advance(0.3);
    }
    // The code is the last four characters of the shown SMS text. Without such a text value(0) is
    // empty, nothing is typed, and the test fails at its later checks.
    void confirmPhone() {
        app.tap("CodSend");
        app.type("CodCode", app.texts().filter("SMS: ").value(0).right(4));
        close("CodConfirm");
    }
    void pressKey(Qt::Key which) {
        // Lets pending work finish first, since the key goes straight to whatever widget has the
        // focus at that moment.
        app.settle();
        QKeyEvent key(QEvent::KeyPress, which, {});
        QApplication::sendEvent(PhoneScreen::native()->focusWidget(), &key);
    }
    QString sendButton() { return app.find("CodSend")->shownText(); }
    AskedRequests submits() { return shop.requests(shopcart("checkoutCodSubmit")); }

    Json record;
    Ref<CodPayHandler> handler = make<CodPayHandler>();
    Ref<Heard> heard;
};

TEST_F(CashOnDelivery, OnlyTheCodeOfTheSmsReleasesTheOrderAtItsTotal) {
    begin();
    order();
    EXPECT_TRUE(app.sees("+971"));
    // Cancelled once before anything is typed, so the rest of the test runs in a sheet that has
    // been opened for the second time.
    close("CodCancel");
    order();
    app.type("CodCode", "0");
    app.tap("CodConfirm");
    // No code has been asked for, so the sheet or the shop turns this one down, and no order may
    // follow.
    EXPECT_TRUE(app.sees("Please have a code sent to this number first."));
    EXPECT_TRUE(submits().isEmpty());

    // Removes the 0 of the failed try; the sheet keeps its text, and the real code would otherwise
    // be typed behind it.
    app.type("CodCode", "\b");
    confirmPhone();
    EXPECT_EQ(shop.requests(shopcart("phoneVerifyCodeSubmit")).last().param("telephone"), "501234567");
    const DemoRequest sent = submits().last();
    EXPECT_EQ((QStringList{sent.param("payCode"), sent.param("addressPhone"), sent.param("utm_source")}),
              (QStringList{"cod_payment", "0509876543", "letter"}));
    EXPECT_EQ(charges(), QStringList{"cod_payment " + PlaceOrderRecord{record}.cartAmount()});
    ASSERT_EQ(heard->names, QStringList{Notify::placeOrderSuccess.name});
    EXPECT_NE(orderNumbersOf(heard->payloads[0].json()), "");
    EXPECT_EQ(loggedEvents("Payment"), QStringList{"Payment Cod_Success"});
    EXPECT_FALSE(app.sees(text("LABEL.COD.VERIFY.PHONE")));
}

// The code is spent then, and another one cannot be had before the countdown has ended.
TEST_F(CashOnDelivery, AfterALostAnswerTheSheetLooksWhetherThePhoneIsConfirmed) {
    begin();
    order();
    // The shop has taken the code, and only its answer is lost.
    shop.cutShort(shopcart("phoneVerifyCodeSubmit"));
    // Keeps the sheet from asking how things stand, so it can do no more than report the lost
    // connection.
    shop.drop(shopcart("getCartResult"));
    confirmPhone();
    EXPECT_TRUE(app.sees(text("MSG.CONNECTION.LOST")));
    EXPECT_TRUE(submits().isEmpty());

    shop.recover();
    // The same code is confirmed again. The sheet now learns that the phone is confirmed and
    // releases the order, without a new SMS.
    close("CodConfirm");
    EXPECT_EQ(charges().size(), 1);
}

// The first code is wrong, the second right.
TEST_F(CashOnDelivery, AnAnswerForWhichSheHasNotWaitedCountsAndStopsNoOtherCode) {
    begin();
    order();
    app.tap("CodSend");
    // The second entry begins with a backspace that clears the 0 of the first. right(4) takes it
    // off again for the comparison with what was sent.
    for (const QString& code : {QString("0"), u'\b' + app.texts().filter("SMS: ").value(0).right(4)}) {
        app.type("CodCode", code);
        // Held until the sheet is cancelled, so the answer comes when nobody waits for it. A late
        // "wrong" must not block the next code, and a late "right" must still count.
        shop.hold(shopcart("phoneVerifyCodeSubmit"));
        close("CodConfirm");
        EXPECT_EQ(shop.requests(shopcart("phoneVerifyCodeSubmit")).last().param("code"), code.right(4));
        close("CodCancel");
        shop.recover();
        app.settle();
        order();
    }
    // No further code is typed: the late answer of the second round is enough.
    close("CodConfirm");
    EXPECT_EQ(charges().size(), 1);
}

// The SMS may be on its way, and its code counts.
TEST_F(CashOnDelivery, ACodeWhoseRequestGotNoAnswerStillReleasesTheOrder) {
    begin();
    order();
    shop.cutShort(shopcart("phoneVerifyCodeSend"));
    app.tap("CodSend");
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    // The countdown runs although no answer came, and the next tap is therefore not sent.
    EXPECT_EQ(sendButton(), "120S");
    app.tap("CodSend");
    EXPECT_EQ(shop.requests(shopcart("phoneVerifyCodeSend")).count(), 1);

    // A wrong code makes the shop tell what the SMS said, which is how the test learns a code
    // whose text was lost.
    app.type("CodCode", "0");
    app.tap("CodConfirm");
    // chopped(1) takes off the character behind the code, and the four before it are the code
    // itself.
    app.type("CodCode", "\b" + app.texts().filter("The SMS said ").value(0).chopped(1).right(4));
    close("CodConfirm");
    EXPECT_EQ(charges(), QStringList{"cod_payment " + PlaceOrderRecord{record}.cartAmount()});
}

TEST_F(CashOnDelivery, OneConfirmationReleasesOneOrderAndCancelNeverDoes) {
    begin();
    // The phone gets confirmed and the order is refused after that, so the confirmation is used up
    // without a purchase.
    shop.reply(shopcart("checkoutCodSubmit"), refusal("No courier today."));
    order();
    confirmPhone();
    EXPECT_TRUE(app.sees("No courier today."));
    EXPECT_EQ(heard->names, QStringList{Notify::placeOrderFail.name});
    EXPECT_EQ(loggedEvents("Payment"), QStringList{"Payment Cod_Fail"});

    shop.recover();
    order();
    close("CodCancel");
    // Still the one refused order. Had the confirmation lived on, the second order() would have
    // sent another without asking.
    EXPECT_EQ(submits().count(), 1);
}

TEST_F(CashOnDelivery, TheSheetKeepsWhatWasTypedUntilTheAddressChanges) {
    begin();
    order();
    // Changes the last digit: 501234567 becomes 501234560, which tells a kept text from a
    // prefilled one.
    app.type("CodPhone", "\b0");
    close("CodCancel");
    order();
    EXPECT_EQ(app.find<TextField>("CodPhone")->text(), "501234560");
    close("CodCancel");

    // A new address in the record outweighs what was typed: prefix and number both follow it.
    record.set("default_shipping_address",
               Json::list({Json{{"nation_code", "966"}, {"address_telephone", "557654321"}}}));
    order();
    EXPECT_TRUE(app.sees("+966"));
    EXPECT_EQ(app.find<TextField>("CodPhone")->text(), "557654321");
}

TEST_F(CashOnDelivery, TheOrderCannotChangeUnderTheSheet) {
    // Uses the real checkout page here, since the question is whether its fields can be reached
    // from the sheet.
    checkOutAsCustomer(DemoAddressBook::inEmirates);
    choose("cod_payment");
    placeOrder();
    clock.advance(0.4);
    app.tap("CodPhone");
    pressKey(Qt::Key_Tab);
    EXPECT_TRUE(app.find<TextField>("CodCode")->isEditing());
    pressKey(Qt::Key_Backtab);
    // The first step back leads to the phone. The second finds no field before it and must not
    // enter the page below, so no field is left in editing.
    pressKey(Qt::Key_Backtab);
    EXPECT_FALSE(TextInput::current());

    // As when a link is opened while the SMS is on its way.
    app.open<KelbViewController>();
    clock.advance(0.3);
    EXPECT_FALSE(app.sees(text("LABEL.COD.VERIFY.PHONE")));
    EXPECT_TRUE(submits().isEmpty());
}

TEST_F(CashOnDelivery, AConfirmedPhoneNeedsNoSheetAndASecondWishWaitsForTheFirst) {
    begin();
    // The shop knows the phone already, so the order goes out without a sheet. It is held, and the
    // second order() finds it unanswered.
    record.set("is_cod_verify_phone", true);
    shop.hold(shopcart("checkoutCodSubmit"));
    order();
    order();
    EXPECT_FALSE(app.find("CodConfirm"));
    EXPECT_EQ(submits().count(), 1);
}

TEST_F(CashOnDelivery, NothingIsSentWithoutAPhoneOfNineOrTenCharactersAndACode) {
    begin();
    // Without an address the sheet falls back on the record's own "phone_number" and shows it as
    // written.
    record.set("default_shipping_address", Json::list()).set("phone_number", "050 123 4567");
    order();
    const auto phone = app.find<TextField>("CodPhone");
    EXPECT_EQ(phone->text(), "050 123 4567");
    // A blank counts as empty, and eight or eleven characters are one off the allowed range. The
    // last row has a good phone, so it gets as far as the absent code.
    for (const auto& [number, button, key] : {std::tuple{" ", "CodSend", "LABEL.COD.MESSAGE.EMPTY.PHONE"},
                                              {"12345678", "CodSend", "LABEL.COD.MESSAGE.PHONE.LENGTH"},
                                              {"", "CodConfirm", "LABEL.COD.MESSAGE.EMPTY.PHONE"},
                                              {"12345678901", "CodConfirm", "LABEL.COD.MESSAGE.PHONE.LENGTH"},
                                              {"1234567890", "CodConfirm", "LABEL.COD.EMPTY.VERIFICATION.CODE"}}) {
        phone->setText(number);
        app.tap(button);
        EXPECT_TRUE(app.sees(text(key))) << number;
    }
    EXPECT_TRUE(shop.requests(shopcart("phoneVerifyCodeSend")).isEmpty());
    EXPECT_TRUE(shop.requests(shopcart("phoneVerifyCodeSubmit")).isEmpty());
    // A number that is turned down within the sheet starts no countdown.
    EXPECT_EQ(sendButton(), text("SEND"));
}

TEST_F(CashOnDelivery, TheCountdownGoesOnThroughAFailureAndIntoTheSheetOfAnotherPage) {
    begin();
    order();
    // Even a refused SMS starts the countdown, so tapping again cannot flood the shop with
    // requests.
    shop.reply(shopcart("phoneVerifyCodeSend"), refusal("No network there."));
    app.tap("CodSend");
    EXPECT_TRUE(app.sees("No network there."));
    EXPECT_EQ(sendButton(), "120S");
    clock.advance(1);
    EXPECT_EQ(sendButton(), "119S");

    // A new handler stands for another page. Its sheet has to go on with the same countdown, which
    // therefore does not belong to one handler.
    handler = make<CodPayHandler>();
    EXPECT_FALSE(app.find("CodSend"));
    // With the second before and the 0.4 that order() takes, 51 of 120 seconds have passed, which
    // leaves 69.
    clock.advance(49.6);
    order();
    EXPECT_EQ(sendButton(), "69S");
    clock.advance(69);
    app.tap("CodSend");
    // At zero the button is still closed; the tap counts one second later. The two requests are
    // the refused one and this.
    EXPECT_EQ(sendButton(), "0S");
    clock.advance(1);
    app.tap("CodSend");
    EXPECT_EQ(shop.requests(shopcart("phoneVerifyCodeSend")).count(), 2);
}

class CashOnDeliveryIn : public CashOnDelivery, public testing::WithParamInterface<const char*> {};

TEST_P(CashOnDeliveryIn, TheSheetShowsWholeAboveItsKeypad) {
    begin(GetParam());
    order();
    app.tap("CodConfirm");
    app.tap("CodCode");
    clock.advance(1);
    app.keepPicture(QString("cash-") + GetParam());
    EXPECT_EQ(cutOffTexts(), QStringList());
    close("CodCancel");
    // Closing the sheet must also end the editing that the tap on "CodCode" began, or the keypad
    // would stay.
    EXPECT_FALSE(TextInput::current());
}
INSTANTIATE_TEST_SUITE_P(Languages, CashOnDeliveryIn, testing::Values("en-GB", "de-DE", "ar-AR"));

}  // namespace
