/*
 * Checks when promotional pop-ups and the floating icon appear in a running app, and which screens
 * their taps open. Events are JSON objects with a rule, a picture and a deeplink; they reach
 * PopActionViewHandler and FloatEventHandler directly or through the shop's replies. The order of
 * calls matters: the app is started, events are handed over, and shows() then gives them time to
 * appear. Coming back home is the usual occasion for a waiting pop-up to get another chance.
 */
#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "demo/records/customers.h"
#include "payment/payment_in_doubt.h"
#include "platform/device/device.h"
#include "promotions/events/float_event_handler.h"
#include "promotions/events/pop_action_view_handler.h"
#include "search/search_handler.h"
#include "tests/promotions/promotions_test.h"
#include "toolkit/screens/rotation.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/view/view.h"
#include "user/user_keys.h"

namespace {

constexpr auto picture = "/images/banner/750x400/en/deals.jpg";

class Events : public PromotionsTest {
protected:
    // Past the splash and its prompts.
    void start() {
        app.start();
        clock.advance(3);
    }
    // The picture comes from the test shop, so a test can delay it with shop.hold(picture) or put
    // another address in its place.
    Json event(const QString& route, const QString& rule = "every") {
        return {{"to", rule}, {"imgUrl", shop.address("images", picture)}, {"deeplink", "kelbrin://" + route}};
    }
    // Moves the clock on by a second with each call, so a check for absence also gives a late
    // pop-up its chance to turn up.
    bool shows(const QString& identifier) {
        app.settle();
        clock.advance(1);
        return bool(app.find(identifier));
    }
    void tapAndWait(const QString& identifier) {
        app.tap(identifier);
        clock.advance(1);
        app.waitForScreens();
    }
    void floatOnHome(const Json& event) {
        // The first screen of the root navigation controller is the home screen, even when others
        // lie above it.
        FloatEventHandler::processStartupEvent(event, ctx().rootNavController->screens().first());
    }
};

TEST_F(Events, PopUpsComeOneAtATimeAndOnlyWhenTheirRuleSaysSo) {
    start();
    // The first and third events share the rule once_a. Showing preorder uses that rule up, so
    // once deal has been closed, the last return home finds nothing to show and best is passed
    // over.
    PopActionViewHandler::addEvents(Json::list({event("preorder", "once_a"), event("deal"), event("best", "once_a")}));
    ASSERT_TRUE(shows("EventPopup"));
    app.keepPicture("popup");
    tapAndWait("EventPopup");
    EXPECT_EQ(topName(), "PreorderViewController");
    // The next event is still queued, but must not appear over the screen that the first one
    // opened.
    EXPECT_FALSE(shows("EventPopup"));

    goHome();
    ASSERT_TRUE(shows("EventPopup"));
    tapAndWait("EventPopupClose");
    EXPECT_FALSE(ctx().envs->isHasPop);
    follow("preorder");
    goHome();
    EXPECT_FALSE(shows("EventPopup"));
}

TEST_F(Events, APopUpWaitsWhileTheCustomerIsBusy) {
    start();
    // The login opens while the picture is on its way.
    shop.hold(picture);
    // With its picture held back the event cannot show yet, and the login is already on top when
    // recover() lets the picture through.
    PopActionViewHandler::addEvents(Json::list({event("deal", "once_b")}));
    ctx().rootNavController->push(makeScreen("LoginViewController"), false);
    app.settle();
    shop.recover();
    EXPECT_FALSE(shows("EventPopup"));

    // Each flag is set alone and cleared before the next step, so either one must be enough to
    // keep the pop-up away.
    for (std::atomic<bool>* flag : {&ctx().envs->isHasPop, &ctx().state->isQuickBuying}) {
        *flag = true;
        goHome();
        PopActionViewHandler::invoke();
        EXPECT_FALSE(shows("EventPopup"));
        *flag = false;
    }
    ctx().searchHandler->show();
    PopActionViewHandler::invoke();
    EXPECT_FALSE(shows("EventPopup"));
    ctx().searchHandler->hide();
    // It would lie over the message.
    PaymentInDoubt::tell();
    PopActionViewHandler::invoke();
    EXPECT_FALSE(shows("EventPopup"));
    app.tap("OK");
    PopActionViewHandler::invoke();
    // The refused attempts have left the event in the queue and its once_b rule unused.
    EXPECT_TRUE(shows("EventPopup"));
}

TEST_F(Events, TheHomeEventGoesBeforeTheQueueAndHoldsBackTheIcon) {
    start();
    PopActionViewHandler::setIndexPopEvent(event("deal"));
    PopActionViewHandler::addEvents(Json::list({event("preorder")}));
    // The icon's event arrives while the home pop-up is due, so it has to wait until that one is
    // closed.
    floatOnHome(event("best"));
    ASSERT_TRUE(shows("EventPopup"));
    EXPECT_FALSE(shows("FloatEvent"));
    tapAndWait("EventPopupClose");
    // Closing the home pop-up brings the icon, not the queued preorder event.
    EXPECT_FALSE(shows("EventPopup"));
    EXPECT_TRUE(shows("FloatEvent"));
    app.keepPicture("float");

    // A new event sets the queue going again. The tap below opens the preorder screen, which shows
    // that the older entry goes first.
    PopActionViewHandler::addEvents(Json::list({event("best")}));
    ASSERT_TRUE(shows("EventPopup"));
    tapAndWait("EventPopup");
    EXPECT_EQ(ctx().rootNavController->top()->className(), "PreorderViewController");
}

TEST_F(Events, AHomeEventThatCannotShowLetsTheStartUpGoOn) {
    start();
    for (const bool isBuying : {true, false}) {
        ctx().state->isQuickBuying = isBuying;
        // The first pass is blocked by a purchase, the second by its picture. In both cases the
        // icon must not be left waiting for a pop-up that does not come.
        PopActionViewHandler::setIndexPopEvent(
            isBuying ? event("deal") : event("deal").set("imgUrl", shop.address("images", "/none.png")));
        floatOnHome(event("best"));
        EXPECT_FALSE(shows("EventPopup"));
        EXPECT_TRUE(shows("FloatEvent"));
    }
    // The one that was only in her way comes later.
    follow("preorder");
    // isQuickBuying is false after the last pass, so it no longer holds the deal back.
    goHome();
    EXPECT_TRUE(shows("EventPopup"));
}

TEST_F(Events, TheIconStandsWhereItIsToldAndTheNewestEventCounts) {
    start();
    floatOnHome(event("deal").set("edge", "left").set("top", 150));
    ASSERT_TRUE(shows("FloatEvent"));
    // The icon keeps 8 from its edge, so left and 150 give the origin (8, 150).
    EXPECT_EQ(app.find("FloatEvent")->origin(), QPointF(8, 150));
    tapAndWait("FloatEvent");
    EXPECT_EQ(topName(), "NewFlashDealViewController");
    goHome();
    // Without tapThenHide the icon is still there after the visit.
    EXPECT_TRUE(shows("FloatEvent"));

    // Numbers may also come as text. With no edge given the icon goes to the right, its lower
    // corner 8 from the side and 70 from the bottom.
    floatOnHome(event("preorder").set("bottom", "70").set("tapThenHide", "1"));
    ASSERT_TRUE(shows("FloatEvent"));
    EXPECT_EQ(app.find("FloatEvent")->frame().bottomRight(),
              QPointF(ctx().envs->screenWidth - 8, ctx().envs->screenHeight - 70));
    tapAndWait("FloatEvent");
    EXPECT_EQ(topName(), "PreorderViewController");
    goHome();
    EXPECT_FALSE(shows("FloatEvent"));

    // An empty event, or one whose rule forbids it, still counts as the newest and removes the
    // icon before it.
    for (const Json& later : {Json(), event("deal", "never")}) {
        floatOnHome(event("deal"));
        floatOnHome(later);
        EXPECT_FALSE(shows("FloatEvent"));
    }
}

TEST_F(Events, TheHomeDataBringThemWithOrWithoutKeptData) {
    shop.reply("/index.php?com=index&t=getIndexData",
               success(Json{{"pop_event", event("deal")}, {"float_event", event("preorder")}}));
    for (const QString language : {"de-DE", "ar-AR"}) {
        SCOPED_TRACE(qPrintable(language));
        const StartOptions options{.userDefaults = Json{{UserKey::language, language}}};
        language == "de-DE" ? app.start(options) : app.restart(options);
        clock.advance(3);
        ASSERT_TRUE(shows("EventPopup"));
        app.keepPicture(language.left(2) + "-popup");
        tapAndWait("EventPopupClose");
        ASSERT_TRUE(shows("FloatEvent"));
        app.keepPicture(language.left(2) + "-float");
        tapAndWait("FloatEvent");
        EXPECT_EQ(topName(), "PreorderViewController");
    }
}

TEST_F(Events, TheIconStaysInItsCornerAndInFrontWhenAPadIsTurned) {
    app.start({.device = [](Device& device) {
        device.kind = Device::Kind::Pad;
        device.portraitSize = {768, 1024};
    }});
    clock.advance(3);
    floatOnHome(event("preorder").set("bottom", 70));
    ASSERT_TRUE(shows("FloatEvent"));
    turnDevice(true);
    ASSERT_TRUE(shows("FloatEvent"));
    // Turning makes the screen 1024 by 768, so the corner moves to (1016, 698). A position kept
    // from portrait would fail here.
    EXPECT_EQ(app.find("FloatEvent")->frame().bottomRight(), QPointF(1024 - 8, 768 - 70));
    tapAndWait("FloatEvent");
    EXPECT_EQ(topName(), "PreorderViewController");
}

TEST_F(Events, TheShopsRepliesBringThemAfterALogin) {
    shop.withState<DemoCustomers>(
        [](DemoCustomers& customers) { customers.signUp("party@shop.example", "confetti-9"); });
    shop.reply("/index.php?com=customer&t=giveCoupon&type=1", refusal("No welcome coupon"));
    start();
    follow("shopcart");
    ctx().rootNavController->push(makeScreen("LoginViewController"), false);
    app.type("LoginMail", "party@shop.example");
    app.type("LoginPass", "confetti-9");
    app.tap("LoginSubmit");
    clock.advance(3);
    // She may have logged in to pay.
    EXPECT_FALSE(shows("EventPopup"));
    // The test hands over no event itself: the shop's replies bring them, and the pop-up waits
    // until she has left the cart for home.
    goHome();
    ASSERT_TRUE(shows("EventPopup"));
    tapAndWait("EventPopupClose");
    tapAndWait("FloatEvent");
    EXPECT_EQ(topName(), "RudiroViewController");
}

}  // namespace
