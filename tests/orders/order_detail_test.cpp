/*
 * Follows orders through their page, from payment and tracking to confirmation, review, refund and
 * removal, and checks the screens against what the demo shop has recorded. Most tests change an
 * order in the shop, open its page from there or from a hand-written record, and then tap.
 * Failures are staged by holding, cutting short or refusing the shop's replies, which has to be
 * set up before the tap that sends the request. The last fixture walks through the same screens
 * once per language and looks for texts that are cut off.
 */
#include <QImage>

#include "app/net/kq_cloud.h"
#include "checkout/page/place_order_view_controller.h"
#include "demo/records/addresses.h"
#include "demo/records/ledger.h"
#include "demo/records/reviews.h"
#include "orders/detail/order_totals_section.h"
#include "platform/device/pasteboard.h"
#include "platform/store/folders.h"
#include "reviews/prod_review_post_view_controller.h"
#include "reviews/prod_reviews_view_controller.h"
#include "tests/orders/orders_test.h"
#include "tests/support/cut_off_texts.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "user/user_handler.h"

using testing::ElementsAre;

namespace {

class OrderDetail : public OrdersTest {
protected:
    // Opens the page on a record written out in the test, so that fields can be absent or oddly
    // typed in ways that the demo shop's own orders need not be.
    void show(const char* record) { app.open<OrderDetailViewController>(OrderRecord{Json::parse(record)}); }
    void back() {
        IContext::getCtx()->rootNavController->pop(false);
        app.settle();
    }
    // Must come before the tap on a payment method, as the card form is answered from here instead
    // of by the customer.
    void acceptCard() {
        kits.answer("card.form", "any-nonce");
        kits.always("card.deviceData", "x");
    }
    // Each as "order amount".
    QStringList charges() {
        QStringList lines;
        // Read from the shop's ledger and not from the screen, so a second charge is noticed even
        // if the app shows nothing of it.
        shop.withState<DemoLedger>([&](DemoLedger& ledger) {
            for (const DemoCharge& charge : ledger.charges) lines.append(charge.orderId + u' ' + charge.amount);
        });
        return lines;
    }
    // Each photo is known by its width.
    void pickPhotos(const QList<int>& widths) {
        QStringList files;
        for (const int width : widths) {
            QImage photo(width, 100, QImage::Format_RGB32);
            photo.fill(Qt::red);
            files.append(Folders::temporary() + format("/photo%i.png", width));
            photo.save(files.last());
        }
        // The files are already written at this point, because the app reads them once they are
        // picked.
        tap("MediaAdd");
        app.tap(text("LABEL.ACCOUNT.USE.ALBUM"));
        app.pick(files);
        clock.advance(1);
    }
};

TEST_F(OrderDetail, AnUnpaidOrderIsPaidTrackedConfirmedAndReviewed) {
    changeOrder(unpaid, [](DemoOrder& order) {
        order.rows[0].price = 12.5;
        order.rows[0].quantity = 3;
        order.rows[1].price = 20.25;
        // The figures after the method are shipping, insurance and tariff insurance. The rows give
        // 12.50 x 3 + 20.25 = 57.75; adding 4.60 + 1.30 + 0.70 and taking off 5.00 + 2.15 makes
        // the total of 57.20.
        order.shipments = {{"CN", "Air Mail", 4.6, 1.3, 0.7}, {"UK", "Air Mail"}, {"USA", "Courier"}};
        order.couponDiscount = 5;
        order.pointsDiscount = 2.15;
        order.total = 57.2;
    });
    QStringList amounts{"Subtotal: US$57.75",        "Shipping fee: US$4.60", "Coupon discount: -US$5.00",
                        "Points discount: -US$2.15", "Insurance: US$1.30",    "Tariff insurance: US$0.70",
                        "Grand total: US$57.20"};
    start();
    app.open<MyOrdersViewController>();
    EXPECT_THAT(app.texts().filter("US$").mid(0, 3), ElementsAre("US$12.50", "US$20.25", "US$57.20"));

    acceptCard();
    tap("Pay now");
    EXPECT_EQ(amountLines(), amounts);
    EXPECT_EQ(app.find("PaymentAmount")->shownText(), "US$57.20");
    // The page was reached from the list and works with the record that the list already had, so
    // it has not asked the shop for the order.
    EXPECT_EQ(shop.requests(customer("orderInfo")).count(), 0);
    tap("Pay-credit");
    clock.advance(3);
    EXPECT_THAT(charges(), ElementsAre("52010003 US$57.20"));
    EXPECT_FALSE(app.sees("Pay now"));
    tap(text("VIEW.ORDER.LIST"));
    EXPECT_FALSE(app.find("Pay now"));

    // The demo shop moves an order on as the clock runs: what was just paid is now found among the
    // shipped ones.
    clock.advance(220);
    tap("My Orders");
    tap("Shipped (4)");
    tap(unpaid);
    // Once paid, the order gains a line for the payment method, ahead of the same amounts as
    // before.
    EXPECT_EQ(amountLines(), QStringList{"Payment method: Credit card"} + amounts);
    tap("Track");
    // Two of the three parcels go by Air Mail, and the summary names that method once.
    EXPECT_TRUE(app.seesPart("Cleared by customs - Air Mail, Courier"));
    app.swipeBack();

    tap("Confirm delivery");
    giveStars(5);
    tap("ConfirmDelivery");
    tap("OK");
    EXPECT_EQ(valueOf("CONFIRM.DELIVERY"), "2017-03-15");
    EXPECT_FALSE(app.find("Confirm delivery"));
    // Five stars bring the invitation to rate the app.
    clock.advance(2);
    tap("Cancel");

    // The product is found by its price; the last view in its row is the one that opens the choice
    // of reviews.
    const auto tapWriteOfSecondProduct = [&] { tap(app.find("US$20.25")->superview()->subviews().last()); };
    tapWriteOfSecondProduct();
    tap("Write a review");
    EXPECT_TRUE(app.sees("US$20.25"));
    for (const char* grade : {"GradePrice", "GradeQuality", "GradeAppearance"}) giveStars(4, grade);
    app.type("ReviewTitle", "Fine");
    app.type("ReviewText", "Came early.");
    // Of the three uploads the second fails. The review must still go out with the other two
    // photos, so widths 110 and 330 are expected at the end, in that order.
    shop.failEvery(2, 503, "/index.php?com=review&t=uploadReviewImage");
    pickPhotos({110, 220, 330});
    shop.recover();
    EXPECT_EQ(shop.requests("review", "uploadReviewImage").count(), 3);
    tap(text("SUBMIT"));
    clock.advance(3);

    // The page has heard of it, and offers no second review.
    tapWriteOfSecondProduct();
    EXPECT_THAT(app.texts().filter(QRegularExpression("Write a review|Post a video")), ElementsAre("Post a video"));
    tap("Cancel");
    app.swipeBack();
    EXPECT_TRUE(app.sees(unpaid) && app.sees("Shipped")) << "as she has left it";

    app.open<ProdReviewsViewController>("1023");
    clock.advance(1);
    EXPECT_TRUE(app.sees("Came early."));
    QList<int> widths;
    // The names sent with the review are looked up among the shop's uploads and the pictures
    // decoded, which proves that each name leads to the right photo.
    for (const QString& name : shop.requests("detail", "writeReview").last().param("imageNames").split(u','))
        shop.withState<DemoUploads>(
            [&](DemoUploads& uploads) { widths.append(QImage::fromData(uploads.byName.value(name)).width()); });
    EXPECT_THAT(widths, ElementsAre(110, 330));
}

TEST_F(OrderDetail, AnOrderOfTheCheckoutShowsWhatWasChargedLineByLine) {
    start({.userDefaults = {{UserKey::currency, "EUR"}}});
    // The way back leads to a list that was opened before there was this order.
    app.open<MyOrdersViewController>();
    // The address and the coupon have to be in the cart before getCartResult is asked for, since
    // the checkout page is opened on that result.
    const QString shopcart = "/index.php?com=shopcart&t=";
    KQCloud::get(shopcart + "selectCartAddress", Json{{"addr_id", DemoAddressBook::inEmirates}});
    KQCloud::get(shopcart + "setCartCoupon", Json{{"coupon_code", "MIA3OFF"}});
    app.open<PlaceOrderViewController>(KQCloud::get(shopcart + "getCartResult").result());
    acceptCard();
    for (const char* target : {"useInsurance-CN", "useTariffInsurance-CN", "Shipment-CN", "Shipment-CN-cnems_cnems",
                               "Pay-braintree", "PlaceOrder"})
        app.tap(target);
    clock.advance(2);
    // The later steps look for this order by its number, so the test stops here if it was not
    // charged. The amount is the sum of the lines below: 63.01 + 3.36 - 2.76 + 1.81 + 3.22 =
    // 68.64.
    ASSERT_THAT(charges(), ElementsAre("52020001 €68.64"));

    tap(text("VIEW.ORDER.LIST"));
    EXPECT_EQ(app.find("OrderRowTotal")->shownText(), "€68.64");
    tap("52020001");
    EXPECT_THAT(amountLines(), ElementsAre("Payment method: Credit card", "Subtotal: €63.01", "Shipping fee: €3.36",
                                           "Coupon discount: -€2.76", "Insurance: €1.81", "Tariff insurance: €3.22",
                                           "Grand total: €68.64"));
    EXPECT_TRUE(app.seesPart("Emirates") && app.sees("Request refund"));
}

TEST_F(OrderDetail, AnOrderIsShownAndPaidInItsOwnCurrencyNotInTodays) {
    changeOrder(unpaid, [](DemoOrder& order) {
        order.currency = "EUR";
        // Prices are entered in dollars even though the order is in euros; the conversion happens
        // when it is shown.
        order.rows[0].price = 10.05;
        order.rows[0].quantity = 7;
        order.rows[1].price = 20;
        order.shipments = {{"CN", "Air Mail", 5}};
        order.total = 95.35;
    });
    start({.userDefaults = {{UserKey::currency, "GBP"}}});
    app.open<OrderDetailViewController>(unpaid);

    // At 0.92 euros a dollar, with each price rounded first: the converted total would be 87.72.
    EXPECT_TRUE(app.sees("€9.25") && app.sees("€18.40"));
    // 10.05 becomes 9.246, rounded to 9.25. Seven of them are 64.75, with 18.40 that is 83.15, and
    // with 4.60 shipping 87.75. The same sum has to be shown and charged, or she would pay another
    // amount than she has read.
    EXPECT_THAT(amountLines(), ElementsAre("Subtotal: €83.15", "Shipping fee: €4.60", "Grand total: €87.75"));
    acceptCard();
    tap("Pay now");
    EXPECT_EQ(app.find("PaymentAmount")->shownText(), "€87.75");
    tap("Pay-credit");
    clock.advance(3);
    EXPECT_THAT(charges(), ElementsAre("52010003 €87.75"));
}

TEST_F(OrderDetail, AReloadRenewsTheAmountToPayButALateOneLeavesThePaidPage) {
    start();
    const auto page = app.open<OrderDetailViewController>(unpaid);
    app.scrollToEnd("OrderSections");
    const QPointF read = app.find<ScrollView>("OrderSections")->contentOffset();
    // Without this the comparison after the reload would also hold for a page that had never been
    // scrolled.
    EXPECT_GT(read.y(), 0);
    tap("Pay now");
    // The choice of payment is already open with the old total when the shop changes it. After the
    // reload a new tap must offer 38.50.
    changeOrder(unpaid, [](DemoOrder& order) { order.total = 38.5; });
    page->redrawIt();
    clock.advance(1);
    EXPECT_EQ(app.find<ScrollView>("OrderSections")->contentOffset(), read);
    tap("Pay now");
    EXPECT_EQ(app.find("PaymentAmount")->shownText(), "US$38.50");

    // The reload is asked for before the payment succeeds and answered after it. The shop still
    // calls the order unpaid, as success is reported to the page directly, so taking over that
    // late answer would bring "Pay now" back.
    shop.hold(customer("orderInfo"));
    page->redrawIt();
    app.settle();
    page->onPaymentSuccess({});
    shop.recover();
    clock.advance(1);
    EXPECT_TRUE(app.sees(text("VIEW.ORDER.LIST")));
    EXPECT_FALSE(app.find("Pay now"));
}

TEST_F(OrderDetail, AnOrderIsPaidOnceSheHasSeenWhereItGoesHoweverTheShopWritesThat) {
    start();
    kits.always("card.deviceData", "x");
    // One whole attempt to pay. The answer for the card form is set anew each time, while the
    // device data stands for the whole test.
    const auto pay = [this] {
        kits.answer("card.form", "nonce-" + QString::number(charges().size()));
        tap("Pay now");
        tap("Pay-credit");
        clock.advance(3);
    };
    app.open<OrderDetailViewController>(unpaid);
    // One field of the address changes per round while the page still shows the former one.
    // Payment must stop, charge nothing and show the new value; the next round then starts from a
    // page that is up to date.
    for (const auto& [field, value] : {std::pair("entry_lastname", "Berg"),
                                       {"entry_street_address", "3 Reef Road"},
                                       {"entry_state", "Nevada"},
                                       {"countries_name", "Canada"}}) {
        changeOrder(unpaid, [&](DemoOrder& order) { order.address.set(field, value); });
        pay();
        ASSERT_TRUE(app.sees(text("ORDER.CHANGED"))) << field;
        tap(text("OK"));
        EXPECT_TRUE(app.seesPart(value));
        EXPECT_TRUE(charges().isEmpty());
    }

    // Nothing has changed since she last saw the address, so the same steps now lead to a charge.
    pay();
    EXPECT_EQ(charges().size(), 1);

    changeOrder(unpaid, [](DemoOrder& order) {
        // Made unpaid again, so that a second payment can be tried with an address that is the
        // same but written differently.
        order.state = DemoOrder::State::Unpaid;
        order.address.remove("entry_street_address2");
    });
    Json inList = KQCloud::get(customer("orderInfo"), Json{{"orders_id", unpaid}}).result();
    // An absent second street line, a trailing space and a postcode given as a number must not
    // count as changes, or she would be stopped without a reason that she could see.
    inList.remove("delivery_street_address2").set("delivery_state", "Nevada ").set("delivery_postcode", 85004);
    app.open<OrderDetailViewController>(OrderRecord{inList});
    pay();
    EXPECT_EQ(charges().size(), 2);
}

TEST_F(OrderDetail, NothingIsSaidOfAnOrderThatTheShopDoesNotKnowWhileItHasEndedHerSession) {
    // With this setting the card form comes up with its own Cancel and Pay buttons, which the loop
    // taps, so acceptCard is not used.
    start({.settings = {{"kits.standIns", true}}});
    app.open<OrderDetailViewController>(unpaid);
    for (const char* button : {"Cancel", "Pay"}) {
        tap("Pay now");
        tap("Pay-credit");
        // The session ends while the card form is open. Neither button may then lead to the
        // message that there is no such order, as the cause is the session and not the order.
        shop.endSessions();
        tap(button);
        EXPECT_FALSE(app.sees("There is no such order.")) << button;
        clock.advance(11);
    }
    EXPECT_TRUE(app.sees(text("LABEL.SHOPCART.PAYSUCCESS")));
    EXPECT_EQ(charges().size(), 1);
}

TEST_F(OrderDetail, AnOrderWaitsForHerWhoDoesNotLogInAgainAtOnceOnItsPageAndInTheList) {
    start();
    app.open<MyOrdersViewController>();
    app.open<OrderDetailViewController>(unpaid);
    shop.endSessions();
    // Refusing the login keeps the app from getting a new session, so the question whether to log
    // in has to appear.
    shop.reply(UserHandler::loginPath, refusal("Wrong password"));
    // Reads the screen first and closes the question after that, so that the next attempt starts
    // on a clear page.
    const auto offersLogin = [this] {
        const bool isOffered = app.sees(text("SESSION.ENDED")) && !app.sees("There is no such order.");
        tap(text("CANCEL"));
        return isOffered;
    };
    // The second round shows that declining the login leaves the button working.
    for (int taps = 0; taps < 2; ++taps) {
        tap("Pay now");
        EXPECT_TRUE(offersLogin());
    }
    back();
    tap("Pay now");
    EXPECT_TRUE(offersLogin());
}

// By card the app misses the shop's answer, by Sofort the customer leaves before the way back from the bank ends.
TEST_F(OrderDetail, AnOrderWhosePaymentGotLostIsNotOfferedForPaymentAgain) {
    start();
    for (const QString& method : {"Pay-credit", "Pay-sofort"}) {
        SCOPED_TRACE(method.toStdString());
        // The first round ends with a charge, so the order has to be made payable again for the
        // second method.
        changeOrder(unpaid, [](DemoOrder& order) { order.state = DemoOrder::State::Unpaid; });
        app.open<MyOrdersViewController>();
        Json record = KQCloud::get(customer("orderInfo"), Json{{"orders_id", unpaid}}).result();
        record.set("payment_method", QStringList{"braintree", "sofort"});
        app.open<OrderDetailViewController>(OrderRecord{record});
        // Cut short, the shop does its work but its answer is lost; held, the answer does not come
        // yet. Both are set in each round, though a card payment meets the first and Sofort the
        // second.
        shop.cutShort(customer("braintreeRepay"));
        shop.hold("/index.php?com=shopcart&t=providerReturn");
        acceptCard();
        tap("Pay now");
        tap(method);
        app.waitForScreens();
        if (method == u"Pay-sofort") {
            app.web().click("#pay");
            app.tap("TopBackBtn");
            app.tap(text("YES"));
        } else {
            EXPECT_TRUE(app.sees(text("PAY.IN.DOUBT")));
            app.tap(text("OK"));
        }
        app.waitForScreens();

        EXPECT_FALSE(app.find("Pay now"));
        // The list behind the page was opened while the order was still unpaid, and must have
        // learned of the payment too.
        app.swipeBack();
        EXPECT_FALSE(app.find("Pay now"));
        shop.recover();
    }
    // One charge per method: both payments did reach the shop, which is why offering them again
    // would have charged her twice.
    EXPECT_EQ(charges().size(), 2);
}

TEST_F(OrderDetail, WhoeverHasChosenABoletoIsToldToPayIt) {
    start();
    Json record = KQCloud::get(customer("orderInfo"), Json{{"orders_id", unpaid}}).result();
    record.set("payment_method", QStringList{"ocean_boleto"});
    app.open<OrderDetailViewController>(OrderRecord{record});
    tap("Pay now");
    tap("Pay-boleto");
    // A boleto is a slip that is paid later, so finishing the bank's page does not settle the
    // order, and she still has to be told to pay.
    app.web().click("#pay");
    app.waitForScreens();
    EXPECT_TRUE(app.seesPart("Pague agora seu Boleto"));
}

TEST_F(OrderDetail, WhileAnOrderIsBeingChargedItIsNotRemovedAndTheListIsTheShopsOwn) {
    start();
    app.open<MyOrdersViewController>();
    tap(unpaid);
    acceptCard();
    // Keeps the charge under way for the rest of the test, as nothing releases it.
    shop.hold(customer("braintreeRepay"));
    tap("Pay now");
    tap("Pay-credit");
    app.tap("TopBackBtn");
    app.waitForScreens();
    app.tap(text("OK"));
    EXPECT_FALSE(app.find("Pay now"));

    // For as long as the shop has not charged it.
    changeOrder(unpaid, [](DemoOrder& order) { order.state = DemoOrder::State::Unpaid; });
    app.open<OrderDetailViewController>(unpaid);
    tap("Remove");
    EXPECT_TRUE(app.sees(text("VERIFY.PAYMENT")));
    EXPECT_FALSE(app.find("Delete"));

    constexpr double untilGivenUp = 121;
    // Time alone ends the wait here. Before that, "Remove" brings the notice without a choice to
    // delete; afterwards the choice is back.
    clock.advance(untilGivenUp);
    app.tap(text("OK"));
    tap("Remove");
    EXPECT_TRUE(app.find("Delete"));
}

TEST_F(OrderDetail, AnOrderIsNotRemovedWhileTheShopIsAskedForTheLastTimeBeforeItIsPaid) {
    start();
    acceptCard();
    // Stops the payment just before its final look at the order, which leaves time to open the
    // page a second time.
    kits.hold("card.deviceData");
    app.open<OrderDetailViewController>(unpaid);
    tap("Pay now");
    tap("Pay-credit");
    app.open<OrderDetailViewController>(unpaid);
    // Held only now, because the page opened above needed the same request. Once the device data
    // is released, the payment waits for this answer: the charge has not been sent, and yet
    // removal must already be barred.
    shop.hold(customer("orderInfo"));
    kits.release("card.deviceData");
    tap("Remove");
    EXPECT_TRUE(app.sees(text("VERIFY.PAYMENT")));
    EXPECT_FALSE(app.find("Delete"));
    EXPECT_TRUE(shop.requests(customer("braintreeRepay")).isEmpty());
}

TEST_F(OrderDetail, EachAmountHasItsLineAndOnlyZeroIsFree) {
    start();
    // The formatted amounts are numbered in the order in which their lines should appear. The list
    // of expected lines starts with the payment method, so its size is 1 when the subtotal is
    // added and gives "$1", then "$2" and so on.
    show(R"({"payment_name": "Cash", "format_sub_total": "$1", "format_cod_fee": "$2", "ship_total": "0.50",
        "format_ship_total": "$3", "coupon_discount": "0.01", "format_coupon_discount": "$4", "gift_discount": -0.5,
        "format_gift_discount": "$5", "dropship_discount": "0.2", "format_dropship_discount": "$6",
        "format_accessories_discount": "$7", "format_points_discount": "$8", "format_wholesale_discount": "$9",
        "format_insurance_total": "$10", "tariff_insurance_total": 0.5, "format_tariff_insurance_total": "$11",
        "format_total": "$12", "items": [{"format_final_price": "$13", "products_quantity": 14}]})");
    QStringList lines{"Payment method: Cash"};
    for (const char* key : {"ORDER.SUBTOTAL", "LABEL.COD.TOTAL", "SHIPPING.FEE", "COUPON.DISCOUNT",
                            "GIFT.CARD.DISCOUNT", "DROPSHIP.DISCOUNT", "ACCESSORIES.DISCOUNT", "KQ.POINTS.DISCOUNT",
                            "WHOLESALE.DISCOUNT", "INSURANCE", "TARI.INSURANCE", "ORDER.GRAND.TOTAL"})
        lines.append(text(key) + ": $" + QString::number(lines.size()));
    EXPECT_EQ(amountLines(), lines);
    EXPECT_TRUE(app.sees("$13") && app.sees("X 14"));

