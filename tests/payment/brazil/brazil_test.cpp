/*
 * Plays a Brazilian customer who pays by card in a demo shop, from the first request to the charge
 * in the shop's ledger, and compares what the page shows with what is sent. The helpers depend on
 * their order: startPaying() logs in and begins to listen for outcomes, pay() or openWith() brings
 * up the page, fillIn() enters a card, and a tap on "Pagar" sends it. Replies must be replaced
 * before the step that asks for them. Tests that look at the fields alone open the page directly,
 * without an order. The clock is fixed, so the expiry dates in use do not age.
 */
#include "app/core/app_envs.h"
#include "app/core/notify.h"
#include "payment/brazil/brazil_handler.h"
#include "payment/brazil/brazil_pay_view_controller.h"
#include "tests/payment/payment_test.h"
#include "tests/support/cut_off_texts.h"
#include "tests/support/heard.h"
#include "toolkit/media/photo_browser.h"
#include "toolkit/text/text_field.h"

namespace {

// Gives the instalment options and the order's amount, and is asked before the page opens.
// openWith() puts its own options here.
constexpr auto dataPath = "/index.php?com=index&t=appInstallment";
// Receives the card itself. On the live instalment host this path follows the host directly, while
// the beta host gets index.php in front of the query, as the test of checkoutAddress() shows.
constexpr auto payPath = "/?com=index&t=appInstallmentCheckout";

class BrazilianCard : public PaymentTest {
protected:
    // Expiry dates are judged against this clock. The "527" that fillIn() types means May 2027,
    // which is good in June 2024; with the real date the tests would begin to fail one day. Noon
    // keeps well away from a change of date.
    BrazilianCard() { clock.set(QDateTime({2024, 6, 15}, {12, 0}, Qt::UTC)); }

    // Comes before pay(): the currency has to be in the defaults when the app starts. The listener
    // is made last, so `heard` holds just the outcomes of the payments that follow.
    void startPaying(const QString& language = "en-GB") {
        startAsCustomer({.userDefaults = {{UserKey::currency, "BRL"}, {UserKey::language, language}}});
        app.open<KelbViewController>();
        heard = make<Heard>(QStringList{Notify::placeOrderSuccess.name, Notify::placeOrderFail.name});
    }
    // Reads the cart from the shop at each call, so a product that a test has added before is part
    // of the payment. It does not check that a page has opened, which lets the tests of a failed
    // start use it as well.
    void pay() {
        BrazilHandler::pay(
            Payment::ofPlaceOrder({{"phone_info", "71955501234"}}, KQCloud::get(shopcart("getCartResult")).result()));
        app.waitForScreens();
    }
    // The reply has to be in place before pay() asks for it. The amount R$100.00 belongs to this
    // reply, so seeing it as BrazilAmount shows that the page reads order_data.
    void openWith(const Json& options) {
        const Json order = {{"orders_id_str", "901,902"}, {"format_order_amount", "R$100.00"}};
        shop.reply(dataPath, success().set("data", {{"installment", options}, {"order_data", order}}));
        pay();
    }
    // An empty number leaves the number field as it is, and the other fields are typed all the
    // same.
    void fillIn(const QString& number = "4111111111111111") {
        if (!number.isEmpty()) app.type("CardNumber", number);
        // Digits are enough: a first digit of 5 can only be a month, so "527" turns into 05/27 and
        // is sent as month "5" and year "2027".
        app.type("CardExpiry", "527");
        app.type("CardCode", "083");
        app.type("CardCpf", "52998224725");
        // Leaves the last field, and a field is checked when it is left. Without this step the pay
        // bar would not have the result of the CPF check.
        app.tap("KeypadFunction");
    }
    Ref<TextField> field(const QString& name) { return app.find<TextField>(name); }
    QString shown(const QString& name) { return app.find(name)->shownText(); }

    // The shapes differ on purpose: "nper" comes as text and as a number, and the last option has
    // no total, for which its division of R$9.99 has to stand in.
    const Json threeOptions = Json::parse(R"([{"nper": "2", "division": "R$51.50", "total": "R$103.00"},
        {"nper": 3, "division": "R$35.20", "total": "R$105.60"}, {"nper": "12", "division": "R$9.99", "total": ""}])");
    Ref<Heard> heard;
};

