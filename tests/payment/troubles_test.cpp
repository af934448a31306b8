// Every way to pay meets every trouble on the place-order page, in the one-page cart and on the sheet of an unpaid
// order. Whatever happens, the shop charges at most once, it charges what the page showed, and the page is not left
// locked. A further method is one more row of `methods`.

#include <QDirIterator>
#include <QRegularExpression>

#include "account/address/address_record.h"
#include "app/core/notify.h"
#include "cart/cart_requests.h"
#include "cart/older/cart_group.h"
#include "cart/older/shop_cart_new_view_controller.h"
#include "payment/last_question.h"
#include "payment/payment_form.h"
#include "payment/pending_charge.h"
#include "payment/web/pay_page_view_controller.h"
#include "platform/device/application.h"
#include "platform/queues/clock.h"
#include "platform/store/user_defaults.h"
#include "tests/payment/sheet_test.h"
#include "tests/support/sight.h"
#include "toolkit/touch/touch.h"
#include "toolkit/view/view.h"
#include "user/kq_user.h"
#include "user/user_keys.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// What the customer does between PLACE ORDER and the shop's answer.
enum class Answer { Pay, BeRefused, Cancel };

// Where the payment starts: the place-order page, the one-page cart, or the sheet of an unpaid
// order. openHost, placeOrder and seesSuccess each branch on it.
enum class Host { Page, Cart, Order };

// One row of the table. The rows are filled by position or by designated initialisers, so the
// order of the fields matters. Rows for the cart and the order leave out addressId, which stays
// null, and get their currency from inCart or again.
struct Method {
    // Picks the method on the page and is also the first word of the expected ledger line. It can
    // differ from the sheet's row: Pay-credit is charged as braintree.
    const char* code;
    const char* addressId;
    const char* currency;
    // The request in which the shop charges.
    const char* chargePath;
    // Acts on whatever opens after the order is placed. openHost also compares this pointer with
    // onDeviceSheet to choose the expected currency, so a new device method with its own function
    // would need a look there.
    void (*answer)(PaymentTest&, Answer);
    // What ends the payment as paid in an address of the shop; none for a method without a web page.
    QStringList successMarks = {};
    // The app makes the charging request itself, and so hears the answer wherever the customer has gone.
    bool isChargedByApp = true;
    // False only for cod_payment, which keeps that row out of PaymentSecrets.
    bool sendsSecrets = true;
    Host host = Host::Page;
    // Its row on the payment sheet of the cart or the order.
    const char* sheetRow = nullptr;
};

// Stands above the other paths because onSmsSheet needs it to have its refusal answered by the
// shop.
constexpr auto codSubmit = "/index.php?com=shopcart&t=checkoutCodSubmit";

void onCardForm(PaymentTest& test, Answer answer) {
    test.app.tap(answer == Answer::Pay      ? "Pay"
                 : answer == Answer::Cancel ? "Cancel"
                                            : "Pay with a card that is declined");
}

// A refusal is tapped through with Pay just like a success. The difference is the nonce that the
// kit hands over, which has to be set before the tap.
void onDeviceSheet(PaymentTest& test, Answer answer) {
    if (answer == Answer::BeRefused) test.kits.answer("card.nonceOfDevicePayment", "declined-nonce");
    test.app.tap(answer == Answer::Cancel ? "Cancel" : "Pay");
}

void onProvidersPage(PaymentTest& test, Answer answer) {
    test.press(answer == Answer::Pay ? "pay" : answer == Answer::Cancel ? "cancel" : "fail");
}

// The expiry is December two years ahead by the app's clock, so the card does not run out as the
// tests age: in 2025 it types 1227. Cancelling returns before anything is typed.
void onBrazilianCardPage(PaymentTest& test, Answer answer) {
    if (answer == Answer::Cancel) return test.app.tap("TopCloseBtn");
    test.app.type("CardNumber", answer == Answer::Pay ? "4111111111111111" : "4000000000000002");
    test.app.type("CardExpiry", QString("12%1").arg(Clock::date().date().year() % 100 + 2));
    test.app.type("CardCode", "083");
    test.app.type("CardCpf", "12345678909");
    test.app.tap("KeypadFunction");
    test.app.tap("Pagar");
}

// A phone that was confirmed for an earlier try is not asked for again.
void onSmsSheet(PaymentTest& test, Answer answer) {
    if (!test.app.find("CodSend")) return;
    // The refusal is set before the code is confirmed, and taken back after it, so that a second
    // try in the same test meets the ordinary shop.
    if (answer == Answer::BeRefused) test.shop.reply(codSubmit, refusal("No courier goes there."));
    if (answer != Answer::Cancel) {
        test.app.tap("CodSend");
        // The code is read from the screen, as the last four characters of the first text
        // containing "SMS: ". If there is no such text, an empty code is typed.
        test.app.type("CodCode", test.app.texts().filter("SMS: ").value(0).right(4));
    }
    test.app.tap(answer == Answer::Cancel ? "CodCancel" : "CodConfirm");
    if (answer == Answer::BeRefused) test.shop.recover(codSubmit);
    test.clock.advance(0.3);
}