    // Here a line is dropped for a zero, an empty string, an absent or null value and a negative
    // tariff insurance. Shipping alone keeps its line at zero and calls it free.
    show(R"({"format_sub_total": "$1", "ship_total": "0.00", "format_ship_total": "$3", "coupon_discount": "0",
        "format_coupon_discount": "$4", "format_gift_discount": "$5", "dropship_discount": "", "format_cod_fee": null,
        "format_dropship_discount": "$6", "tariff_insurance_total": -1, "format_tariff_insurance_total": "$11",
        "format_total": "$12", "parcelas": []})");
    EXPECT_THAT(amountLines(), ElementsAre("Subtotal: $1", "Shipping fee: Free shipping", "Grand total: $12"));
    EXPECT_FALSE(app.find("OrderInstalments"));

    // A value that cannot be read as a number is not zero: shipping must not be called free, and
    // the insurance that was charged must not vanish.
    show(R"({"format_sub_total": "$1", "ship_total": {"cents": 50}, "format_ship_total": "$3",
        "tariff_insurance_total": "$0.50", "format_tariff_insurance_total": "$11", "format_total": "$12"})");
    EXPECT_THAT(amountLines(),
                ElementsAre("Subtotal: $1", "Shipping fee: $3", "Tariff insurance: $11", "Grand total: $12"));
}

