/*
 * Drives the list of a customer's orders through its screens against a demo shop, with a clock
 * that the tests move by hand. Shop answers are replaced, held back or made to fail; then a tap, a
 * scroll or a notification follows, and the rows, the status menu and the requests received by the
 * shop are compared. Two tests go without the list and check the button rules and the row layout
 * directly. An answer has to be set up before the step that asks for it.
 */
#include "orders/list/my_order_table_view_cell.h"
#include "orders/list/order_row_layout.h"
#include "orders/list/orders_table_view.h"
#include "tests/orders/orders_test.h"

using testing::ElementsAre;

namespace {

// Its number tells how many products it has, what each costs, and its total.
Json rowOf(int number, const Json& changes = Json::dict()) {
    // The remainder by 3 sets the number of items. Order 1001 leaves 2, so it gets three items at
    // $1001.00, $1001.01 and $1001.02 in quantities 2, 3 and 4, and the total $1001.99.
    Json items = Json::list();
    for (int item = 0; item <= number % 3; ++item)
        items.append({{"products_name", "Lamp"},
                      {"format_final_price", format("$%i.0%i", number, item)},
                      {"products_quantity", item + 2}});
    Json order{{"orders_id", number}, {"format_total", format("$%i.99", number)}, {"items", items}};
    return {{"orders_id", number}, {"orderInfo", order.merge(changes)}};
}

Json pageOf(int first, int count) {
    Json rows = Json::list();
    // Odd numbers get repay 1 and even ones 0, so two neighbouring rows differ in their pay
    // button.
    for (int number = first; number < first + count; ++number) rows.append(rowOf(number, {{"repay", number % 2}}));
    return success(rows);
}

// The status matters as much as the other fields: with status 2 the same tracking and delivery
// fields bring no button. Together these fields give four buttons.
const Json everyButton{{"repay", 1},
                       {"refund", Json{{"refund_cause", Json{{"1", "Late"}}}}},
                       {"orders_status_id", 3},
                       {"track_url", "https://a.example"},
                       {"delivery_order_id", "D1"}};

class OrderList : public OrdersTest {
protected:
    const QString list = customer("orderListAndDetail");

    void open(const QString& statusId = {}) {
        start();
        app.open<MyOrdersViewController>(statusId);
    }
    Ref<OrdersTableView> table() { return app.find<OrdersTableView>("OrderList"); }
    // Reads the records behind the table, so rows that are scrolled out of sight count too.
    QStringList listed() {
        QStringList ids;
        for (const Ref<Record>& row : table()->rows()->records) ids.append(row->json.safeString("orders_id"));
        return ids;
    }
    // Lists only the parameters that the request carries, in the fixed order page, status,
    // keyword. "page=1" alone therefore shows that no filter was sent.
    QString lastAsked() {
        const DemoRequest request = shop.requests(list).last();
        QStringList parts;
        for (const char* name : {"page", "status", "keyword"})
            if (request.has(name)) parts.append(name + (u'=' + request.param(name)));
        return parts.join(u' ');
    }
    // Leaves the menu open, so that a test can go on by tapping an entry. Entries are told from
    // other texts by the count at their end, as in "Shipped (4)"; without a menu the result is
    // empty.
    QStringList menuOf(const QString& title) {
        tap(title);
        return app.texts().filter(QRegularExpression(R"( \(\d+\)$)"));
    }
};

TEST_F(OrderList, AStateGivesItsButtons) {
    start();
    // A refund cause wins over button_title, which is the caption only when no cause is given. A
    // refund that is not an object gives no button. The status may be text or a number, and a
    // receive_date takes away the confirmation but leaves the tracking.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"orders_status_id": 1, "repay": "0"})", ""},
        {R"({"repay": "1", "refund": {"refund_cause": {"1": "x"}, "button_title": "Wait"}})", "Pay now,Request refund"},
        {R"({"refund": {"button_title": "Wait"}})", "Wait"},
        {R"({"refund": {"button_title": ""}})", ""},
        {R"({"refund": "yes"})", ""},
        {R"({"orders_status_id": "3", "track_url": "u", "delivery_order_id": "D"})", "Track,Confirm delivery"},
        {R"({"orders_status_id": 3, "track_url": "u", "delivery_order_id": "D", "receive_date": "x"})", "Track"},
        {R"({"orders_status_id": 3, "track_url": null, "delivery_order_id": 7})", "Confirm delivery"},
        {R"({"orders_status_id": 2, "track_url": "u", "delivery_order_id": "D"})", ""}};
    for (const auto& [record, expected] : cases) {
        QStringList titles;
        for (const OrderButton& button : OrderButton::allOf({Json::parse(record)})) titles.append(button.title);
        EXPECT_EQ(titles.join(u','), expected) << record;
    }
}