// The tests hold, cut short, replace and count requests by these paths. A path that the app does
// not call would leave the trouble without effect, so they have to follow the app's requests
// exactly.
constexpr auto checkoutSubmit = "/index.php?com=shopcart&t=checkoutSubmit";
constexpr auto providerReturn = "/index.php?com=shopcart&t=providerReturn";
constexpr auto completePaypal = "/index.php?com=shopcart&t=doExpressCheckoutPayment";
constexpr auto braintreeRepay = "/index.php?com=customer&t=braintreeRepay";

// The order is in pounds, while the customer shops in euros and has a full cart.
Method again(const char* sheetRow, Method method) {
    // The row comes by value, so these settings change only the copy that goes into the table.
    method.currency = "EUR";
    method.host = Host::Order;
    method.sheetRow = sheetRow;
    return method;
}

// Such a row pays in pounds from the cart's sheet. It names no address, because openHost does not
// call shipTo for the cart.
Method inCart(const char* sheetRow, Method method) {
    method.currency = "GBP";
    method.host = Host::Cart;
    method.sheetRow = sheetRow;
    return method;
}

// Of the web methods, one that returns by a redirect and one that returns by a POST.
const Method methods[] = {
    {"braintree", DemoAddressBook::inGermany, "EUR", checkoutSubmit, onCardForm},
    {"applepay", DemoAddressBook::inUnitedStates, "JPY", checkoutSubmit, onDeviceSheet},
    {"paypal",
     DemoAddressBook::inUnitedStates,
     "GBP",
     completePaypal,
     onProvidersPage,
     {"authsuccess", "checkOutSuccess", "authcancel"}},
    {"ocean_boleto", DemoAddressBook::inBrazil, "BRL", providerReturn, onProvidersPage, {"t=checkoutSuccess"}, false},
    {"ocean_ideal", DemoAddressBook::inGermany, "EUR", providerReturn, onProvidersPage, {"t=checkoutSuccess"}, false},
    {"ocean_installment", DemoAddressBook::inBrazil, "BRL", "/?com=index&t=appInstallmentCheckout",
     onBrazilianCardPage},
    {"cod_payment", DemoAddressBook::inEmirates, "GBP", codSubmit, onSmsSheet, {}, true, false},
    inCart("Pay-applepay", {.code = "applepay", .chargePath = checkoutSubmit, .answer = onDeviceSheet}),
    inCart("Pay-paypal", {.code = "paypal", .chargePath = completePaypal, .answer = onProvidersPage}),
    inCart("Pay-sofort",
           {.code = "sofort", .chargePath = providerReturn, .answer = onProvidersPage, .isChargedByApp = false}),
    again("Pay-credit", {.code = "braintree", .chargePath = braintreeRepay, .answer = onCardForm}),
    again("Pay-applepay", {.code = "applepay", .chargePath = braintreeRepay, .answer = onDeviceSheet}),
    again("Pay-paypal", {.code = "paypal",
                         .chargePath = "/index.php?com=customer&t=doExpressCheckout",
                         .answer = onProvidersPage,
                         .successMarks = {"authsuccess"}}),
    again("Pay-sofort", {.code = "sofort",
                         .chargePath = providerReturn,
                         .answer = onProvidersPage,
                         .successMarks = {"t=checkoutSuccess"},
                         .isChargedByApp = false}),
};

// PrintToStringParamName builds the test names from this, and GoogleTest wants them unique and
// made of letters, digits and underscores. The code paypal occurs in three rows, which become
// paypal, paypal_inCart and paypal_again. A second row with the same code and host would clash.
void PrintTo(const Method& method, std::ostream* out) {
    *out << method.code << (method.host == Host::Order ? "_again" : method.host == Host::Cart ? "_inCart" : "");
}

// Runs one row of the table against one trouble. checkOut starts the app and openHost opens the
// screen and notes in theCharge what it promises. placeOrder and the row's answer then pay, and
// the expectations compare theCharge with the shop's ledger.
class PaymentTroubles : public SheetTest, public testing::WithParamInterface<Method> {
protected:
    static constexpr auto typedCpf = "529.982.247-25";