TEST_F(OrderDetail, InstalmentsLinkTheOtherOrders) {
    const QString plan = "3x de R$10(R$31)", named = plan + "Este valor inclui o(s) pedido(s)  ";
    const QString tax = "(Taxa IOF não incluída neste valor total.)";
    // Without other orders the message is ignored. With them, a message replaces the standard
    // text, and numbers are linked as whole numbers: "12" is not linked inside "123" or "4123",
    // and listing it twice does no harm.
    const std::tuple<QStringList, QString, QString> cases[] = {
        {{}, "Pedido 12", plan + tax},
        {{"12"}, "", named + "[12] " + tax},
        {{"12", "7"}, "", named + "[12],[7]. " + tax},
        {{"12", "123", "12"}, "Pedidos 123, 12 e 4123.", "Pedidos [123], [12] e 4123."}};
    for (const auto& [ids, message, expected] : cases) {
        QString html = OrderTotalsSection::instalmentText({{"installment", "3x"},
                                                           {"avg_amount", "R$10"},
                                                           {"total_amount", "R$31"},
                                                           {"split_orders_ids", ids},
                                                           {"parcelasMessage", message}});
        // Turns each link into "[number]" for comparison. The \1 demands that the link's text
        // equals the number in its address, so a link to a wrong order stays as it is and fails.
        EXPECT_EQ(html.replace(QRegularExpression(R"re(<a href="(\d+)">\1</a>)re"), "[\\1]"), expected);
    }

    start();
    // The message consists of the number alone, so the link begins at the left edge, where the tap
    // below lands.
    show(R"({"parcelas": {"split_orders_ids": ["52010009"], "parcelasMessage": "52010009"}})");
    app.scrollToEnd("OrderSections");
    app.tapAt(app.find("OrderInstalments")->convert(QPointF(10, 8)));
    app.waitForScreens();
    EXPECT_EQ(valueOf("LABEL.SUB.ORDER.NO") + u' ' + valueOf("ORDERS.PARENT.NO"), "52010009 52009990");
}