TEST_F(OrderList, NoButtonCoversAnotherOrTheTotalOrLeavesItsRow) {
    start();
    for (const char* language : {"en-GB", "de-DE", "ru-RU", "fr-FR"}) {
        KQLanguage::setLanguage(language);
        for (const double width : {240, 320, 375}) {
            const OrderRowLayout layout(rowOf(1234567, everyButton), true, width);
            // Without this check a layout that lost a button would pass, as the loop looks only at
            // the frames it finds.
            ASSERT_EQ(layout.buttons.size(), 4);
            // Each frame is added after its own check, so a button is compared with the total, its
            // caption and the buttons before it, and no frame is compared with itself.
            QList<QRectF> taken{layout.totalCaption, layout.total};
            for (const auto& [button, frame] : layout.buttons) {
                EXPECT_TRUE(QRectF(0, 0, width, layout.bandTop).contains(frame)) << language << width;
                for (const QRectF& other : taken) EXPECT_FALSE(frame.intersects(other)) << language << width;
                taken.append(frame);
            }
        }
    }
}

TEST_F(OrderList, StatusAndKeywordUndoEachOtherAndHoldForLaterPages) {
    open("3");
    EXPECT_THAT(listed(), ElementsAre(onItsWay, "52010009", inInstalments, received));
    EXPECT_FALSE(app.sees("Status:"));
    app.scrollToEnd("OrderList");
    EXPECT_EQ(lastAsked(), "page=2 status=3");

    app.type(text("SKU.ORDER.TRACK.PID"), "1023\n");
    clock.advance(0.6);
    EXPECT_THAT(listed(), ElementsAre(unpaid));
    EXPECT_TRUE(app.sees("My Orders") && app.sees("Status:"));
    app.scrollToEnd("OrderList");
    // The keyword has replaced status 3 for later pages as well; sending both would narrow the
    // search to shipped orders.
    EXPECT_EQ(lastAsked(), "page=2 keyword=1023");

    // The counts cover all her orders, not just the one found: 1 + 2 + 4 + 1 + 1 = 9.
    EXPECT_THAT(menuOf("My Orders"), ElementsAre("All (9)", "Payment pending (1)", "Processing (2)", "Shipped (4)",
                                                 "Cancelled (1)", "Refunded (1)"));
    tap("Processing (2)");
    EXPECT_EQ(lastAsked(), "page=1 status=2");
    EXPECT_FALSE(app.sees("1023"));
    tap("Processing");
    tap("All (9)");
    EXPECT_EQ(lastAsked(), "page=1");
    EXPECT_TRUE(app.sees("My Orders"));
}

TEST_F(OrderList, AFailedPageIsAskedAgainAndALateOneOfAnotherFilterIsDropped) {
    open();
    shop.fail(list, 503);
    app.scrollToEnd("OrderList");
    shop.recover();
    shop.reply(list + "&page=2", pageOf(70, 2));
    // Held after the reply is set, so orders 70 and 71 are still on their way when the filter
    // changes. Their late arrival must not add them to the cancelled orders.
    shop.hold(list + "&page=2");
    app.scrollToEnd("OrderList");
    // One request failed and one is being held: a failed page does not count as loaded.
    EXPECT_EQ(shop.requests(list + "&page=2").count(), 2);

    tap("My Orders");
    tap("Cancelled (1)");
    shop.recover();
    app.settle();
    EXPECT_THAT(listed(), ElementsAre(cancelled));
}