    // The debug level is set between the start and the opening of the host, so the requests of the
    // host already run under it.
    void checkOut(int debugLevel = 0) {
        startAsCustomer(paying(method.currency));
        IContext::getCtx()->ENVS_DEBUG_APP_LEVEL = debugLevel;
        openHost();
    }
    // Tests call this again to come back after a trouble. Each call takes theCharge anew from what
    // is then shown, so an expectation after it refers to the latest amount.
    void openHost() {
        if (method.host == Host::Cart) {
            app.open<ShopCartNewViewController>();
            finishSliding();
            // Read only after the sliding has finished. The result is the code, a space and the
            // amount as shown, the form in which charges() gives its lines.
            theCharge = QString(method.code) + u' ' + app.find("PaymentAmount")->shownText();
            return;
        }
        if (method.host == Host::Order) {
            // All four codes are offered, so that each row made by again finds its own line on the
            // sheet whatever the demo order was first paid with.
            hostOrder({{"payment_method", QStringList{"paypal", "braintree", "applepay", "sofort"}}});
            // The device's sheet shows an order in dollars.
            theCharge = method.code + (method.answer == onDeviceSheet ? " US$71.30" : u' ' + inPounds());
            return;
        }
        // The address is set before the page opens, and the total is read last, after the method
        // has been chosen, so that theCharge holds the final amount.
        shipTo(method.addressId);
        openPage();
        choose(method.code);
        // Twenty backspaces first empty the field of up to twenty characters, so a number that is
        // already filled in does not run together with the typed one.
        if (QString(method.addressId) == DemoAddressBook::inBrazil) app.type("OrderCpf", QString(20, u'\b') + typedCpf);
        theCharge = QString(method.code) + u' ' + shownTotal();
    }
    // Hides the method of SheetTest, which knows only the order's sheet. In the cart the rows
    // appear after a tap on PaymentCheckout, with the sliding finished before and after it.
    void openRows() {
        if (method.host == Host::Order) return SheetTest::openRows();
        finishSliding();
        app.tap("PaymentCheckout");
        finishSliding();
    }
    void placeOrder() {
        // Rows without a sheetRow are those of the place-order page, where one button orders. The
        // others must open the sheet before their row can be tapped.
        if (!method.sheetRow) return SheetTest::placeOrder();
        openRows();
        app.tap(method.sheetRow);
    }
    bool isOnPage() {
        return app.top<PlaceOrderViewController>() || app.top<ShopCartNewViewController>() || app.top<SheetHost>();
    }
    // For a page method the form or web page opens between these two calls. The final wait lets
    // the screens that follow the answer settle before a test looks at them.
    void order(Answer answer) {
        placeOrder();
        method.answer(*this, answer);
        app.waitForScreens();
    }
    // Past whatever tells of a failure.
    void returnToPage() {
        // Each step is taken only if its screen is there, so this may also be called when nothing
        // has to be closed. A message is answered first, then a provider's page is left, and at
        // last a screen with a close button is closed.
        app.waitForScreens();
        if (app.sees(text("OK"))) app.tap(text("OK"));
        if (app.top<PayPageViewController>()) leaveWebPage();
        if (app.find("TopCloseBtn")) app.tap("TopCloseBtn");
    }
    bool seesSuccess() {
        app.waitForScreens();
        // An order's host must have heard of success exactly once, so a second report makes this
        // false as well. The page and the cart show the success text instead.
        return method.host == Host::Order ? host->paid.size() == 1 : bool(app.sees(text("LABEL.SHOPCART.PAYSUCCESS")));
    }
    // Then the next start says nothing of it.
    static bool isEndSeen() { return UserDefaults::get(UserKey::unseenPayment).isAbsent(); }
    void expectPaidOnce() {
        EXPECT_TRUE(seesSuccess());
        EXPECT_TRUE(isEndSeen());
        // ElementsAre with one line demands exactly one charge, with the right code and the right
        // amount. An additional charge fails here even if it is of the same sum.
        EXPECT_THAT(charges(), ElementsAre(theCharge));
        app.tap("TopBackBtn");
    }
    // The second try runs in the same session with the same theCharge. So it shows that the
    // failure left neither a lock nor a record of an open payment, and that the amount is
    // unchanged.
    void expectUnpaidAndPayableAfter(Answer answer) {
        checkOut();
        order(answer);
        returnToPage();
        EXPECT_FALSE(seesSuccess());
        EXPECT_TRUE(isEndSeen());
        EXPECT_THAT(charges(), IsEmpty());
        order(Answer::Pay);
        expectPaidOnce();
    }

    // GoogleTest sets the parameter before it constructs the fixture, so the reference can be
    // bound here.
    const Method& method = GetParam();
    // The ledger's line for what the page showed.
    QString theCharge;
};

// What happens behind the page's back while she is about to pay.
class ChangedOrders : public PaymentTroubles {
protected:
    using Change = void (ChangedOrders::*)();

    // All the changes raise the same counter, so no two are alike. Over the ten rounds of the test
    // below the adding gets 1 and 2, the points are 30 and 40, the streets begin with 5 to 8, and
    // the last change gets 9 and 10.
    void anotherDeviceAddsAProduct() { addToCart("1001", ++changes_); }
    void anotherDeviceUsesPoints() {
        ASSERT_TRUE(KQCloud::get(shopcart("setCartPoints"), Json{{"points", 10 * ++changes_}}).isOK());
    }
    void anotherDeviceChoosesAnAddress() { saveAddress(""); }
    // Sends the id of the address that the page is showing, so that the page's own choice is the
    // one that changes under it.
    void anotherDeviceCorrectsTheAddress() { saveAddress(AddressRecord{page->record().address()}.id()); }
    void saveAddress(const QString& id) {
        // Everything but the first address line is copied from the page, so the numbered street
        // alone tells the new address from the old. The page must be open.
        const AddressRecord to{page->record().address()};
        const Json fields{{"is_shopcart", 1},
                          {"address_book_id", id},
                          {"full_name", to.fullName()},
                          {"address", QString("%1 Harbour Road").arg(++changes_)},
                          {"entry_street", to.street()},
                          {"city", to.city()},
                          {"postcode", to.postcode()},
                          {"country_id", to.countryId()},
                          {"zone_id", to.zoneId()},
                          {"zone_name", to.state()},
                          {"telephone", to.telephone()}};
        ASSERT_TRUE(KQCloud::get("/index.php?com=customer&t=saveCustomerAddress", fields).isOK());
    }
    void theShopEndsHerSessionAndSheAddsAProduct() {
        shop.endSessions();
        addToCart("1006", ++changes_);
    }

