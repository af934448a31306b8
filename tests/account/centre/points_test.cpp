/*
 * Follows loyalty points from credit to coupon against a scripted shop: invitation credits become
 * claims, claims are repeated until they are settled, and points are exchanged for coupons. A test
 * sets the shop's and the kits' answers first, then acts through KQPointsHandler or by taps, and
 * then moves the fake clock so that the answers can arrive. Requests add up over a test, so an
 * expected count includes the earlier ones.
 */
#include "account/points/kq_points_handler.h"
#include "account/vip/vip_scores_bar_view.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "demo/records/secrets.h"
#include "platform/queues/clock.h"
#include "routing/deeplink_handler.h"
#include "routing/web/web_view_controller.h"
#include "tests/account/centre/account_test.h"
#include "tests/support/heard.h"
#include "tests/support/logged_events.h"

namespace {

class Points : public AccountTest {
protected:
    void SetUp() override { startAsMia(); }

    void checkWith(int credits) {
        kits.always("deepLink.loadRewards", credits);
        kits.always("deepLink.redeem", true);
        KQPointsHandler::checkGainedPoints();
        clock.advance(1);
    }
    void claimAgain() {
        KQPointsHandler::sendClaims();
        clock.advance(1);
    }
    void exchangeWithoutAnswer() {
        shop.cutShort(Assumed::path("pointsExchange"));
        tap("Exchange-1");
        tap(text("OK"));
    }
    void nextDay() { clock.set(Clock::date().addDays(1)); }
    AskedRequests claims() { return shop.requests("customer", "gainPoints"); }
    // Credits, type and points.
    QString lastClaim() {
        // A missing field comes out as empty text, so a claim that is too short fails the
        // comparison. At least one claim must have been sent.
        const QStringList fields = decrypted(claims().last().param("key")).split("|||");
        return fields.value(2) + " " + fields.value(4) + " " + fields.value(5);
    }
};

// Nine credits are too few, yet that check uses up the day: the 50 that follow bring no claim. Ten
// are enough on the next day. Of 250 credits 100 are redeemed, so the claim names 250 credits and
// 100 points.
TEST_F(Points, CreditsAreRedeemedOnceADayFromTenToAHundred) {
    checkWith(9);
    checkWith(50);
    EXPECT_EQ(claims().count(), 0);
    nextDay();
    checkWith(10);
    EXPECT_EQ(lastClaim(), "10 3 10");
    clock.advance(10);
    nextDay();
    checkWith(250);
    EXPECT_EQ(lastClaim(), "250 3 100");
    EXPECT_EQ(kits.asked("deepLink.redeem").last()["amount"].toInt(), 100);
    tap("Your invitations have earned you 100 points.");
    EXPECT_TRUE(app.sees("+100") && app.sees("+10"));
}

TEST_F(Points, NothingIsClaimedForCreditsThatWereNotRedeemed) {
    kits.always("deepLink.loadRewards", 50);
    KQPointsHandler::checkGainedPoints();
    clock.advance(1);
    EXPECT_EQ(kits.asked("deepLink.redeem").size(), 1);
    EXPECT_EQ(claims().count(), 0);
}

TEST_F(Points, RedeemedCreditsAreClaimedWithTheSameTextUntilTheShopAccepts) {
    shop.fail(customer("gainPoints"), 503);
    checkWith(42);
    app.restart();
    EXPECT_FALSE(app.seesPart("42 points"));
    EXPECT_EQ(claims().count(), 2);
    shop.recover();
    const QString owner = user().userId.get();
    // An open claim belongs to the customer who earned it. Under another id the round sends
    // nothing and the count stays at 2.
    user().userId = QString("7002");
    claimAgain();
    EXPECT_EQ(claims().count(), 2);
    user().userId = owner;
    claimAgain();
    EXPECT_TRUE(app.seesPart("42 points"));
    // The third request was accepted, so this round adds none. The repeats must carry the first
    // text unchanged, even across the restart.
    claimAgain();
    EXPECT_EQ(claims().count(), 3);
    EXPECT_EQ(claims().first().param("key"), claims().last().param("key"));
}

TEST_F(Points, AClaimEndsWithTheShopsOwnNoOrWithManyLostAnswers) {
    shop.reply(customer("gainPoints"), refusal("Rated already."));
    KQPointsHandler::gainPoints(2, 0, 100);
    clock.advance(1);
    claimAgain();
    EXPECT_EQ(claims().count(), 1);
    shop.fail(customer("gainPoints"), 503);
    KQPointsHandler::gainPoints(2, 0, 100);
    // The refused claim took one request. The second is given up after 30 lost answers, so 1 + 30
    // = 31, although 50 more rounds are run.
    for (int login = 0; login < 50; ++login) claimAgain();
    EXPECT_EQ(claims().count(), 31);
}

TEST_F(Points, AClaimThatComesTwiceIsToldOnce) {
    KQPointsHandler::claim(2, 0, 100);
    shop.hold(customer("gainPoints"));
    // Both rounds run while the answer is held back. However often the claim is on its way by
    // then, one notice and one logged event must come of it.
    for (int login = 0; login < 2; ++login) claimAgain();
    shop.recover();
    clock.advance(1);
    EXPECT_EQ(lastClaim(), "0 2 100");
    EXPECT_TRUE(app.seesPart("100 points"));
    EXPECT_EQ(loggedEvents("User Gain").size(), 1);
}

TEST_F(Points, AnExchangeTellsTheNewBalanceAndItsCouponCanBeChosenFromTheHistory) {
    const auto heard = make<Heard>(QStringList{Notify::couponPointsChange.name, Notify::couponSelected.name});
    open("PointsExchangeViewController");
    EXPECT_TRUE(rowOf("Exchange-2").contains("250 points"));
    // At the largest int one more coupon would overflow, so the exchange has to leave this count
    // where it is.
    IContext::getCtx()->user->userCoupons = INT_MAX;
    // The first pass pays 250 of 320 points and leaves 70. The second is refused, and the balance
    // has to stay at 70.
    for (const QString& outcome : {text("POINTS.EXCHANGED"), QString("You do not have enough points.")}) {
        tap("Exchange-2");
        EXPECT_TRUE(app.sees("Exchange 250 points for the coupon “$3 OFF”?"));
        tap(text("OK"));
        EXPECT_TRUE(app.sees(outcome));
        EXPECT_EQ(app.find("PointsBalance")->shownText(), "70");
    }
    EXPECT_EQ(IContext::getCtx()->user->userCoupons, INT_MAX);
    tap(text("POINTS.HISTORY"));
    EXPECT_TRUE(rowOf("Order 52010001").contains("+375"));
    EXPECT_TRUE(rowOf("Exchanged for $3 OFF").contains("-250"));
    EXPECT_FALSE(app.sees(text("REMOVE")));
    tap("POINTS104");
    EXPECT_TRUE(app.sees("Copied POINTS104"));
    ASSERT_EQ(heard->payloads.size(), 2);
    EXPECT_EQ(heard->payloads[0].json()["points"].toInt(), 70);
    EXPECT_EQ(heard->payloads[1].json()["change_coupon_code"].toText(), "POINTS104");
    EXPECT_EQ(screenName(), "PointsExchangeViewController");
}

TEST_F(Points, AfterAnExchangeWhoseAnswerIsLostNoneFollowsBeforeTheBalanceIsKnown) {
    open("PointsExchangeViewController");
    // Dropped after the screen has opened, which itself needs the offers. With the balance unknown
    // no exchange may be offered. The reload then shows that the shop did carry it out: 320 - 90 =
    // 230.
    shop.drop(Assumed::path("pointsOffers"));
    exchangeWithoutAnswer();
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    EXPECT_FALSE(app.find("Exchange-1"));
    shop.recover();
    tap(text("RELOAD"));
    EXPECT_EQ(app.find("PointsBalance")->shownText(), "230");
    EXPECT_TRUE(app.find("Exchange-1"));
}

TEST_F(Points, AnExchangeOnItsWayIsNotMadeOnceMoreWhenSheHasLeftAndComesBack) {
    shop.hold(Assumed::path("pointsExchange"));
    for (int visit = 0; visit < 2; ++visit) {
        open("PointsExchangeViewController");
        tap("Exchange-1");
        tap(text("OK"));
        if (visit == 0) back();
    }
    // The second visit is told to wait, and 90 points are paid once: 320 - 90 = 230. After the
    // answer another exchange is possible, which leaves 140.
    EXPECT_TRUE(app.sees(text("WAIT.COMPLETE")));
    shop.recover();
    clock.advance(1);
    EXPECT_EQ(app.find("PointsBalance")->shownText(), "230");
    tap("Exchange-1");
    tap(text("OK"));
    EXPECT_EQ(app.find("PointsBalance")->shownText(), "140");
}

TEST_F(Points, ALostAnswerToAnExchangeIsToldAlsoWhenTheCustomerHasLeft) {
    open("PointsExchangeViewController");
    shop.hold(Assumed::path("pointsExchange"));
    exchangeWithoutAnswer();
    DeeplinkHandler::handleOpenURL("kelbrin://home", "");
    clock.advance(1);
    EXPECT_EQ(screenName(), "HomeViewController");
    shop.recover();
    app.settle();
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
}

TEST_F(Points, ACouponInUseCanBeRemovedFromTheHistory) {
    const auto heard = make<Heard>(QStringList{Notify::couponUnselected.name});
    shop.reply(Assumed::path("pointsHistory"),
               success(Json::parse(R"([{"amount": -90, "change_coupon_code": "P1", "is_applied": 1}])")));
    open("PointsHistoryViewController");
    tap(text("REMOVE"));
    EXPECT_EQ(heard->payloads.size(), 1);
    EXPECT_EQ(screenName(), "HomeViewController");
}

TEST_F(Points, TheVipCentreShowsTheWayToTheNextLevel) {
    open("VipCenterViewController");
    EXPECT_TRUE(app.sees("Silver") && app.sees("640/1000"));
    // The link changes the language while the VIP centre lies beneath, which must show the new
    // names on return. The rows looked for below are English, so English is set again.
    DeeplinkHandler::handleOpenURL("kelbrin://cate-4010?lang=de-DE", "");
    back();
    clock.advance(1);
    EXPECT_TRUE(app.sees("Silber"));
    DeeplinkHandler::handleOpenURL("kelbrin://cate-4010?lang=en-GB", "");
    back();
    clock.advance(1);
    tap(text("VIP.CREDITS"));
    EXPECT_TRUE(rowOf("A review with photos").contains("+40"));
    back();
    tap(text("VIP.SERVICE"));
    EXPECT_TRUE(app.top<WebViewController>()->isNoCheckBack());
    EXPECT_TRUE(app.web().text().contains("From Platinum on"));

    // The fill is the share of the target times the width of 200: 250 of 1000 gives 50. A target
    // of 0 counts as 1, so nothing is divided by zero, and more than the target stops at 200.
    for (const auto& [target, current, shown, filled] : {std::tuple(0, 0, "0/1", 0),
                                                         {0, 5, "5/1", 200},
                                                         {1000, 1500, "1500/1000", 200},
                                                         {1000, 250, "250/1000", 50}}) {
        const auto bar = make<VipScoresBarView>(target, current, QRectF(0, 0, 200, 16));
        clock.advance(2);
        EXPECT_EQ(bar->subviews().last()->shownText(), shown);
        EXPECT_EQ(bar->subviews().first()->width(), filled);
    }
}

}  // namespace