TEST_F(OrderList, AReloadShowsAllOrdersOnceWithOneMenuOrNone) {
    open("2");
    // The second reload starts before the first has been waited for. If both answers were added,
    // orders would be listed twice. Nine rows also show that a reload drops the status 2 of the
    // opening.
    Notifications::post(Notify::orderListReload);
    Notifications::post(Notify::orderListReload);
    clock.advance(1);
    EXPECT_EQ(listed().size(), 9);
    // Only the opening tells the push service.
    EXPECT_EQ(std::ranges::count(kits.asked("oneSignal.sendTags"), Json{{"orders", "9"}}), 1);
    EXPECT_EQ(menuOf("My Orders").size(), 6);
    tap("Shipped (4)");

    // Meanwhile no order offers once more what has just been done.
    shop.hold(list);
    Notifications::post(Notify::orderListReload);
    EXPECT_EQ(listed(), QStringList());
    shop.recover();
    clock.advance(1);
    EXPECT_EQ(listed().size(), 9);

    shop.fail(list, 503);
    Notifications::post(Notify::orderListReload);
    clock.advance(2);
    EXPECT_THAT(menuOf("My Orders"), ElementsAre());
    EXPECT_FALSE(app.find("OrderStatusArrow"));
    EXPECT_TRUE(app.sees(text("RELOAD")));
}

TEST_F(OrderList, APullShowsTheOrdersAndTheirCountsAsTheShopHasThem) {
    open("2");
    changeOrder(paid, [](DemoOrder& order) { order.state = DemoOrder::State::Shipped; });
    // Unlike the reload notification, a pull keeps the chosen status. The moved order leaves the
    // rows, and the counts follow: Processing falls from 2 to 1 and Shipped rises from 4 to 5.
    app.pull("OrderList");
    clock.advance(1);
    EXPECT_THAT(listed(), ElementsAre("52010005"));
    const auto counts =
        ElementsAre("All (9)", "Payment pending (1)", "Processing (1)", "Shipped (5)", "Cancelled (1)", "Refunded (1)");
    EXPECT_THAT(menuOf("Processing"), counts);
    tap("Processing (1)");

    shop.fail(list, 503);
    app.pull("OrderList");
    clock.advance(1);
    // A failed pull keeps the old rows and counts, whereas a failed reload leaves neither.
    EXPECT_THAT(listed(), ElementsAre("52010005"));
    EXPECT_THAT(menuOf("Processing"), counts);
    shop.recover();
    tap("Processing (1)");
    clock.advance(1);

    // Without the last of a status the page would read as if she had no orders.
    changeOrder("52010005", [](DemoOrder& order) { order.state = DemoOrder::State::Shipped; });
    app.pull("OrderList");
    clock.advance(1);
    EXPECT_EQ(listed().size(), 9);
    EXPECT_THAT(menuOf(text("PAGE.TITLE.MYORDERS")), testing::Contains("Shipped (6)"));
}

TEST_F(OrderList, CountsThatAreTooLargeToAddStopAtTheLargest) {
    // 2000000000 + 1000000000 is 3000000000, more than the 2147483647 that a signed 32-bit integer
    // can hold, so the sum stops there. "All" is the sum of the statuses and not the count of 1
    // that the same answer carries.
    const Json counts = Json::parse(R"([{"status_name": "Shipped", "count": 2000000000},
                                        {"status_name": "Refunded", "count": 1000000000}])");
    shop.reply(list, pageOf(1, 1).set("countInfo", counts).set("count", 1));
    open();
    EXPECT_THAT(menuOf("My Orders"), ElementsAre("All (2147483647)", "Shipped (2000000000)", "Refunded (1000000000)"));
}