    // Each entry is run twice, before the tap and behind the form. The order in this list decides
    // which counter values a change gets.
    static constexpr Change changes[] = {
        &ChangedOrders::anotherDeviceAddsAProduct, &ChangedOrders::anotherDeviceUsesPoints,
        &ChangedOrders::anotherDeviceChoosesAnAddress, &ChangedOrders::anotherDeviceCorrectsTheAddress,
        &ChangedOrders::theShopEndsHerSessionAndSheAddsAProduct};

    // Amount, street and products.
    QString saidByPage() {
        // Must list the same things in the same order as bought(), since the two are compared as
        // plain text.
        QStringList said{shownTotal(), page->record().address().safeString("entry_street_address")};
        for (const SplitOrder& order : page->record().splitOrders())
            for (const Json& line : order.products()) said.append(line.kq_productId());
        return said.join(u' ');
    }
    // The same of her latest order. An order in another account has no street and no products.
    QString bought() {
        DemoCharge charge;
        // Needs at least one charge in the ledger, because last() may not be called on an empty
        // list. The caller makes sure of it by asserting the count first.
        shop.withState<DemoLedger>([&](DemoLedger& ledger) { charge = ledger.charges.last(); });
        QStringList bought{charge.amount};
        shop.withState<DemoCustomers>([&](DemoCustomers& customers) {
            const DemoOrder* order = customers.find(DemoCustomer::demoEmail)->orders.find(charge.orderId);
            // Only the amount is returned then, which cannot equal a page that named a street and
            // products, so an order in a wrong account fails the comparison.
            if (!order) return;
            bought.append(order->address["entry_street_address"].toText());
            for (const DemoCartRow& row : order->rows) bought.append(row.productId);
        });
        return bought.join(u' ');
    }
    // She taps until it is paid, and answers whatever opens.
    void expectWhatThePageSaid(Change change, bool isBehindTheForm) {
        const auto paid = charges().size();
        QString said;
        // The change happens only in the first round. The page may answer it by stopping the order
        // and showing new figures, so up to two more taps are allowed, and the loop ends with the
        // first new charge.
        for (int tap = 0; tap < 3 && charges().size() == paid; ++tap) {
            // Read anew before each tap, so what is compared in the end is what she saw when she
            // tapped for the order that was charged.
            said = saidByPage();
            if (tap == 0 && !isBehindTheForm) (this->*change)();
            placeOrder();
            app.waitForScreens();
            if (tap == 0 && isBehindTheForm) (this->*change)();
            // With a message on the screen there is no form to answer. returnToPage clears the
            // message and the next round taps again.
            if (!app.find("Alert")) method.answer(*this, Answer::Pay);
            returnToPage();
            // Another SMS can be sent, and the shop can end her session again.
            clock.advance(121);
        }
        // Ends the check if nothing or too much was charged, since bought() would otherwise
        // describe some earlier order.
        ASSERT_EQ(charges().size(), paid + 1);
        EXPECT_EQ(bought(), said);
        EXPECT_TRUE(seesSuccess());
    }

private:
    // Lives as long as the fixture and is not set back between rounds.
    int changes_ = 0;
};

using ChangedOnSheet = PaymentTroubles;
using WebPageTroubles = PaymentTroubles;
using ChargeTroubles = PaymentTroubles;
using PaymentSecrets = PaymentTroubles;

// Copies the fitting rows in the order of the table. The lists below are filled while the program
// starts, and within one source file that goes from top to bottom, so they must stay beneath
// methods.
std::vector<Method> methodsThat(bool (*fit)(const Method&)) {
    std::vector<Method> found;
    std::ranges::copy_if(methods, std::back_inserter(found), fit);
    return found;
}

// The host is checked as well because braintree and paypal also have rows for a sheet, and
// ChangedOrders reads the place-order page.
const auto onPage = methodsThat([](const Method& method) {
    const QStringList codes{"braintree", "paypal", "ocean_ideal", "ocean_installment", "cod_payment"};
    return method.host == Host::Page && codes.contains(method.code);
});
const auto onSheet = methodsThat([](const Method& method) { return method.host != Host::Page; });
const auto withMarks = methodsThat([](const Method& method) { return !method.successMarks.isEmpty(); });
// These five rows can have their answer held or replaced in the app's own request, and
// ChargeTroubles relies on that.
const auto chargedByPage =
    methodsThat([](const Method& method) { return method.isChargedByApp && method.host == Host::Page; });