TEST_F(OrderDetail, WhatTheRecordLacksIsLeftOutAndItsNumbersAreCopied) {
    start();
    // Numbers may come as numbers or as strings. Of the two entries with status 3 the first one
    // gives the shipping date, hence "b c" and not "d", and a city alone is not shown as an
    // address.
    show(R"({"orders_id": 77, "delivery_city": "Rome", "track_number": "T1", "status_historys": [
        {"status": "2", "date": "a"}, {"status": 3, "date": "b", "time": "c"}, {"status": "3", "date": "d"}]})");
    EXPECT_THAT((QStringList{valueOf("ORDER.NO"), valueOf("ORDERS.PARENT.NO"), valueOf("ORDER.DATE"),
                             valueOf("ORDER.TRACKNO"), valueOf("ORDER.DETAIL.SHIPPED.DATE")}),
                ElementsAre("77", "-", "-", "Not available", "b c"));
    EXPECT_FALSE(app.seesPart("Rome"));

    const auto heard = make<Heard>(QStringList{Notify::copiedOrderId.name});
    // An order keeps its address when the customer's default changes.
    const Json toGermany{{"addr_id", DemoAddressBook::inGermany}};
    ASSERT_TRUE(KQCloud::get(customer("setDefaultAddressBook"), toGermany).isOK());
    app.open<OrderDetailViewController>(onItsWay);
    EXPECT_TRUE(app.find("Mia Walker\n48 Maple Avenue,Apt 7,Phoenix,Arizona,United States,85004"));
    // Tapping the label copies the order's number and announces it; "(Copy)" further down copies
    // the tracking number.
    tap("Order no.:");
    EXPECT_EQ(Pasteboard::text(), onItsWay);
    EXPECT_EQ(heard->payloads.value(0).json(), onItsWay);
    tap("(Copy)");
    EXPECT_EQ(Pasteboard::text(), "KB520100024CN");
}

