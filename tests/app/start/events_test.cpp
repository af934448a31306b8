/*
 * Drives the app through its notifications and checks what each sets off: rating rewards, login
 * extras, avatar uploads, invitations and the scanner. A test posts a notification as the app
 * would, moves the clock by hand, and then looks at the screen, the requests the shop received or
 * the calls made to the kits. Every test begins logged in as the demo customer with an empty
 * journal. Times are checked just before and just after they are due, so the steps of the clock
 * add up and cannot be changed singly.
 */
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/core/remote_config.h"
#include "app/net/kq_cloud.h"
#include "demo/records/customers.h"
#include "demo/records/secrets.h"
#include "platform/core/notifications.h"
#include "platform/device/application.h"
#include "platform/device/permission.h"
#include "platform/net/cookies.h"
#include "platform/queues/clock.h"
#include "platform/store/keychain.h"
#include "tests/support/app_test.h"
#include "toolkit/media/barcode_reader.h"
#include "toolkit/motion/animation.h"
#include "user/currency/currency_handler.h"
#include "user/kq_user.h"
#include "user/user_handler.h"

namespace {

class Events : public AppTest {
protected:
    void SetUp() override {
        // The login must be in the keychain before the app starts and autoLogin() runs, as no test
        // types it in.
        Keychain::set("KelbrinCom", "usermail", DemoCustomer::demoEmail);
        Keychain::set("KelbrinCom", "userpass", DemoCustomer::demoPassword);
        app.start();
        clock.advance(2);
        UserHandler::autoLogin(true);
        app.settle();
        // Drops what start and login have recorded, so that the counts in the tests cover their
        // own steps alone.
        Journal::clear();
    }

    template <class Carried>
    void post(const Notification<Carried>& notification, const Payload& payload = {}) {
        // Posts by name with a loose payload, so the type the notification carries is not checked
        // against it here.
        Notifications::post(notification.name, payload);
        app.settle();
    }

    void leaveAndReturn() {
        Application::enterBackground();
        app.settle();
        Application::enterForeground();
        app.settle();
    }