const auto withSecrets = methodsThat([](const Method& method) { return method.sendsSecrets; });

}  // namespace

TEST_P(PaymentTroubles, Refused) {
    expectUnpaidAndPayableAfter(Answer::BeRefused);
}

TEST_P(PaymentTroubles, Cancelled) {
    expectUnpaidAndPayableAfter(Answer::Cancel);
}

TEST_P(PaymentTroubles, ReplyLostAfterTheShopHasCharged) {
    checkOut();
    // A redirect has no body to cut.
    method.isChargedByApp ? shop.cutShort(method.chargePath) : shop.hold(method.chargePath);
    order(Answer::Pay);
    returnToPage();
    // Takes the trouble away before the next try, so a second charge would now go through and show
    // in the ledger.
    shop.recover();
    EXPECT_FALSE(seesSuccess());
    if (app.sees(text("PAY.IN.DOUBT"))) app.tap(text("OK"));
    if (method.host == Host::Page) {
        EXPECT_EQ(app.top()->className(), "MyOrdersViewController");
    }

    // Where the page still offers it, the customer tries again. A cart that has been paid leads to no provider.
    if (isOnPage() && (method.host != Host::Cart || app.find("PaymentCheckout"))) {
        // Only the order is placed, and no form is answered. For an order the provider's page may
        // open again, but returnToPage leaves it unpaid.
        placeOrder();
        app.waitForScreens();
        EXPECT_TRUE(method.host == Host::Order || !app.top<PayPageViewController>());
        returnToPage();
    }
    clock.advance(0.5);
    if (isOnPage()) app.tap("TopBackBtn");
    EXPECT_THAT(charges(), ElementsAre(theCharge));
    // Once the customer has seen how it stands, no record of an open charge may remain.
    EXPECT_FALSE(PendingCharge::exists());
}

// Leaves the screen twice: first while the last question before the payment is still open, when
// nothing may be charged, and then while the charge itself is under way, when its end must still
// be told.
TEST_P(PaymentTroubles, ReplyLateAndTheScreenLeft) {
    checkOut();
    // Each host asks by another of these paths. Holding all three lets one loop serve every row.
    for (const char* question : {CartRequests::checkoutPath, CartGroup::loadPath, OrderRecord::loadPath})
        shop.hold(question);
    placeOrder();
    // Some methods ask the shop before their form opens and others after it has been answered.
    // Answering only if no question is open yet brings both to the same point.
    if (!LastQuestion::isOpen()) method.answer(*this, Answer::Pay);
    EXPECT_TRUE(LastQuestion::isOpen());
    closeAllScreens();
    shop.recover();
    app.waitForScreens();
    ASSERT_THAT(charges(), IsEmpty());

    openHost();
    shop.hold(method.chargePath);
    order(Answer::Pay);
    EXPECT_FALSE(seesSuccess());
    closeAllScreens();
    shop.recover();
    app.waitForScreens();

    EXPECT_THAT(charges(), ElementsAre(theCharge));
    // The app hears the yes to its own request even without the screen. If the provider's page
    // makes the request, closing the page loses the answer, and only the doubt can be told.
    EXPECT_TRUE(app.sees(text(method.isChargedByApp ? "PAY.ARRIVED" : "PAY.IN.DOUBT")));
    app.tap(text("OK"));
    app.open<KelbViewController>();
    app.tap("TopBackBtn");
}

TEST_P(PaymentTroubles, TheAppEndsBeforeTheAnswerAndTheNextStartTellsUntilSheHasReadIt) {
    checkOut();
    shop.hold(method.chargePath);
    order(Answer::Pay);
    // Where the app has the shop charge, PayPal's page stays, and may load on by itself.
    if (method.isChargedByApp && app.top<PayPageViewController>()) {
        // A page that has loaded a further address must still ask before it is left. NO keeps the
        // payment waiting for the restart below.
        app.web().go(app.web().view()->url().toString() + "&again=1");
        app.tap("TopBackBtn");
        EXPECT_TRUE(app.sees(text("PAY.LEAVE")));
        app.tap(text("NO"));
    }
    bool isLookedAt = false;
    // The first start tells and the message is left unread, since isLookedAt was still false. The
    // second tells again, and now OK is tapped. The third must be silent.
    for (const bool isToldStill : {true, true, false}) {
        app.restart();
        // The held answer is let go only after the restart, so the app that asked cannot hear it
        // any more.
        shop.recover();
        clock.advance(2);
        EXPECT_EQ(bool(app.sees(text("PAY.IN.DOUBT"))), isToldStill);
        // The first time she closes the app instead.
        if (std::exchange(isLookedAt, true) && isToldStill) app.tap(text("OK"));
    }
}