TEST_F(BrazilianCard, TheTypedCardPaysTheShownTotalForTheShownOrder) {
    startPaying();
    pay();
    const DemoRequest start = shop.requests(shopcart("checkoutInstallment")).last();
    EXPECT_EQ(start.param("payCode") + ' ' + start.param("addressPhone"), "ocean_installment 71955501234");
    // Kept now, because the page has closed by the time the charge is compared with it.
    const QString total = shown("BrazilTotal");
    fillIn();
    // Holds back the shop's answer, so that another screen can be put over the page while the
    // payment is under way.
    shop.hold(payPath);
    app.tap("Pagar");
    // A link has opened something over it.
    stack()->presented()->present(make<ViewController>());
    shop.recover();
    app.waitForScreens();

    Json sent = shop.requests(payPath).last().params;
    // These belong to the call and the session. With them out of the way the whole rest is
    // compared, so an additional field fails the test just as a wrong value does.
    for (const char* key : {"com", "t", "token", "access_token"}) sent.remove(key);
    EXPECT_EQ(sent, (Json{{"card_number", "4111111111111111"},
                          {"expiration_year", "2027"},
                          {"expiration_month", "5"},
                          {"security_code", "083"},
                          {"cpf", "529.982.247-25"},
                          {"card_paste", "type"},
                          {"installment", "1"}}));
    EXPECT_EQ(charges(), QStringList{"ocean_installment " + total});
    ASSERT_EQ(heard->names, QStringList{Notify::placeOrderSuccess.name});
    // The number told to the listeners is compared with the one in the ledger, so both must speak
    // of the same order.
    shop.withState<DemoLedger>([&](DemoLedger& ledger) {
        EXPECT_EQ(heard->payloads[0].json(), (Json{{"orderIds", ledger.charges[0].orderId}}));
    });
    EXPECT_EQ(loggedEvents("Payment"), QStringList{"Payment Brazil_Success"});
    // The success has to close the card page together with the screen that lay over it.
    EXPECT_FALSE(stack()->presented());
}

TEST_F(BrazilianCard, TheOptionThatIsShownIsTheOneThatIsSent) {
    // `choice` is what is tapped in the sheet. Empty means that the sheet is never opened, and
    // "InstallmentClose" leaves it without a choice; in both cases the first option stays, which
    // is 2 of R$51.50 and not a single payment.
    const struct {
        QString choice, installments, total, sent;
    } cases[] = {
        {"", "2 de R$51.50", "R$103.00", "2"},
        {"3 de R$35.20 (R$105.60)", "3 de R$35.20", "R$105.60", "3"},
        {"12 de R$9.99 (R$9.99)", "12 de R$9.99", "R$9.99", "12"},
        {"InstallmentClose", "2 de R$51.50", "R$103.00", "2"},
    };
    startPaying();
    for (const auto& [choice, installments, total, sent] : cases) {
        openWith(threeOptions);
        if (!choice.isEmpty()) {
            app.tap("InstallmentRow");
            app.tap(choice);
            app.waitForScreens();
        }
        EXPECT_EQ((QStringList{shown("BrazilAmount"), shown("BrazilInstallments"), shown("BrazilTotal")}),
                  (QStringList{"R$100.00", installments, total}));
        // The wording of the chosen option stands in two places on the page. A choice that reached
        // just one of them would give a count of 1.
        EXPECT_EQ(app.texts().count(installments), 2);
        fillIn();
        app.tap("Pagar");
        EXPECT_EQ(shop.requests(payPath).last().param("installment"), sent);
        // Closes the page by hand, so that the next round opens a new one and does not inherit the
        // chosen option.
        app.tap("TopCloseBtn");
        app.waitForScreens();
    }

    // With no options to offer, the row opens no sheet and the card is charged in one instalment.
    openWith(Json::list());
    app.tap("InstallmentRow");
    app.waitForScreens();
    EXPECT_FALSE(app.sees("Nº de Parcelas"));
    fillIn();
    app.tap("Pagar");
    EXPECT_EQ(shop.requests(payPath).last().param("installment"), "1");
}