TEST_F(OrderDetail, ADeliveryIsOfferedNoMoreAfterALostAnswerOrOneThatWasNotWaitedFor) {
    start();
    const auto heard = make<Heard>(QStringList{Notify::orderChanged.name});
    const QString feedback = customer("subShippedFeedback");
    for (const char* order : {onItsWay, inInstalments}) {
        app.open<OrderDetailViewController>(order);
        tap("Confirm delivery");
        giveStars(4);
        tap(text("NOT.SATI.REASON.1"));
        // The first answer is lost, the second is late and she leaves before it arrives. Comparing
        // pointers is enough, because the loop runs over these very constants.
        order == onItsWay ? shop.cutShort(feedback) : shop.hold(feedback);
        tap("ConfirmDelivery");
        if (order != onItsWay) app.swipeBack();
        shop.recover();
        app.settle();
        // In both cases the page behind the form has to show the delivery as confirmed, or she
        // would be asked for it again.
        EXPECT_EQ(valueOf("CONFIRM.DELIVERY"), "2017-03-15") << order;
        EXPECT_FALSE(app.find("Confirm delivery")) << order;
        clock.advance(5);
    }
    EXPECT_TRUE(app.sees("Thank you for letting us know."));
    EXPECT_EQ(heard->names.size(), 4);
}