TEST_P(PaymentTroubles, PlaceOrderTappedTwice) {
    checkOut();
    if (method.sheetRow) openRows();
    // The button's place is taken once, before the first tap. The second tap hits the same point
    // even if a form has meanwhile covered the button, as a quick finger would.
    const std::optional<Aim> button = aimAt(method.sheetRow ? method.sheetRow : "PlaceOrder");
    ASSERT_TRUE(button);
    app.tapAt(button->point);
    app.tapAt(button->point);
    // As the automatic order after a change of currency would, past whatever covers the button.
    if (page) page->doPlaceOrder();
    method.answer(*this, Answer::Pay);
    app.waitForScreens();
    expectPaidOnce();
    // The ledger alone would not show a second request that the shop had turned down, so the
    // requests are counted too.
    EXPECT_EQ(shop.requests(method.chargePath).count(), 1);
}

TEST_P(PaymentTroubles, TheTotalCannotBeShown) {
    checkOut();
    const bool isOrder = method.host == Host::Order;
    const QString path = isOrder                     ? OrderRecord::loadPath
                         : method.host == Host::Cart ? CartGroup::loadPath
                                                     : CartRequests::checkoutPath;
    // Takes the shop's real reply, so that the total is the only thing wrong with it. The order's
    // id matters to the order's path.
    Json reply = KQCloud::get(path, Json{{"orders_id", unpaidOrderId}});
    const char* const record = reply.has("group_result") ? "group_result" : "result";
    const char* const total = isOrder ? "format_total" : "cart_amount";
    // The total becomes an object instead of text. The order's sheet gets it too, because
    // hostOrder loads its record by the same path.
    shop.reply(path, reply.set(record, Json(reply[record]).set(total, Json{{"cents", 7130}})));
    openHost();
    placeOrder();
    app.waitForScreens();
    // The message may come before the form or only after it has been answered, and both are
    // accepted as long as nothing is charged.
    if (!app.find("Alert")) method.answer(*this, Answer::Pay);
    app.waitForScreens();
    EXPECT_TRUE(app.sees(text("PAY.ORDER.UNKNOWN")));
    EXPECT_THAT(charges(), IsEmpty());

    shop.recover();
    returnToPage();
    // Opens the host with the proper reply, which also replaces the theCharge that was read from
    // the spoilt one.
    openHost();
    order(Answer::Pay);
    expectPaidOnce();
}

TEST_P(ChargeTroubles, AnAnswerToTheClosedWindowIsToldAtTheNextStartUnlessSheHasComeBack) {
    checkOut();
    // Four rounds: a refusal and a yes, each with and without her return. If she comes back she
    // learns the end at once, so the next start says nothing. If she does not, it tells her once.
    for (const bool isPaid : {false, true})
        for (const bool comesBack : {true, false}) {
            SCOPED_TRACE(std::string(isPaid ? "yes" : "no") + (comesBack ? ", and she is back" : ""));
            // After that code PayPal's page goes on.
            if (!isPaid) shop.reply(method.chargePath, refusal("Declined: 10486"));
            shop.hold(method.chargePath);
            order(Answer::Pay);
            // The answer is let go while the app is in the background, so it arrives when she
            // cannot see it.
            Application::enterBackground();
            shop.recover();
            app.waitForScreens();
            if (comesBack) Application::enterForeground();
            app.restart(paying(method.currency));
            clock.advance(2);
            EXPECT_EQ(bool(app.sees(text(isPaid ? "PAY.ARRIVED" : "PAY.FAIL"))), !comesBack);
            EXPECT_FALSE(app.sees(text("PAY.IN.DOUBT")));
            if (!comesBack) app.tap(text("OK"));
            addToCart("1001");
            openHost();
        }
}

TEST_P(ChargeTroubles, AnAnswerInAnotherShapeIsNeitherYesNorNo) {
    checkOut();
    // A well-formed reply that says neither that it was paid nor that it was refused. The app must
    // not send the request again, show the raw value or claim success.
    shop.reply(method.chargePath, {{"result", "77"}});
    order(Answer::Pay);
    EXPECT_EQ(shop.requests(method.chargePath).count(), 1);
    EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
    EXPECT_FALSE(app.sees("77"));
    EXPECT_FALSE(seesSuccess());
}

TEST_P(ChargeTroubles, SheHearsOfALateYesAndOfNothingElseOnceSheHasLoggedOut) {
    checkOut();
    bool isWishHeard = false;
    const QString wish = "/index.php?com=customer&t=addWishlist";
    // Both requests are held, so both answers come after the logout. The wish is the counterpart:
    // its handler must stay silent while the yes to the payment is still told.
    for (const QString& path : {wish, QString(method.chargePath)}) shop.hold(path);
    order(Answer::Pay);
    KQCloud::change(wish, {{"products_id", 1004}},
                    {.done = [&] { isWishHeard = true; }, .refused = nullptr, .unknown = nullptr});
    Notifications::post(Notify::forceLogout);
    // PayPal's page does not go without a question.
    if (app.sees(text("PAY.LEAVE"))) app.tap(text("YES"));
    clock.advance(6);
    app.waitForScreens();
    // Without this the test could pass with her still logged in, and would prove nothing about a
    // logout.
    ASSERT_FALSE(IContext::getCtx()->user->isLogined);
    shop.recover();
    app.waitForScreens();
    EXPECT_THAT(charges(), ElementsAre(theCharge));
    EXPECT_TRUE(app.sees(text("PAY.ARRIVED")));
    EXPECT_FALSE(isWishHeard);
}

