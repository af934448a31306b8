/*
 * Plays a customer who confirms a delivery and looks up a parcel, and checks both the screens and
 * the requests that reach the demo shop. A test arranges the shop's replies first, then opens a
 * screen and taps its way on, because a screen may ask the shop as soon as it opens. The fixture's
 * helpers cover the two usual ways in: filling in and sending the form, and opening the tracking
 * page on a given result.
 */
#include <QTimeZone>

#include "demo/records/secrets.h"
#include "orders/delivery/confirm_order_view_controller.h"
#include "orders/delivery/delivery_bar_code_row.h"
#include "orders/delivery/track_info_view_controller.h"
#include "platform/queues/clock.h"
#include "tests/orders/orders_test.h"
#include "tests/support/bar_code.h"
#include "toolkit/controls/date_picker.h"
#include "toolkit/pictures/image_view.h"

using testing::ElementsAre;

namespace {

class Delivery : public OrdersTest {
protected:
    const QString feedback = customer("subShippedFeedback");

    void confirmWith(int stars) {
        app.open<ConfirmOrderViewController>("D7");
        giveStars(stars);
        // Below five stars the form sends nothing until a reason is chosen, so one is tapped here
        // to let the request go out.
        if (stars < 5) tap(text("NOT.SATI.REASON.1"));
        tap("ConfirmDelivery");
    }
    void track(const char* result) {
        shop.reply("/track", success(Json::parse(result)));
        app.open<TrackInfoViewController>("http://api.shop.example/track");
    }
};

TEST_F(Delivery, TheFormNamesWhatIsMissingAndSendsWhatWasGiven) {
    start();
    app.open<ConfirmOrderViewController>();
    giveStars(5);
    tap("ConfirmDelivery");
    EXPECT_TRUE(app.sees(text("NEED.BARCODE")));

    // With an order number given, the complaint about the bar code no longer comes first and the
    // one about the stars shows.
    app.open<ConfirmOrderViewController>("D52010002");
    tap("ConfirmDelivery");
    EXPECT_TRUE(app.sees(text("NEED.SHIPPING.STAR")));
    EXPECT_FALSE(app.sees(text("NOT.SATI.REASON.1")));
    giveStars(4);
    tap("ConfirmDelivery");
    EXPECT_EQ(shop.requests(feedback).count(), 0);

    // Reason 3 is tapped twice and so is dropped again. That leaves 9 and 2, which are sent as
    // "2,9": sorted, not in the order of the taps.
    for (const char* key : {"NOT.SATI.REASON.9", "NOT.SATI.REASON.3", "NOT.SATI.REASON.2", "NOT.SATI.REASON.3"})
        tap(text(key));
    app.type("DeliveryComment", "Wet & torn");
    // Leaving a form that has been filled in asks first. CANCEL stays, and what was entered must
    // survive it, as it must survive the refusal below.
    app.tap("TopBackBtn");
    tap(text("CANCEL"));
    tap("DeliveryDate");
    tap("11");
    shop.reply(feedback, refusal("Try later"));
    tap("ConfirmDelivery");
    EXPECT_TRUE(app.sees("Try later"));
    shop.recover();
    // Read after the refusal, so that the difference of 2 belongs to the accepted request alone.
    const int score = valueScore();
    tap("ConfirmDelivery");

    const DemoRequest sent = shop.requests(feedback).last();
    EXPECT_THAT((QStringList{decrypted(sent.param("oa_order_id")), sent.param("serviceStar"), sent.param("option"),
                             sent.param("feedback"), sent.param("receive_date")}),
                ElementsAre("D52010002", "4", "2,9", "Wet & torn", "2017-03-11"));
    EXPECT_TRUE(app.sees("Thank you for letting us know."));
    tap("OK");
    EXPECT_EQ(valueScore(), score - 2);
    EXPECT_EQ(kits.asked("deepLink.actionDone").last()["data"]["orderId"], "D52010002");
}

TEST_F(Delivery, TodayIsTheCustomersOwnDayOnBothSidesOfGreenwich) {
    start();
    // A refusal keeps the form open, so its date picker can still be examined after sending.
    shop.reply(feedback, refusal("No"));
    // The four moments lie on both sides of midnight in UTC. At +8, 0:10 on the 20th is 16:10 UTC
    // on the 19th; at -7, 23:50 on the 20th is 6:50 UTC on the 21st. A date taken from UTC would
    // fail in those two rounds.
    for (const auto& [hours, time] : {std::pair(8, QTime(23, 50)), {8, {0, 10}}, {-7, {0, 10}}, {-7, {23, 50}}}) {
        const QTimeZone zone(hours * 3600);
        Clock::setTimeZone(zone);
        clock.set(QDateTime({2017, 3, 20}, time, zone));
        confirmWith(5);
        EXPECT_EQ(shop.requests(feedback).last().param("receive_date"), "2017-03-20") << hours;
        tap("DeliveryDate");
        EXPECT_EQ(app.find("20")->superview().as<DatePicker>()->selected(), QDate(2017, 3, 20));
        tap("20");
    }
}

TEST_F(Delivery, FiveStarsCountOnceADayAndAFollowUpKeepsThePageOpen) {
    start();
    // The shop's own words win; a reply without "msg" falls back to "Saved".
    for (const auto& [reply, words] : {std::pair(success().set("msg", "Received"), "Received"), {success(), "Saved"}}) {
        shop.reply(feedback, reply);
        confirmWith(4);
        EXPECT_TRUE(app.sees(words));
        app.tap("OK");
    }
    const auto heard = make<Heard>(QStringList{Notify::rateMe.name, Notify::app100.name});
    const int score = valueScore();
    // A reply with an action offers a link beside the message. Declining it leaves her on the
    // form, and one star brings no invitation to rate.
    shop.reply(feedback,
               success("Sorry").set("action", Json{{"name", "Get a coupon"}, {"url", "http://m.shop.example/"}}));
    confirmWith(1);
    EXPECT_TRUE(app.sees("Sorry") && app.sees("Get a coupon"));
    tap("Cancel");
    EXPECT_EQ(screenName(), "ConfirmOrderViewController");
    EXPECT_THAT(heard->names, ElementsAre());

    shop.reply(feedback, success("Thanks"));
    confirmWith(5);
    EXPECT_THAT(heard->names, ElementsAre()) << "not before she has read the shop's thanks";
    app.tap("OK");
    EXPECT_THAT(std::exchange(heard->names, {}), ElementsAre(Notify::rateMe.name, Notify::app100.name));
    // The restart shows that the count for the day outlives the running app: it is kept in the
    // Keychain, not in memory.
    app.restart();
    confirmWith(5);
    EXPECT_EQ(valueScore(), score + 2);
    EXPECT_EQ(Keychain::get(KeychainItem::service, "ConfirmOrder"), "1");
}

TEST_F(Delivery, AScannedCodeCallsTheShopOnlyForADeveloperWhoAgrees) {
    start();
    const QString removal = "api://index.php?com=customer&t=removeOrders&orders_id=52010001";
    IContext::getCtx()->ENVS_DEBUG_APP_LEVEL = 11;
    app.open<ConfirmOrderViewController>("D7");
    const auto row = app.find<DeliveryBarCodeRow>("BarCodeRow");
    row->takeScannedCode(removal);
    app.settle();
    EXPECT_TRUE(app.sees(u'/' + removal.mid(6)));
    EXPECT_EQ(shop.requests(customer("removeOrders")).count(), 0);
    tap("OK");
    EXPECT_TRUE(app.sees("The order was removed."));

    // At level 0 the same address is just text that fills the row.
    IContext::getCtx()->ENVS_DEBUG_APP_LEVEL = 0;
    for (const QString& plain : {removal, QString("Sku12")}) {
        row->takeScannedCode(plain);
        EXPECT_EQ(row->code(), plain);
    }
    row->setHeight(DeliveryBarCodeRow::fullHeight);
    row->superview()->reorderScrollerSubviews();
    app.camera().show(barCode());
    tap("BarCodeScan");
    clock.advance(1);
    EXPECT_EQ(row->code(), "96385074");

    // Unlike "Sku12" above, "sku12" in small letters is searched for, and the product found opens
    // its page.
    shop.reply("/cdn.html?com=search&t=getSearchData&keyword=sku12",
               success(Json::list({Json{{"products_id", "1001"}}})));
    row->takeScannedCode("sku12");
    clock.advance(1);
    EXPECT_EQ(screenName(), "ProdDetailNewViewController");
}

TEST_F(Delivery, TrackingOpensOnTheCountryThatHasNewsAndItsSummaryUnfolds) {
    start();
    track(R"({"origin": [{"desc": "Flown"}], "destination": [{"desc": "Landed"}], "shipping_method": "Air",
        "last": {"date": "1 May", "time": "9:00", "desc": "Here"}, "status_info": {"lead": "Be <b>patient</b>"}})");
    EXPECT_TRUE(app.sees("1 May 9:00 Here - Air") && app.seesPart("Landed"));
    EXPECT_FALSE(app.seesPart("Flown") || app.sees("Be patient"));
    // The position of the section below the summary tells whether the summary is folded: it moves
    // down when unfolded and must return to exactly this value.
    const double closed = app.find("Origin")->absY();
    tap("TrackSummary");
    EXPECT_TRUE(app.sees("Be patient"));
    EXPECT_GT(app.find("Origin")->absY(), closed);
    tap("TrackSummary");
    EXPECT_EQ(app.find("Origin")->absY(), closed);
    tap("Origin");
    EXPECT_TRUE(app.seesPart("Flown"));
    EXPECT_FALSE(app.seesPart("Landed"));

    // With news from the origin alone, that section opens by itself, and without a last event
    // there is no summary.
    track(R"({"origin": [{"desc": "Packed"}]})");
    EXPECT_TRUE(app.seesPart("Packed"));
    EXPECT_FALSE(app.find("TrackSummary"));
}

TEST_F(Delivery, AParcelsStateNamesAPictureButNeverAPath) {
    start();
    // Followed as a path, "x/../logi_transit" would come down to "logi_transit", since ".."
    // cancels the step before it. Such keys must yield no picture, with either kind of slash.
    const std::pair<QString, bool> cases[] = {{"transit", true},
                                              {"x/../logi_transit", false},
                                              {"/../../orders/logi_transit", false},
                                              {"x\\..\\logi_transit", false}};
    for (const auto& [key, isShown] : cases) {
        shop.reply("/track", success(Json{{"last", Json{{"status_picture_key", key}}}}));
        app.open<TrackInfoViewController>("http://api.shop.example/track");
        const auto picture = app.find("TrackSummary")->subviews().first().as<ImageView>();
        EXPECT_EQ(bool(picture->drawnImage()), isShown) << qPrintable(key);
    }
}

}  // namespace