    static KQUser& user() { return *IContext::getCtx()->user; }
};

TEST_F(Events, AnAcceptedRatingRequestIsRewardedOnceOnReturn) {
    // The second pass begins by leaving and returning after "Cancel", which proves that a declined
    // request earns nothing. The question appears between 1.9 and 2.4 seconds after the
    // notification.
    for (const char* answer : {"Cancel", "OK"}) {
        leaveAndReturn();
        EXPECT_EQ(shop.requests("customer", "gainPoints").count(), 0);
        post(Notify::app100);
        clock.advance(1.9);
        EXPECT_FALSE(app.seesPart("100 points"));
        clock.advance(0.5);
        app.tap(answer);
    }
    EXPECT_EQ(Keychain::get("KelbrinCom", "app100"), "1");
    EXPECT_EQ(kits.asked("rating.openRatingsPage").size(), 1);
    // The first return after "OK" claims the points and the second must not claim them again.
    leaveAndReturn();
    leaveAndReturn();
    EXPECT_EQ(shop.requests("customer", "gainPoints").count(), 1);
    EXPECT_TRUE(decrypted(shop.requests("customer", "gainPoints").last().param("key")).endsWith("|||2|||100"));
    // One for each of the four returns, two in the loop and two after it.
    EXPECT_EQ(kits.asked("application.setQuickActions").size(), 4);
}

TEST_F(Events, TheRewardForARatingOutlastsTheRunAndALostAnswer) {
    // In the first pass the app restarts before it has ever returned to the foreground. In the
    // second the claim is sent but its answer is lost. Either way the reward must still be due in
    // the next run.
    for (const bool isAnswerLost : {false, true}) {
        post(Notify::app100);
        clock.advance(2.5);
        app.tap("OK");
        if (isAnswerLost) {
            shop.drop("/index.php?com=customer&t=gainPoints");
            leaveAndReturn();
            // The shop has to answer again before the restart, or the repeated claim would fail
            // too.
            shop.recover();
        }
        app.restart();
        clock.advance(1);
        EXPECT_TRUE(app.seesPart("100 points")) << isAnswerLost;
    }
}

TEST_F(Events, ARunOfMoreThanAMonthKeepsLanguageAndCurrency) {
    CurrencyHandler::setCurrentCurrency("EUR");
    // A page of the shop may have set one of them for another time.
    Cookies::set(IContext::getCtx()->envs->hostServer, "currency", "EUR", 3600);
    // The cookie set above lasts an hour, so after 31 days the request can carry EUR only if the
    // app supplies the currency afresh. The language is held to the same.
    clock.set(Clock::date().addDays(31));
    KQCloud::get("/index.php?com=record&t=visit");
    const DemoRequest asked = shop.requests("record", "visit").last();
    EXPECT_EQ(asked.cookie("currency"), "EUR");
    EXPECT_EQ(asked.cookie("_kqLang"), "en-GB");
}

TEST_F(Events, TheRatingPromptWaitsTwoSeconds) {
    post(Notify::rateMe);
    clock.advance(1.9);
    EXPECT_EQ(kits.asked("rating.promptNow").size(), 0);
    clock.advance(0.2);
    EXPECT_EQ(kits.asked("rating.promptNow").size(), 1);
}

TEST_F(Events, ALoginDoesOnlyWhatItsSwitchesAllow) {
    const int score = user().userValues;
    // A token alone must not set anything off while the switches are still down.
    user().firebasePushToken = "token";
    post(Notify::userLogined, {});
    EXPECT_EQ(user().userValues, score);
    EXPECT_EQ(kits.asked("deepLink.setIdentity").size(), 0);
    EXPECT_EQ(kits.asked("deepLink.loadRewards").size() + kits.asked("oneSignal.playerId").size(), 0);

    // All switches are turned on together, so this test does not tell which of them governs which
    // call. The score rises by exactly one although the customer is both wholesaler and
    // dropshipper.
    IContext::getCtx()->remoteConfig->remoteConfigIsCheckGainPoints = true;
    Permission::set(Permission::Kind::Push, true);
    user().isWholeSaler = user().isDropshipUser = true;
    post(Notify::userLogined, {});
    EXPECT_EQ(user().userValues, score + 1);
    EXPECT_EQ(kits.asked("deepLink.setIdentity").size(), 1);
    EXPECT_EQ(kits.asked("deepLink.loadRewards").size(), 1);
    EXPECT_EQ(kits.asked("oneSignal.playerId").size(), 1);
}

TEST_F(Events, AnAvatarChangesOnlyOnceTheShopHasIt) {
    const Image photo = Image::filled(Qt::red, {8, 8});
    const QString former = user().avatar;
    QList<Image> announced;
    Notifications::observe(Notify::userAvatarPhotoChange, [&](const Image& image) { announced << image; });

    // Three failures in a row: a server error, an answer that is no dictionary, and a photo that
    // is too large, which has a text of its own. None may change the avatar or announce the photo.
    shop.fail("/index.php?com=customer&t=uploadAvatar", 503);
    post(Notify::userPhotoImageUpload, photo);
    shop.recover();
    shop.replyText("/index.php?com=customer&t=uploadAvatar", "[]");
    post(Notify::userPhotoImageUpload, photo);
    shop.fail("/index.php?com=customer&t=uploadAvatar", 413);
    post(Notify::userPhotoImageUpload, photo);
    EXPECT_TRUE(app.sees(KQLanguage::get("MSG.PHOTO.TOOLARGE")));
    EXPECT_EQ(user().avatar, former);
    shop.recover();
    post(Notify::userPhotoImageUpload, photo);
    EXPECT_TRUE(user().avatar.contains("/images/customers/"));
    // Four uploads were posted and one succeeded, so the list holds the photo once.
    EXPECT_TRUE(announced == QList{photo});
    EXPECT_EQ(shop.requests("customer", "uploadAvatar").last().param("customers_id"), user().userId.get());

    // The customer logs out while the upload is under way. The late answer must neither give the
    // logged out user an avatar nor announce the photo; clearing the avatar first makes such a
    // change visible.
    shop.hold("/index.php?com=customer&t=uploadAvatar");
    post(Notify::userPhotoImageUpload, photo);
    user().logout();
    user().avatar = "";
    shop.recover();
    app.settle();
    EXPECT_EQ(user().avatar, "");
    EXPECT_EQ(announced.size(), 1);
}

TEST_F(Events, AnInvitationSlidesInStaysAndGoes) {
    const QString text = "Ben invited you to join us!";
    post(Notify::invitedByUserFirstOpen, {{"name", "Ben"}, {"photo", shop.address("images", "/images/avatar/B.png")}});
    // The banner comes after about 3 seconds: nothing at 2.9, still partly above the screen at
    // 3.2, in place at 9.9 and removed by 10.6.
    clock.advance(2.9);
    EXPECT_FALSE(app.sees(text));
    clock.advance(0.3);
    // Held by reference, so that its superview can still be asked for once the banner has left the
    // screen.
    const Ref<View> banner = app.find("Invitation");
    ASSERT_TRUE(banner);
    EXPECT_LT(shownFrame(banner).y(), 0);
    clock.advance(6.7);
    EXPECT_TRUE(app.sees(text));
    app.keepPicture("invitation");
    clock.advance(0.7);
    EXPECT_FALSE(banner->superview());
}

TEST_F(Events, TheScannerHandsOnItsFirstCodeOnceAfterItHasClosed) {
    post(Notify::scanBarCode);
    app.tap("Cancel");
    app.waitForScreens();
    EXPECT_FALSE(app.top<BarcodeReader>());

    post(Notify::scanBarCode);
    const Ref<View> line = app.find("ScanLine");
    clock.advance(4);
    app.keepPicture("scanner");
    // After 4 seconds the moving line must have left the top edge and still be inside its view.
    EXPECT_GT(line->y(), 10);
    EXPECT_LT(line->bottom(), line->superview()->height());

    const auto reader = app.top<BarcodeReader>();
    // An empty reading is no code, so the scanner stays open.
    reader->onRead({});
    app.waitForScreens();
    EXPECT_TRUE(app.top() == reader);
    // Two frames may see the same code before the scanner has closed. The code must not appear
    // until it has, and the single "Cancel" below would leave a second message standing if both
    // frames were handed on.
    for (int frame = 0; frame < 2; ++frame) reader->onRead({{Barcodes::Kind::Ean8, "96385074"}});
    EXPECT_FALSE(app.sees("96385074"));
    app.waitForScreens();
    EXPECT_FALSE(app.top<BarcodeReader>());
    EXPECT_TRUE(app.sees("96385074"));
    app.tap("Cancel");
    clock.advance(1);
    EXPECT_FALSE(app.sees("96385074"));
}

}  // namespace