TEST_F(OrderList, ARemovedOrderLeavesListAndCountsWithoutARequestAlsoWhenItsPageWasLeft) {
    open();
    tap(unpaid);
    tap("Remove");
    tap("Cancel");
    EXPECT_EQ(shop.requests(customer("removeOrders")).count(), 0);
    tap("Remove");
    tap("Delete");
    clock.advance(3);
    EXPECT_EQ(screenName(), "MyOrdersViewController");

    app.open<OrderDetailViewController>(received);
    // Keeps the removal unanswered while she swipes back, so the answer comes when the order's
    // page has been left.
    shop.hold(customer("removeOrders"));
    tap("Remove");
    tap("Delete");
    app.swipeBack();
    shop.recover();
    clock.advance(3);

    EXPECT_EQ(screenName(), "MyOrdersViewController");
    EXPECT_EQ(listed().size(), 7);
    EXPECT_FALSE(listed().contains(unpaid) || listed().contains(received));
    // The counts are adjusted without asking the shop: Shipped falls from 4 to 3, and the pending
    // payment falls from 1 to 0 and loses its entry.
    EXPECT_THAT(menuOf("My Orders"),
                ElementsAre("All (7)", "Processing (2)", "Shipped (3)", "Cancelled (1)", "Refunded (1)"));
    EXPECT_EQ(shop.requests(list).count(), 1);
}

TEST_F(OrderList, AfterARemovalTheOrderThatMovedUpAPageIsListedToo) {
    shop.reply(list + "&page=1", pageOf(1, 10));
    shop.reply(list + "&page=2", pageOf(11, 10));
    open();
    Notifications::post(Notify::orderDelete, Json{{"orders_id", 3}});
    // Index 2 is the third row, order 3. Without it order 11 moves up to page 1 and page 2 starts
    // at 12, so going straight on to page 2 would skip 11. Adding page 1 whole would list its
    // other orders twice.
    shop.reply(list + "&page=1", success(pageOf(1, 11).rows().removeAt(2)));
    shop.reply(list + "&page=2", pageOf(12, 10));
    clock.advance(1);
    app.scrollToEnd("OrderList");
    app.scrollToEnd("OrderList");
    EXPECT_EQ(listed(), QString("1 2 4 5 6 7 8 9 10 11 12 13 14 15 16 17 18 19 20 21").split(u' '));
}

TEST_F(OrderList, ARefundThatIsAcceptedShowsInItsRowAndTheListStaysWhereItWas) {
    open();
    shop.reply(customer("oaApplyRefundSubmit"), refusal("Too late"));
    tap("Request refund");
    tap("Wrong address");
    EXPECT_TRUE(app.sees("Too late"));
    EXPECT_EQ(shop.requests(list).count(), 1);

    shop.recover();
    const double place = 40;
    table()->setContentOffset({0, place});
    tap("Request refund");
    tap("Wrong address");
    // Used for reading here: the lambda changes nothing and checks that the shop has stored the
    // key of the chosen cause.
    changeOrder(paid, [](DemoOrder& order) { EXPECT_EQ(order.refundReason, "7"); });
    EXPECT_EQ(table()->contentOffset().y(), place);
    EXPECT_EQ(listed().size(), 9);
    EXPECT_FALSE(app.find("Request refund"));
    tap("Refund under way");
    EXPECT_EQ(screenName(), "MyOrdersViewController");
}

TEST_F(OrderList, SheMayLeaveItBeforeARefundIsAnsweredAndHearsTheAnswer) {
    open();
    shop.reply(customer("oaApplyRefundSubmit"), refusal("Too late"));
    shop.hold(customer("oaApplyRefundSubmit"));
    tap("Request refund");
    tap("Wrong address");
    tap("TopBackBtn");
    EXPECT_EQ(screenName(), "HomeViewController");
    // The overlay has to go with the page, though the request is still unanswered.
    EXPECT_FALSE(app.find("ProgressOverlay"));
    shop.recover();
    EXPECT_TRUE(app.sees("Too late"));
}

