/*
 * Feeds push messages to the app at a cold start, while it runs and while it is in front, and
 * checks which screen opens, which event is logged and what the shop is asked. Further tests
 * follow the push token to the shop, the customer's choices into topics and tags, and the screens
 * that ask for permission. Effects outside the app, such as opening the system settings, are read
 * from a journal, so a test clears it before the step it wants to measure. User defaults outlast a
 * restart within a test, which is how choices and "already shown" marks are checked.
 */
#include "app/core/app_envs.h"
#include "app/core/startup_params.h"
#include "demo/records/files.h"
#include "platform/device/application.h"
#include "platform/device/other_apps.h"
#include "platform/device/permission.h"
#include "platform/kits/push_kit.h"
#include "platform/store/user_defaults.h"
#include "platform/text/format.h"
#include "routing/push/one_signal_handler.h"
#include "routing/push/push_handler.h"
#include "search/search_handler.h"
#include "tests/support/cut_off_texts.h"
#include "tests/support/logged_events.h"
#include "tests/user/services/services_test.h"
#include "toolkit/controls/switch.h"
#include "ui/drawer/drawer_controller.h"
#include "user/notifications/notify_set_view_controller.h"
#include "user/notifications/register_notify_handler.h"

namespace {

constexpr auto tokenPath = "/index.php?com=device&t=setFirebaseToken";
constexpr auto choicePath = "/index.php?com=device&t=setNotifySettings";

// Adds a visible text to the payload. The tests for banners look for this "News" on the screen.
Json push(Json fields) {
    return fields.set("aps", Json{{"alert", "News"}});
}

struct Opening {
    Json payload;
    // Empty: the home screen stays.
    QString screen;
    // The logged name without its leading "Push "; left out, it means that no such event may be
    // logged.
    QString event;
    // A part of an address that the screen asks the shop for.
    QString asks;
};

// The expectations shared by the cold and the warm test, so a new kind of push needs only one row
// here to be tested both ways.
QList<Opening> openings() {
    const auto file = [](const QString& name) { return demoJson("pushes/" + name + ".json"); };
    // A "c" push carries its real target in custom.a: the inner "o" with 52010002 opens that
    // order. Later rows must leave the home screen alone: an unknown kind or category, a file
    // address, a text where custom.a should be an object, and a deeplink without aps. The same
    // sort of link does open a screen once push() has added a text.
    return {
        {file("cart"), "CartViewController", "Cart_Pull_Back"},
        {file("product"), "ProdDetailNewViewController", "Wish_Discount_Pull", "=1002"},
        {file("search"), "CategoryProdsViewController", "", "=wireless"},
        {file("wrapped"), "WebViewController", "EDM"},
        {file("link"), "ProdDetailNewViewController", "", "=1001"},
        {file("points"), "PointsHistoryViewController"},
        {push({{"t", "p"}, {"p", 1003}}), "ProdDetailNewViewController", "Wish_Discount_Pull", "=1003"},
        {push({{"t", "c"}, {"custom", Json{{"a", Json{{"t", "o"}, {"p", "52010002"}}}}}}), "OrderDetailViewController",
         "Order_Detail", "=52010002"},
        {push({{"t", "g"}, {"p", "1729"}}), "CategoryProdsViewController", "", "=1729"},
        {push({{"t", "r"}}), "RecommendationViewController"},
        {push({{"t", "f"}}), "FlashDealViewController"},
        {push({{"t", "su"}}), "RudiroViewController", "Rudiro_Time_Reach"},
        {push({{"t", "t"}, {"p", "video"}, {"i", "71"}}), "MediaTopicViewController", "Forum_Pull",
         "getVideoReviewDetail&video_id=71"},
        {push({{"t", "t"}, {"p", "image"}, {"i", "62"}}), "MediaTopicViewController", "Forum_Pull",
         "getImageReviewDetail&image_id=62"},
        {push({{"t", "t"}, {"p", "text"}, {"i", "53"}}), "MediaTopicViewController", "Forum_Pull",
         "getProductTopicDetail&topic_id=53"},
        {push({{"t", "t"}, {"p", "poll"}, {"i", "4"}}), "", "Forum_Pull"},
        {Json{{"aps", Json{{"alert", "New version 5 is here"}}}}, "", "New_Version_Pull"},
        {Json{{"aps", Json{{"alert", "Try the New version"}}}}},
        {push({{"t", "g"}, {"p", "99999999"}})},
        {push({{"t", "e"}, {"p", "file:///etc/passwd"}})},
        {push({{"t", "c"}, {"custom", Json{{"a", "text"}}}})},
        {push({{"t", "unknown"}})},
        {Json{{"deeplink", "kelbrin://prod-1001"}}},
    };
}

class Pushes : public ServicesTest {
protected:
    // Leaves out the root, so an empty list means that only the home screen is there.
    static QStringList screens() {
        QStringList names;
        for (const auto& screen : IContext::getCtx()->rootNavController->screens().mid(1)) names << screen->className();
        return names;
    }
    // Takes the number of requests made before the push, so that only later ones are searched.
    // Screens and events are compared as joined lists, so one that is opened or logged twice fails
    // the test too.
    void expectOpened(const Opening& opening, qsizetype formerRequests) {
        SCOPED_TRACE(opening.payload.serialize().constData());
        EXPECT_EQ(screens().join(' '), opening.screen);
        EXPECT_EQ(loggedEvents("Push ").join(' '), opening.event.isEmpty() ? "" : "Push " + opening.event);
        QString asked;
        for (const DemoRequest& request : shop.requests("*").mid(formerRequests))
            asked += request.url.toString() + request.body;
        // In Qt each string contains the empty one, so rows that leave this member out pass here.
        EXPECT_TRUE(asked.contains(opening.asks));
    }
    // Has three outcomes: the saved flag, or nullopt if the task never finished. A comparison with
    // false therefore also proves that the way in question came to an end.
    std::optional<bool> saveToken() {
        const TaskSource source;
        PushHandler::savePushToken(source);
        app.settle();
        return source.task().isFinished() ? std::optional(source.task().value().json().toBool()) : std::nullopt;
    }
};

TEST_F(Pushes, EachOpensItsScreenOnceAtAColdStart) {
    startAsCustomer();
    for (const Opening& opening : openings()) {
        // Counted before the start, because a cold push makes its requests while the app is
        // starting.
        const qsizetype former = shop.requests("*").count();
        start({.push = opening.payload});
        expectOpened(opening, former);
    }
}

TEST_F(Pushes, EachOpensItsScreenOnceWhenTappedWhileTheAppRuns) {
    startAsCustomer();
    for (const Opening& opening : openings()) {
        const qsizetype former = shop.requests("*").count();
        // Drops the events of earlier rows, which would otherwise be joined to those of this one.
        Journal::clear();
        Application::answerNotification(opening.payload);
        clock.advance(1);
        expectOpened(opening, former);
        // The store page must open for the message about a new version and for no other row.
        EXPECT_EQ(askedFor("otherApps.open", "address").contains(OtherApps::storePageAddress()),
                  opening.event == u"New_Version_Pull");
        // Back to the home screen, since expectOpened() compares everything above it and would
        // find the last row's screen as well.
        IContext::getCtx()->rootNavController->popToRoot(false);
        app.settle();
    }
}

TEST_F(Pushes, ItsScreenIsNotHiddenByTheDrawerOrTheSearch) {
    start();
    const IContext& ctx = *IContext::getCtx();
    const Ref<DrawerController> drawer = ctx.rootNavController->drawerController();
    const auto tapPush = [&](const Json& fields) {
        clock.advance(1);
        Application::answerNotification(push(fields));
        clock.advance(1);
    };
    drawer->openDrawerSide(DrawerSide::Left, false);
    // A push without a target has nothing to show, so it must not close what she has open.
    tapPush(Json::dict());
    EXPECT_EQ(drawer->openSide(), DrawerSide::Left) << "a mere message";
    tapPush({{"t", "f"}});
    EXPECT_EQ(drawer->openSide(), DrawerSide::None);

    ctx.searchHandler->show();
    ASSERT_TRUE(ctx.searchHandler->isSearchActive());
    tapPush({{"deeplink", "kelbrin://preorder"}});
    EXPECT_FALSE(ctx.searchHandler->isSearchActive());
    // The second push adds its screen on top of the first one's instead of replacing it.
    EXPECT_EQ(screens(), QStringList({"FlashDealViewController", "PreorderViewController"}));
}

TEST_F(Pushes, InFrontOnlyATapOnTheBannerChangesTheScreenAlsoAfterAColdPush) {
    start({.push = push({{"t", "su"}})});
    EXPECT_TRUE(IContext::getCtx()->startupParams->isOpenByPush);
    // The app was opened by a push, and now one is received and the opening one is reported as
    // tapped again. Neither may show a banner, and the screen list further down proves that no
    // second screen was opened.
    Application::receivePush(push({{"t", "c"}}));
    Application::answerNotification(push({{"t", "su"}}));
    clock.advance(1);
    EXPECT_FALSE(app.sees("News"));
    Application::receivePush({{"aps", Json{{"badge", 1}}}, {"t", "o"}});
    clock.advance(1);
    EXPECT_FALSE(app.sees("Kelbrin")) << "no banner without a text";

    // Here the alert is an object with a body instead of a plain text. The banner must show that
    // body, and receiving the push alone must not change the screen.
    Application::receivePush({{"aps", Json{{"alert", Json{{"body", "Shipped"}}}}}, {"t", "o"}, {"p", "52010002"}});
    clock.advance(1);
    EXPECT_EQ(screens(), QStringList{"RudiroViewController"});
    app.tap("Shipped");
    clock.advance(1);
    // Nobody is logged in, so the tap on an order leads to the login screen.
    EXPECT_EQ(screens(), QStringList({"RudiroViewController", "LoginViewController"}));
}

TEST_F(Pushes, SavingTheTokenEndsOnEveryWayAndSendsOncePerCustomerAndToken) {
    startAsCustomer();
    // Sets the lasting answer of the kit. The empty answer given further down serves for one
    // question only, after which "player" applies again.
    kits.always("oneSignal.playerId", Json("player"));
    EXPECT_EQ(saveToken(), false) << "no token";
    user().firebasePushToken = "first";
    user().isLogined = false;
    EXPECT_EQ(saveToken(), false) << "a guest";
    user().isLogined = true;
    // Without clearing the known id the kit would not have to be asked, and the case without a
    // player would not arise.
    user().oneSignalUserId.clear();
    kits.answer("oneSignal.playerId", "");
    EXPECT_EQ(saveToken(), false) << "no player";
    EXPECT_EQ(shop.requests(tokenPath).count(), 0);

    // A failed request must not mark the token as saved, or the next call would skip it. The count
    // of 2 below is this failure plus the one success; the third call sends nothing.
    shop.fail(tokenPath, 503);
    EXPECT_EQ(saveToken(), false);
    shop.recover();
    EXPECT_EQ(saveToken(), true);
    EXPECT_TRUE(kits.asked("oneSignal.sendTags").last().has("fcm"));
    EXPECT_EQ(saveToken(), false) << "saved already";
    EXPECT_EQ(shop.requests(tokenPath).count(), 2);

    // The test doesn't call saveToken() here: a new token has to reach the shop by itself,
    // although the old one was already saved.
    PushKit::refreshToken("second");
    app.settle();
    ASSERT_EQ(shop.requests(tokenPath).count(), 3);
    EXPECT_EQ(shop.requests(tokenPath).last().param("token"), "second");
    EXPECT_EQ(shop.requests(tokenPath).last().param("playerId"), "player");
}

TEST_F(Pushes, InTheDemoAStartRegistersTheCustomersTokenOnce) {
    startAsCustomer({.settings = {{"kits.standIns", true}}});
    ASSERT_EQ(shop.requests(tokenPath).count(), 1);
    // The key ends in the customer's id, so another customer on the same device gets an entry of
    // her own.
    EXPECT_EQ(EXUtil::getVal("fireToken7001"), "demo-push-token");
    EXPECT_EQ(askedFor("push.subscribe", "topic").value(0), "/topics/promo");
}

TEST_F(Pushes, HomeDataWithoutChoicesSwitchOnAllButWhatTheCustomerHasRefused) {
    // Sums up the result in four signs: order, cart and promotion as 1 or 0, then the change of
    // the topic. "100-" means that only order is on and the topic was left.
    const auto choicesAfter = [](const Json& told) {
        user().firebasePushToken = "token";
        Journal::clear();
        PushHandler::setPushStatus(told);
        return format("%i%i%i%@", user().isPushOrder, user().isPushShopCart, user().isPushPromotion, topicChanges());
    };
    start();
    EXPECT_EQ(choicesAfter(Json::dict()), "111+");
    EXPECT_EQ(choicesAfter({{"order", "1"}, {"shopcart", 0}, {"promotion", 0}}), "100-");
    // Makes the home request fail so that this start brings no choices from the shop. The empty
    // answer then yields "100-" and not "111+", because the earlier refusals are remembered.
    shop.fail("/index.php?com=index&t=getIndexData", 503);
    start();
    EXPECT_EQ(choicesAfter(Json::dict()), "100-");
}

TEST_F(Pushes, TheTagsTellOfACustomerOnlyWhileSheIsLoggedIn) {
    const auto tags = [this] {
        Journal::clear();
        OneSignalHandler::sendUserInfos();
        return kits.asked("oneSignal.sendTags").last();
    };
    startAsCustomer();
    user().shopcartNum = 7;
    user().isVipUser = false;
    user().isWholeSaler = true;
    // Names one choice only, and the other two come out as 0 in the tags. A missing entry thus
    // means off, unlike the wholly empty answer in the test before.
    PushHandler::setPushStatus({{"order", 1}});
    Json expected = {
        {"lang", "en-GB"}, {"did", user().deviceId}, {"cart", 7}, {"uid", "7001"}, {"un", "Mia"}, {"coupons", "2"},
        {"points", "320"}, {"wishs", "5"},           {"dc", "0"}, {"ws", "1"},     {"p-p", "0"},  {"p-o", "1"},
        {"p-c", "0"}};
    EXPECT_EQ(tags(), expected);
    EXPECT_EQ(kits.asked("oneSignal.syncHashedEmail").size(), 1);

    user().fetchVipProperties({{"level_info", Json{{"level", 3}, {"current_kq_credits", 48}}}});
    // The level and the credits come as numbers and leave as texts, and they are tagged only once
    // they are known.
    EXPECT_EQ(tags(), expected.merge({{"level", "3"}, {"credits", "48"}}));

    user().logout();
    // After the logout only the language, the device and the cart remain, and no address is passed
    // on.
    EXPECT_EQ(tags().keys(), QStringList({"lang", "did", "cart"}));
    EXPECT_EQ(kits.asked("oneSignal.syncHashedEmail").size(), 0);
}

class NotificationScreens : public ServicesTest {
protected:
    // Clears the journal before opening, so topic changes and visits to the system settings are
    // counted from this opening on.
    void openSettings() {
        user().firebasePushToken = "token";
        Journal::clear();
        app.open<NotifySetViewController>();
        clock.advance(1);
    }
    bool isOn(const QString& kind) { return app.find<Switch>("Notify." + kind)->isOn(); }
    static qsizetype settingsOpened() {
        return askedFor("otherApps.open", "address").count(OtherApps::settingsPageAddress());
    }
};

TEST_F(NotificationScreens, TheTopicFollowsThePromotionSwitchAndARefusedSwitchGoesBack) {
    startAsCustomer();
    // With the permission given, the explanation stays away and the switches can be tapped at
    // once.
    Permission::set(Permission::Kind::Push, true);
    openSettings();
    app.tap("Notify.promotion");
    EXPECT_EQ(shop.requests(choicePath).last().param("notify[promotion]"), "0");
    EXPECT_EQ(EXUtil::getVal("isNoEDMAlert"), "1");
    // Opening the screen with promotions on joins the topic, and switching them off leaves it.
    EXPECT_EQ(topicChanges(), "+-");

    openSettings();
    EXPECT_EQ(QList<bool>({isOn("promotion"), isOn("shopcart"), isOn("order")}), QList<bool>({0, 1, 1}));
    app.tap("Notify.shopcart");
    EXPECT_EQ(EXUtil::getVal("isNoCartAlert"), "1");

    // The tap tries to switch promotions on again. After the refusal the switch, the stored mark
    // and the topic must all stay off; the single "-" below comes from opening the screen.
    shop.reply(choicePath, refusal("Not today"));
    app.tap("Notify.promotion");
    EXPECT_TRUE(app.sees("Not today"));
    EXPECT_FALSE(isOn("promotion"));
    EXPECT_EQ(EXUtil::getVal("isNoEDMAlert"), "1");
    EXPECT_EQ(topicChanges(), "-");
    EXPECT_FALSE(isLocked());
}

TEST_F(NotificationScreens, WithoutPermissionTheyExplainOnceAndShowATipUntilItIsGiven) {
    startAsCustomer();
    openSettings();
    app.tap(text("ALLOW"));
    EXPECT_EQ(settingsOpened(), 1);

    openSettings();
    EXPECT_FALSE(app.sees(text("ALLOW")));
    // On the second visit the tip takes the place of the explanation and also leads to the system
    // settings. The count is 1 again because openSettings() has cleared the journal.
    app.tap(text("NO.PUSH.PERM"));
    EXPECT_EQ(settingsOpened(), 1);

    // She gives the permission outside the app, so the screen has to look again when the app
    // returns to the front.
    Application::enterBackground();
    Permission::set(Permission::Kind::Push, true);
    Application::enterForeground();
    clock.advance(1.3);
    EXPECT_FALSE(app.sees(text("NO.PUSH.PERM")));
}

TEST_F(NotificationScreens, TheSecondStartInvitesOnceAndHoldsOtherPopUpsBackMeanwhile) {
    start();
    // Removes the mark that the invitation was shown, so that this second start shows it. While it
    // is open, isHasPop keeps other pop-ups back.
    start({.prepare = [] { UserDefaults::remove(RegisterNotifyHandler::shownKey); }});
    EXPECT_TRUE(IContext::getCtx()->envs->isHasPop);
    // Despite its key, this button leads to the system settings, and it also ends the invitation.
    app.tap(text("LABEL.NOTIFY.NOT.ME"));
    clock.advance(1);
    EXPECT_EQ(settingsOpened(), 1);
    EXPECT_FALSE(IContext::getCtx()->envs->isHasPop);

    // The first showing has set the mark, so even a direct call shows nothing now.
    RegisterNotifyHandler::showRegisterNotify();
    clock.advance(1);
    EXPECT_FALSE(app.sees(text("LABEL.NOTIFY.NOT.ME")));
}

TEST_F(NotificationScreens, NoTextIsCutOff) {
    for (const QString language : {"en-GB", "de-DE", "ar-AR"}) {
        startAsCustomer({.userDefaults = {{UserKey::language, language}}});
        // Both marks outlast a restart. Unless they are removed, the explanation and the
        // invitation would appear for the first language only.
        for (const char* key : {RegisterNotifyHandler::shownKey, "notifySetting"}) UserDefaults::remove(key);
        openSettings();
        app.keepPicture("explanation-" + language);
        app.tap(text("NO"));
        clock.advance(1);
        app.keepPicture("notifications-" + language);
        RegisterNotifyHandler::showRegisterNotify();
        clock.advance(1);
        app.keepPicture("invitation-" + language);
        EXPECT_EQ(cutOffTexts(), QStringList());
        // Putting the invitation off closes it without a visit to the system settings.
        app.tap(text("LABEl.NOTIFY.NOT.NOW"));
        clock.advance(1);
        EXPECT_EQ(settingsOpened(), 0);
        EXPECT_FALSE(app.sees(text("LABEl.NOTIFY.NOT.NOW")));
    }
}

}  // namespace