TEST_P(ChargeTroubles, ALogoutClosesTheFormInWhichShePaysAndTheNextOneOpens) {
    checkOut();
    placeOrder();
    app.waitForScreens();
    Notifications::post(Notify::forceLogout);
    if (app.sees(text("YES"))) app.tap(text("YES"));
    clock.advance(6);
    ASSERT_FALSE(IContext::getCtx()->user->isLogined);
    // The app is not restarted here, so a form that still counted as open would carry over to the
    // next login.
    EXPECT_FALSE(PaymentForm::isOpen());
    logIn();
    openHost();
    order(Answer::Pay);
    expectPaidOnce();
}

TEST_P(ChargeTroubles, WhoeverLogsInMeanwhileHearsNothingOfItAndCanPay) {
    checkOut();
    shop.reply(method.chargePath, refusal("Declined"));
    shop.hold(method.chargePath);
    order(Answer::Pay);
    // Another user id replaces hers while the charge is waiting. The refusal that then arrives
    // belongs to the former customer and must not be shown to this one.
    IContext::getCtx()->user->fetchProperties({{"userid", "another's"}});
    // The former customer's open charge must not block a payment by the new one.
    EXPECT_TRUE(Payment::ofCart({}, {}).mayStart());
    shop.recover();
    app.waitForScreens();
    EXPECT_FALSE(app.find("Alert"));
    EXPECT_FALSE(app.sees("Declined"));
}

TEST_P(WebPageTroubles, AForeignPageWithTheMarkInItsAddress) {
    checkOut();
    placeOrder();
    const QString providersPage = app.web().view()->url().toString();
    for (const QString& mark : method.successMarks) {
        // The provider's own address stays in front and the shop's address with the mark is only
        // appended as a parameter. A search for the mark anywhere in the address would take this
        // for the end of the payment.
        app.web().go(providersPage + "&return=" + shop.address("api", "/index.php?com=shopcart&" + mark));
        ASSERT_TRUE(app.top<PayPageViewController>());
    }
    // Neither an event nor a charge may have come of it. The real answer below must then still
    // work on the same page.
    EXPECT_THAT(loggedEvents("Payment"), IsEmpty());
    EXPECT_EQ(shop.requests(method.chargePath).count(), 0);
    method.answer(*this, Answer::Pay);
    expectPaidOnce();
}

TEST_P(ChangedOrders, SheGetsWhatThePageHasSaid) {
    startAsCustomer(paying(method.currency));
    int pieces = 0;
    for (const Change change : changes)
        for (const bool isBehindTheForm : {false, true}) {
            // Counts the round for the trace and gives the number of pieces added next. Five
            // changes, each before and behind the form, make ten rounds, and the cart starts each
            // with a different number.
            SCOPED_TRACE(++pieces);
            addToCart("1020", pieces);
            // After each order the next one goes to her default address.
            shipTo(method.addressId);
            openPage();
            choose(method.code);
            expectWhatThePageSaid(change, isBehindTheForm);
            // Returns to the first screen, so that the next round opens a new page instead of one
            // above the last.
            stack()->popToRoot(false);
        }
}

// The host of an order has no more to do than to hear of it.
TEST_P(ChangedOnSheet, NothingIsChargedThatTheSheetHasNotSaid) {
    checkOut();
    // For the cart this is the change behind the sheet's back. The edits to the unpaid order in
    // the loop concern the order's sheet.
    if (method.host == Host::Cart) addToCart("1001");
    QList<std::pair<double, DemoOrder::State>> changes{{84.2, DemoOrder::State::Unpaid}};
    // An order gets two rounds: first its total goes from 71.30 to 84.20, then the total is right
    // again but the order is already paid. Both must end in the same message and without a charge.
    if (host) changes.append({71.3, DemoOrder::State::Paid});
    for (const auto& [total, state] : changes) {
        shop.withState<DemoCustomers>([&](DemoCustomers& customers) {
            DemoOrder& order = *customers.find(DemoCustomer::demoEmail)->orders.find(unpaidOrderId);
            order.total = total;
            order.state = state;
        });
        placeOrder();
        app.waitForScreens();
        if (!app.find("Alert")) method.answer(*this, Answer::Pay);
        app.waitForScreens();
        EXPECT_TRUE(app.sees(text("ORDER.CHANGED")));
        app.tap(text("OK"));
        EXPECT_THAT(charges(), IsEmpty());
    }
    if (host) EXPECT_EQ(host->failures, changes.size());
    if (host) return;

    finishSliding();
    // exchange hands back the old line, while theCharge is passed by reference and so is compared
    // with its new value. The sheet must show another amount now, and that one is then charged.
    EXPECT_NE(std::exchange(theCharge, QString(method.code) + u' ' + app.find("PaymentAmount")->shownText()),
              theCharge);
    order(Answer::Pay);
    expectPaidOnce();
}