TEST_F(OrderDetail, AfterARemovalOrRefundWhoseAnswerIsLostTheListShowsWhatHolds) {
    start();
    app.open<MyOrdersViewController>();
    const struct {
        const char *order, *button, *choice, *path;
    } changes[] = {{received, "Remove", "Delete", "removeOrders"},
                   {paid, "Request refund", "Ordered by mistake", "oaApplyRefundSubmit"}};
    for (const auto& [order, button, choice, path] : changes) {
        app.open<OrderDetailViewController>(order);
        // The shop carries out the change but its answer never arrives, so the app cannot rely on
        // a success to update the list.
        shop.cutShort(customer(path));
        tap(button);
        tap(choice);
        back();
        // A removed order is gone from the list, while a refunded one stays and merely loses its
        // button.
        EXPECT_FALSE(app.find(order == received ? order : button)) << path;
    }
}

TEST_F(OrderDetail, OnlyTheShopsOwnHostIsAskedForTracking) {
    start();
    // The second address names the shop's host in its query only. The host itself has to be
    // compared; a search through the whole address would take the carrier for the shop and open
    // the wrong screen.
    const std::pair<const char*, const char*> cases[] = {
        {"http://www.shop.example/track?n=1", "TrackInfoViewController"},
        {"http://track.carrier.example/parcel?from=www.shop.example", "WebViewController"}};
    for (const auto& [address, screen] : cases) {
        app.open<OrderDetailViewController>(OrderRecord{{{"track_url", address}, {"track_number", "T1"}}});
        tap("T1");
        EXPECT_EQ(screenName(), screen);
    }
}