TEST_F(OrderList, WithoutAConnectionTheListStaysBelowAnOrder) {
    open();
    shop.drop("*");
    tap(received);
    // She comes back to the order from the page of its product.
    tap("Mug");
    app.swipeBack();
    app.swipeBack();
    clock.advance(1);
    EXPECT_EQ(screenName(), "MyOrdersViewController");
    EXPECT_EQ(listed().size(), 9);
}

TEST_F(OrderList, AnOrderThatIsReadAloneDoesNotUndoALaterLoadOfAll) {
    open();
    const QString alone = list + "&keyword=" + paid;
    // The single read is asked first and answered last, after the reload has brought the newer
    // state. Taking the late answer could bring back the refund button.
    shop.hold(alone);
    Notifications::post(Notify::orderChanged, paid);
    app.settle();
    changeOrder(paid, [](DemoOrder& order) { order.refundReason = "7"; });
    Notifications::post(Notify::orderListReload);
    clock.advance(1);
    shop.release(alone);
    app.settle();
    EXPECT_EQ(listed().size(), 9);
    EXPECT_FALSE(app.find("Request refund"));
}

TEST_F(OrderList, ARowOpensItsProductAndTracksAndConfirmsItsOwnParcel) {
    open("3");
    tap("OrderItemPicture");
    EXPECT_EQ(shop.requests("/cdn.html?com=detail&t=getDetailCDN").last().param("pid"), "1007");
    app.open<MyOrdersViewController>("3");
    tap("Track");
    EXPECT_EQ(shop.requests("shipment", "track").last().param("number"), "KB520100024CN");
    app.swipeBack();

    tap("Confirm delivery");
    giveStars(5);
    tap("ConfirmDelivery");
    changeOrder(onItsWay, [](DemoOrder& order) { EXPECT_EQ(order.state, DemoOrder::State::Delivered); });
    EXPECT_EQ(screenName(), "MyOrdersViewController");
    // After the confirmation only this order is read again, with its id as the keyword, and not
    // the whole list.
    EXPECT_EQ(lastAsked(), QString("page=1 keyword=") + onItsWay);
}

TEST_F(OrderList, AThousandOrdersShareAFewCellsThatShowNothingOfTheOrderBefore) {
    shop.reply(list, pageOf(1000, 1000));
    open();
    QSet<View*> cells;
    // Near and far jumps pass cells between orders of different length: 1001 has three items, 1002
    // one and 1003 two.
    for (int index : {1, 2, 3, 500, 501, 502, 996, 4}) {
        table()->scrollToRow({0, index}, ScrollPosition::Top, false);
        app.settle();
        const int number = 1000 + index;
        // The view around the order's number bounds the search, so texts of neighbouring rows on
        // the screen are left out.
        const Ref<View> content = app.find(QString::number(number))->superview();
        QStringList shown;
        for (const Sight::Item& item : Sight().items) {
            if (item.view.as<MyOrderTableViewCell>()) cells.insert(item.view.get());
            if (item.view->isInside(content)) shown.append(item.view->shownText());
        }
        QStringList amounts;
        for (int item = 0; item <= number % 3; ++item) amounts.append(format("$%i.0%i", number, item));
        // The whole list is compared, so an item left over from a longer order would show as an
        // extra amount.
        EXPECT_EQ(shown.filter("$"), amounts << format("$%i.99", number));
        EXPECT_EQ(shown.filter("X ").last(), format("X %i", number % 3 + 2));
        EXPECT_EQ(shown.contains("Pay now"), number % 2 == 1);
    }
    EXPECT_LT(cells.size(), 12);
}

}  // namespace