TEST_F(BrazilianCard, AFailedStartOpensNoPage) {
    startPaying();
    // Two requests must succeed before the page opens. Each refusal carries its own path, so the
    // message on the screen tells which of them was asked.
    for (const QString& path : {shopcart("checkoutInstallment"), QString(dataPath)}) {
        shop.reply(path, refusal("No: " + path));
        pay();
        EXPECT_TRUE(app.sees("No: " + path));
        EXPECT_FALSE(app.top<BrazilPayViewController>());
        // Takes the first refusal away again; otherwise the second round would stop at the same
        // request and never reach the other one.
        shop.recover();
    }
    // A yes without an amount is no better.
    shop.reply(dataPath, success());
    pay();
    EXPECT_TRUE(app.sees(text("MSG.CONNECTION.LOST")));
    EXPECT_FALSE(app.top<BrazilPayViewController>());
}

TEST_F(BrazilianCard, AfterARefusalOnlyTheSecurityCodeIsTypedAgain) {
    startPaying();
    pay();
    const QString total = shown("BrazilTotal");
    app.tap("InstallmentRow");
    // Picks a choice other than the first, to show below that it outlives the refusal.
    app.tap(app.texts().filter("3 de ").last());
    app.waitForScreens();
    // The demo shop refuses this number, while it accepts the usual one.
    fillIn("4000000000000002");
    app.tap("Pagar");
    EXPECT_TRUE(app.sees("Cartão recusado."));
    app.keepPicture("brazil-refused");
    // The security code is emptied by the refusal, and an incomplete card keeps the pay bar off.
    EXPECT_FALSE(app.find("Pagar")->userInteraction());
    EXPECT_EQ(field("CardCode")->text(), "");
    // A refused card is no outcome yet: the page stays open for another try, so the checkout must
    // not hear of a failure. The event log notes it nevertheless, as the last line of this test
    // shows.
    EXPECT_EQ(heard->names, QStringList());

    // Sixteen backspaces clear the sixteen digits; the spaces between the groups need none of
    // their own.
    app.type("CardNumber", QString(16, '\b') + "4111111111111111");
    app.type("CardCode", "083");
    app.tap("KeypadFunction");
    app.tap("Pagar");
    EXPECT_EQ(charges(), QStringList{"ocean_installment " + total});
    const Json sent = shop.requests(payPath).last().params;
    // Three values joined: "2027", "529.982.247-25" and "3". None of them was typed or chosen
    // again after the refusal.
    EXPECT_EQ(sent["expiration_year"].toText() + sent["cpf"].toText() + sent["installment"].toText(),
              "2027529.982.247-253");
    EXPECT_EQ(loggedEvents("Payment"), (QStringList{"Payment Brazil_Fail", "Payment Brazil_Success"}));
}

// What its token would charge is no longer what she has seen.
TEST_F(BrazilianCard, AfterARefusalThePageClosesWhenTheOrderHasChangedMeanwhile) {
    startPaying();
    pay();
    fillIn("4000000000000002");
    // Has to follow pay(): added before, the product would be in the total that the page shows,
    // and nothing would have changed.
    addToCart("1020");
    app.tap("Pagar");
    app.waitForScreens();
    EXPECT_TRUE(app.sees(text("ORDER.CHANGED")));
    EXPECT_FALSE(app.top<BrazilPayViewController>());
    EXPECT_EQ(charges(), QStringList());
}

TEST_F(BrazilianCard, WithoutAnAnswerTheOrderMayBePaidSoTheCheckoutIsToldToLookAgain) {
    startPaying();
    pay();
    fillIn();
    // The shop gets the request and only its answer is lost, so the card may have been charged.
    // This differs from a refusal, after which the page would wait for another try.
    shop.cutShort(payPath);
    app.tap("Pagar");
    EXPECT_EQ(heard->names, QStringList{Notify::placeOrderFail.name});
}