TEST_F(OrderDetail, RefusalsLeaveTheOrderAndARefundShowsASecondLater) {
    start();
    const auto heard = make<Heard>(QStringList{Notify::orderChanged.name, Notify::orderDelete.name});
    app.open<OrderDetailViewController>("404");
    EXPECT_TRUE(app.sees("There is no such order."));
    EXPECT_FALSE(app.find("Remove"));

    // Paid elsewhere while its page was open.
    app.open<OrderDetailViewController>(unpaid);
    // The open page still believes the order unpaid and offers to remove it, so it is up to the
    // shop to refuse.
    changeOrder(unpaid, [](DemoOrder& order) { order.state = DemoOrder::State::Paid; });
    tap("Remove");
    tap("Delete");
    EXPECT_TRUE(app.sees("This order is still on its way."));

    for (const char* running : {onItsWay, paid}) {
        app.open<OrderDetailViewController>(running);
        EXPECT_FALSE(app.find("Remove")) << running;
    }
    const int score = valueScore();
    shop.reply(customer("oaApplyRefundSubmit"), refusal("Too late"));
    // The reload after the refusal fails as well, and the page must keep what it has: "Request
    // refund" is tapped again below.
    shop.fail(customer("orderInfo"), 503);
    tap("Request refund");
    tap("Ordered by mistake");
    // The score falls by 5 although the shop refused: asking for the refund is what counts.
    EXPECT_EQ(valueScore(), score - 5);
    EXPECT_EQ(shop.requests(customer("orderInfo") + "&orders_id=" + paid).count(), 2);
    EXPECT_THAT(heard->names, ElementsAre());

    shop.recover();
    tap("Request refund");
    tap("Ordered by mistake");
    // The refusal was not announced, as nothing had changed; the accepted refund is, at once.
    EXPECT_THAT(heard->names, ElementsAre(Notify::orderChanged.name));
    // The page itself follows a second later, so the button is still there until the clock has
    // moved.
    EXPECT_TRUE(app.find("Request refund"));
    clock.advance(1);
    EXPECT_TRUE(app.sees("Refund under way"));
}