// Failures write the most, so a broken reply and a refusal come before the payment.
TEST_P(PaymentSecrets, NoneIsWrittenAnywhereAtTheHighestDebugLevel) {
    // Begins before the start of the app, so that what is written while it starts is searched as
    // well.
    testing::internal::CaptureStderr();
    checkOut(99);
    QStringList secrets{IContext::getCtx()->user->brainTreeClientToken, typedCpf};
    QByteArray written;
    // The journal keeps only its latest entries.
    const auto readJournal = [&] {
        for (const Journal::Entry& entry : Journal::entries())
            written += entry.call.toUtf8() + entry.arguments.serialize();
    };
    // The object is never closed, so the reply cannot be read as JSON. It carries a token of its
    // own, in case a failure writes out the raw reply.
    shop.replyText(method.chargePath, R"(Warning: {"token":"echoed-by-the-shop")");
    secrets.append("echoed-by-the-shop");
    // The first try meets the broken reply, the second is refused and the third pays. recover
    // comes after each answer and so takes away the broken reply once it has been used.
    for (const Answer answer : {Answer::Pay, Answer::BeRefused, Answer::Pay}) {
        order(answer);
        shop.recover();
        returnToPage();
        // A broken reply leads to her orders.
        if (!isOnPage()) app.tap("TopBackBtn");
        // The client token can differ from try to try, so the current one is added each time.
        // Doubles are removed later.
        secrets.append(IContext::getCtx()->user->brainTreeClientToken);
        readJournal();
    }
    clock.advance(30);
    readJournal();
    written += QByteArray::fromStdString(testing::internal::GetCapturedStderr());
    EXPECT_THAT(charges(), ElementsAre(theCharge));

    for (const DemoRequest& request : shop.requests()) {
        // The token of the push service pays nothing, and is stored on purpose.
        if (request.has("playerId")) continue;
        // The values are taken from what the app really sent, so nonces and card numbers need not
        // be known here. A name that a request lacks gives an empty value.
        for (const char* name : {"payment_method_nonce", "token", "access_token", "card_number", "cpf", "cpf_number"})
            secrets.append(request.param(name));
    }
    for (const QString& path : {QString("/gelf"), QString("/?com=record"), shop.address("statistics", "/*"),
                                shop.address("statisticsLong", "/*")})
        for (const DemoRequest& request : shop.requests(path))
            written += request.url.toEncoded() + request.body + request.params.serialize();
    // Searches every file beneath the app's root folder, hidden ones and subfolders included,
    // whatever wrote it.
    for (QDirIterator files(rootFolder(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories); files.hasNext();)
        if (QFile file(files.next()); file.open(QIODevice::ReadOnly)) written += file.readAll();

    // An empty text is found at the start of any data and would fail every run.
    secrets.removeAll("");
    secrets.removeDuplicates();
    // Guards against a search for nothing: if the secrets were no longer collected, the loop below
    // would pass without having looked.
    EXPECT_GE(secrets.size(), method.sheetRow ? 4 : 5);
    // An order's client tokens are seen by nobody but its sheet.
    EXPECT_FALSE(QString::fromLatin1(written).contains(QRegularExpression("client-[0-9a-f]{32}")));
    // Three digits stand in many places, so the security code is looked for behind its name.
    EXPECT_FALSE(QString::fromLatin1(written).contains(QRegularExpression("security_code.{1,12}083")));
    // Likewise for the other side: without the lines of the log among the searched text, finding
    // no secret would mean little.
    EXPECT_TRUE(written.contains("HTTP-Re:"));
    EXPECT_TRUE(!method.isChargedByApp || shop.requests("/gelf").count() > 0);
    // Shows the place of the find with up to 200 bytes before it, 260 in all. A find at 500 prints
    // from 300, one at 50 prints from the beginning.
    for (const QString& secret : std::as_const(secrets))
        if (const qsizetype at = written.indexOf(secret.toUtf8()); at >= 0)
            ADD_FAILURE() << written.mid(std::max<qsizetype>(at - 200, 0), 260).toStdString();
}

// Runs every trouble of PaymentTroubles for all fourteen rows, so a new row is tested here without
// a further change. The lists below pick from the same table by its fields.
INSTANTIATE_TEST_SUITE_P(Methods, PaymentTroubles, testing::ValuesIn(methods), testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Methods, ChangedOrders, testing::ValuesIn(onPage), testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Methods, ChangedOnSheet, testing::ValuesIn(onSheet), testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Methods, ChargeTroubles, testing::ValuesIn(chargedByPage), testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Methods, WebPageTroubles, testing::ValuesIn(withMarks), testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Methods, PaymentSecrets, testing::ValuesIn(withSecrets), testing::PrintToStringParamName());