TEST_F(BrazilianCard, TheOutcomeArrivesAlsoWhenThePageHasGoneAndNoSecondPaymentStartsMeanwhile) {
    startPaying();
    pay();
    fillIn();
    shop.hold(payPath);
    app.tap("Pagar");
    // The page goes while its request is still held. The outcome must therefore not hang on the
    // page's life.
    stack()->dismiss(false);
    pay();
    shop.recover();
    app.settle();
    // The second pay() asked for nothing, since the first payment had no answer yet.
    EXPECT_EQ(shop.requests(shopcart("checkoutInstallment")).count(), 1);
    EXPECT_EQ(heard->names, QStringList{Notify::placeOrderSuccess.name});
}

TEST_F(BrazilianCard, TheCardGoesByHttpsAlsoFromABetaHostThatNamesAPlainAddress) {
    app.start();
    // Just the host of such an address may be used: its scheme, path and query have to give way to
    // https and the checkout's own path.
    const auto page = make<BrazilPayViewController>(Payment(), "http://beta-pay.shop.example/data?x=1");
    EXPECT_EQ(page->checkoutAddress(), QString("https://installments.shop.example") + payPath);
    IContext::getCtx()->envs->hostServer = AppEnvs::hostServerFor(1);
    // The same page gives another address once the host has changed, so the address is worked out
    // at each call and not stored when the page is made.
    EXPECT_EQ(page->checkoutAddress(), "https://beta-pay.shop.example/index.php?com=index&t=appInstallmentCheckout");
}

TEST_F(BrazilianCard, TheBrandSetsTheLengthsAndTheFocusMovesOnOnlyFromAFullField) {
    app.open<BrazilPayViewController>();
    // The letter is dropped and the fourth digit has no room, which leaves 123.
    app.type("CardCode", "1x234");
    EXPECT_EQ(field("CardCode")->text(), "123");
    // Two digits are enough to tell American Express, which calls its code CID.
    app.type("CardNumber", "34");
    EXPECT_EQ(shown("CardCode"), "CID");
    // The backspaces remove the 34. Of the seventeen digits that follow, a Visa number takes
    // sixteen, so the 9 at the end is lost.
    app.type("CardNumber", "\b\b41111111111111119");
    EXPECT_EQ(field("CardNumber")->text(), "4111 1111 1111 1111");
    EXPECT_EQ(shown("CardCode"), "CVV");
    // The focus moves on a moment after the last digit, not within the key press.
    clock.advance(0.1);
    EXPECT_TRUE(field("CardExpiry")->isEditing());

    // Sixteen digits are a possible Hipercard number but not yet a full field, since up to
    // nineteen are taken. Moving on here would cut off the longer numbers.
    app.type("CardNumber", QString(16, '\b') + "6062820000000000");
    clock.advance(0.1);
    EXPECT_TRUE(field("CardNumber")->isEditing());
    // Sets the caret behind "6062 820". The 7 completes the second group, and the 5 begins the
    // third, so the caret has to step over the new space: 4 + 1 + 4 + 1 + 1 = 11.
    field("CardNumber")->setSelection({8, 0});
    field("CardNumber")->type("7");
    field("CardNumber")->type("5");
    EXPECT_EQ(field("CardNumber")->text(), "6062 8207 5000 0000 00");
    EXPECT_EQ(field("CardNumber")->selection(), (TextRange{11, 0}));
    // This is the nineteenth digit. The field is full now, though the caret stands in its middle.
    field("CardNumber")->type("1");
    clock.advance(0.1);
    EXPECT_TRUE(field("CardExpiry")->isEditing());

    // The twelfth digit has no room. A full CPF keeps the focus, unlike a full card number.
    app.type("CardCpf", "529982247251");
    clock.advance(0.1);
    EXPECT_EQ(field("CardCpf")->text(), "529.982.247-25");
    EXPECT_TRUE(field("CardCpf")->isEditing());
}