TEST_F(OrderDetail, EachProductOffersTheReviewsThatItAllows) {
    start();
    // "Grey" allows neither kind of review, "Text" a written one and "Film" a video. The flags
    // come once as a string and once as a number, and both must count.
    show(R"({"items": [{"products_name": "Grey", "products_id": "1001"}, {"products_name": "Text", "write_review": "1"},
        {"products_name": "Film", "write_video": 1}]})");
    const auto offered = [&](const char* name) {
        tap(app.find(name)->superview()->subviews().at(5));
        return app.texts().filter(QRegularExpression("Write a review|Post a video"));
    };
    EXPECT_THAT(offered("Grey"), ElementsAre());
    // With nothing to offer, the tap opens neither a menu nor another screen.
    EXPECT_EQ(screenName(), "OrderDetailViewController");
    EXPECT_THAT(offered("Film"), ElementsAre("Post a video"));
    tap("Cancel");
    EXPECT_THAT(offered("Text"), ElementsAre("Write a review"));
    tap("Write a review");
    const auto form = app.top<ProdReviewPostViewController>();
    ASSERT_TRUE(form);
    back();
    const auto heard = make<Heard>(QStringList{Notify::orderChanged.name});
    // The form was left before its review was posted. The order must hear of it all the same, and
    // just once.
    form->onPosted();
    clock.advance(1);
    EXPECT_EQ(heard->names.size(), 1);
    tap("Grey");
    EXPECT_EQ(screenName(), "ProdDetailNewViewController");
}

// Runs once per language, given as the parameter. The parameter is also part of a picture's name,
// so that the languages do not overwrite each other's pictures.
class OrderPictures : public OrderDetail, public testing::WithParamInterface<const char*> {
protected:
    // Names of products may end in "…".
    void look(const QString& name) {
        clock.advance(1);
        app.keepPicture(name + u'-' + GetParam());
        for (const QString& cut : cutOffTexts()) EXPECT_GT(cut.size(), 80) << qPrintable(name + ": " + cut);
    }
};

TEST_P(OrderPictures, NothingIsCutOffAndEveryButtonCanBeReached) {
    // Three parcels with long names make the list of shipments as crowded as it gets in this test.
    changeOrder(onItsWay, [](DemoOrder& order) {
        order.shipments = {{"CN", "Expedited Shipping"}, {"UK", "Local Parcel"}, {"USA", "Overnight Courier"}};
    });
    start({.userDefaults = {{UserKey::language, GetParam()}}});
    app.open<MyOrdersViewController>();
    look("list");
    tap(text("PAGE.TITLE.MYORDERS"));
    look("menu");
    app.open<MyOrdersViewController>("3");
    look("shipped");
    app.open<OrderDetailViewController>(inInstalments);
    look("order");
    app.scrollToEnd("OrderSections");
    look("totals");
    app.open<OrderDetailViewController>(onItsWay);
    tap("Value-SHIPPING.METHOD");
    look("parcels");
    tap(text("TRACK"));
    tap("TrackSummary");
    tap(text("ORIGIN.COUNTRY"));
    look("tracking");
    // This screen is made by its registered name and pushed directly, without going through the
    // menu.
    IContext::getCtx()->rootNavController->push(makeScreen("MyPreordersViewController"), false);
    look("alerts");
    tap(app.find("PreorderTabs")->subviews().last());
    look("preorders");

    // One record that meets the conditions for several buttons at once, so that they have to share
    // the space.
    show(R"({"repay": 1, "refund": {"refund_cause": {}}, "orders_status_id": 3, "track_url": "u",
        "track_number": "9400111899223197428490US", "delivery_order_id": "D"})");
    look("buttons");
    tap(text("CONFIRM.DELIVERY"));
    app.tapAt(app.find("ServiceStars")->convert(QPointF(60, 10)));
    look("confirm");
}

// English for comparison, German for its long words and Arabic because it runs from right to left.
INSTANTIATE_TEST_SUITE_P(In, OrderPictures, testing::Values("en-GB", "de-DE", "ar-AR"));

}  // namespace