TEST_F(BrazilianCard, AFieldThatIsLeftWithAProblemSaysSoAndKeepsThePayBarOff) {
    // The rows build on one another, since typing adds to what a field holds. The four backspaces
    // clear 13/30 before 12/23 is typed, and the "12" of the security code is one digit short.
    const std::tuple<QString, QString, QString> cases[] = {
        {"CardNumber", "\b", "Número do cartão obrigatório"},
        {"CardNumber", "4111", "Número de cartão inválido"},
        {"CardExpiry", "1330", "Mês de validade inválido"},
        {"CardExpiry", "\b\b\b\b1223", "Ano de expiração inválido"},
        {"CardCode", "12", "Código de segurança inválido"},
        {"CardCpf", "\b", "CPF Obrigatório"},
        {"CardCpf", "11111111111", "CPF inválido"},
    };
    app.open<BrazilPayViewController>();
    for (const auto& [name, keys, problem] : cases) {
        app.type(name, keys);
        app.tap("KeypadFunction");
        EXPECT_TRUE(app.find(problem)) << problem.toStdString();
    }
    clock.advance(1);
    app.keepPicture("brazil-problems");
    EXPECT_FALSE(app.find("Pagar")->userInteraction());
    // The messages take up room, so what follows must move down: the heading starts no higher than
    // the last message ends.
    EXPECT_GE(app.find("Cartões Aceitos")->absY(), app.find("CPF inválido")->absBottom());
}

TEST_F(BrazilianCard, APastedNumberIsFormattedCheckedAndReportedAsPasted) {
    startPaying();
    pay();
    fillIn();
    field("CardNumber")->focus();
    // Eight digits are too few, and the pay bar that fillIn() had brought on has to go off again.
    field("CardNumber")->paste("4111-1111");
    field("CardNumber")->blur();
    EXPECT_FALSE(app.find("Pagar")->userInteraction());

    field("CardNumber")->focus();
    field("CardNumber")->paste("5078601912345600019");
    EXPECT_EQ(field("CardNumber")->text(), "5078 6019 1234 5600 019");
    // Nineteen digits are too many for a Visa. The paste is turned down as a whole and the earlier
    // number stays, because a number cut to sixteen digits would be a different card.
    field("CardNumber")->paste("4111 1111 1111 1111 222");
    EXPECT_EQ(field("CardNumber")->text(), "5078 6019 1234 5600 019");
    field("CardNumber")->blur();
    app.tap("Pagar");
    EXPECT_EQ(shop.requests(payPath).last().param("card_number"), "5078601912345600019");
    EXPECT_EQ(shop.requests(payPath).last().param("card_paste"), "paste");
}

TEST_F(BrazilianCard, TheFinalCheckStopsAFieldThatWasSpoiltAfterThePayBarCameOn) {
    startPaying();
    pay();
    fillIn();
    // Leaves "08" in a field that had passed its check. The field is not left afterwards, so the
    // pay bar still stands on the old result and the tap has to check once more.
    app.type("CardCode", "\b");
    field("CardCode")->setInputView(nullptr);
    app.tap("Pagar");
    EXPECT_TRUE(app.sees("Código de segurança inválido"));
    EXPECT_TRUE(shop.requests(payPath).isEmpty());
}

TEST_F(BrazilianCard, ThePageLeadsToItsSheetSealAndHelpAndCutsNoTextInArabicEither) {
    startPaying("ar-AR");
    pay();
    app.keepPicture("brazil-page");
    // Arabic also turns the layout round, so this covers texts that would fit from left to right.
    EXPECT_EQ(cutOffTexts(), QStringList());
    app.tap("InstallmentRow");
    app.keepPicture("brazil-installments");
    app.tap("InstallmentClose");
    fillIn();
    // Scrolls the page up to reach the seal.
    app.drag("CardCpf", {0, -400});
    clock.advance(1);
    app.keepPicture("brazil-filled");
    app.tap("SecuritySeal");
    app.keepPicture("brazil-seal");
    app.waitForScreens();
    ASSERT_TRUE(app.top<PhotoBrowser>());
    app.top()->dismiss(false);
    app.tapAt({20, 42});
    app.waitForScreens();
    EXPECT_TRUE(app.web().text().contains("Como pagar"));
}

}  // namespace
