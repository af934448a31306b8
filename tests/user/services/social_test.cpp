/*
 * Logs in through Facebook, Google and VK with scripted answers, and checks what the app does with
 * its outside services at launch. A provider's answer goes through its handler into one login
 * request to the shop, and from there into the user, the keychain and the last login type, before
 * the completion callback runs. Answers must be scripted before the login starts. SetUp has
 * already started the app for the social logins, so a further start() in those tests is a restart,
 * which shows what outlives the running app.
 */
#include "app/core/notify.h"
#include "app/core/remote_config.h"
#include "platform/core/notifications.h"
#include "platform/kits/facebook_kit.h"
#include "platform/kits/video_channel_kit.h"
#include "platform/store/keychain.h"
#include "platform/store/settings.h"
#include "tests/support/logged_events.h"
#include "tests/user/services/services_test.h"
#include "user/coupon_handler.h"
#include "user/login/login_handler.h"
#include "user/login/login_view_controller.h"
#include "user/social/facebook_handler.h"
#include "user/social/google_handler.h"
#include "user/social/vk_handler.h"

namespace {

constexpr auto loginPath = "/index.php?com=login&t=thirdPartyLogin";
constexpr auto couponPath = "/index.php?com=customer&t=giveCoupon";

class SocialLogins : public ServicesTest {
protected:
    // Starts without a stored login, so each test begins as a guest.
    void SetUp() override { start(); }

    // These answers hold for repeated logins, and a test can still script a different one for a
    // single case. VK gives no name, which is why its mail address is expected as the name below.
    static void confirmEveryone() {
        TestKits::always("facebook.logIn", Json{{"permissions", Json::list({"email"})}, {"token", "fb-token"}});
        TestKits::always("facebook.me", Json{{"id", "11"}, {"name", "Mara van Dyk"}, {"email", "mara@mail.example"}});
        TestKits::always("googleSignIn.signIn", Json{{"userId", "22"},
                                                     {"idToken", "g-token"},
                                                     {"name", "Tomas Okafor"},
                                                     {"givenName", "Tomas"},
                                                     {"email", "tomas@mail.example"}});
        TestKits::always("vk.authorize",
                         Json{{"userId", "33"}, {"email", "irina@mail.example"}, {"token", "vk-token"}});
    }
    // The type is the same word that the shop receives and that getLastLoginType() returns.
    // Settling here means that a caller can check the outcome at once.
    void logInWith(const QString& type) {
        const Callback<> count = [this] { ++completions; };
        if (type == u"facebook") FacebookHandler::login(count, app.top());
        if (type == u"google") GoogleHandler::instance()->login(count);
        if (type == u"vk") VKHandler::instance()->login(count);
        app.settle();
    }

    // Counts finished logins. A login that fails or is cancelled must leave it as it was.
    int completions = 0;
};

TEST_F(SocialLogins, EachProviderSendsAndKeepsItsOwnFields) {
    // The order of the rows matters: VK stores neither mail nor secret, so its row expects those
    // that Google left in the keychain just before. Facebook's name is split at the first blank,
    // "Mara van Dyk" into "Mara" and "van Dyk". Google's answer has no family name, and VK's login
    // empties both.
    const struct {
        QString type, name, token, mail, avatar, storedMail, storedSecret, names, event;
    } logins[] = {
        {"facebook", "Mara van Dyk", "fb-token", "mara@mail.example", "http://graph.social.example/11/picture",
         "mara@mail.example", "11", "Mara|van Dyk", "Login Facebook_Success"},
        {"google", "Tomas Okafor", "g-token", "tomas@mail.example", "", "tomas@mail.example", "22", "Tomas|",
         "Login Google_Success"},
        {"vk", "irina@mail.example", "vk-token", "irina@mail.example", "", "tomas@mail.example", "22", "|",
         "Login VK_Success"},
    };
    confirmEveryone();
    // Takes its row as auto because the struct of the table has no name.
    const auto expectLogin = [&](const auto& login) {
        SCOPED_TRACE(qPrintable(login.type));
        completions = 0;
        logInWith(login.type);
        const DemoRequest request = shop.requests(loginPath).last();
        EXPECT_EQ(QStringList(
                      {request.param("type"), request.param("name"), request.param("token"), request.param("avatar")}),
                  QStringList({login.type, login.name, login.token, login.avatar}));
        // Google sends the avatar field although it is empty, while VK leaves it out. Comparing
        // the values alone would not tell these two apart.
        EXPECT_EQ(request.has("avatar"), login.type != u"vk");
        EXPECT_EQ(user().usermail, login.mail);
        EXPECT_EQ(secret(KeychainItem::mail), login.storedMail);
        EXPECT_EQ(secret(KeychainItem::password), login.storedSecret);
        // A login with another provider must also remove the Facebook token of the one before.
        EXPECT_EQ(secret("fbtoken"), login.type == u"facebook" ? "fb-token" : "");
        EXPECT_EQ(EXUtil::getVal("givenName") + '|' + EXUtil::getVal("familyName"), login.names);
        EXPECT_EQ(LoginHandler::getLastLoginType(), login.type);
        EXPECT_EQ(loggedEvents("Login ").last(), login.event);
        EXPECT_EQ(completions, 1);
        EXPECT_FALSE(isLocked());
    };
    for (const auto& login : logins) expectLogin(login);
    // Otherwise the next start would open the former account.
    shop.cutShort(loginPath);
    // Goes through the table once more in the same order, each time from a guest, now with the
    // shop's answer to the login cut short. What is kept must be the same as before.
    for (const auto& login : logins) {
        user().becomeGuest();
        Notifications::post(Notify::userLogout);
        expectLogin(login);
    }
}

TEST_F(SocialLogins, OnlyWhoeverIsLoggedInStaysSignedInElsewhere) {
    // Joins both tokens, so a match with one of them also proves that the other is gone, and an
    // empty result that neither is left.
    const auto signedIn = [] { return FacebookKit::currentToken() + VkKit::account().safeString("token"); };
    confirmEveryone();
    for (const auto& [type, token] : {std::pair{"facebook", "fb-token"}, {"vk", "vk-token"}, {"google", ""}}) {
        logInWith(type);
        EXPECT_EQ(signedIn(), token);
        EXPECT_FALSE(VideoChannelKit::mayUpload());
        // Plants a permission that the next login has to remove. The check above therefore has
        // something to find from the second turn on.
        Keychain::set(Settings::text("kits.videoChannel.keychainItem"), "OAuth", "hers");
    }
    // The last turn was Google's, so a token is needed again before the logout can be seen to
    // remove it.
    logInWith("facebook");
    Notifications::post(Notify::forceLogout);
    EXPECT_EQ(signedIn() + secret("fbtoken"), "");
}

TEST_F(SocialLogins, WhateverGoesWrongNothingIsKeptAndNoOverlayStays) {
    // Returns a function instead of scripting the answer at once, so that each case sets up its
    // own trouble just before its login. The copies keep call and value alive until then.
    const auto answer = [](const char* call, const Json& value) { return [=] { TestKits::answer(call, value); }; };
    const auto refuse = [this] { shop.reply(loginPath, refusal("Account closed")); };
    // Rows without a message are cancelled logins and the captcha, for which the loop checks no
    // text.
    const struct {
        QString type;
        Callback<> trouble;
        QString message;
    } cases[] = {
        {"facebook", [] { TestKits::cancel("facebook.logIn"); }},
        {"facebook", [] { TestKits::fail("facebook.logIn", "Try later"); }, "Try later"},
        {"facebook", answer("facebook.logIn", {{"token", "t"}}), text("ERRMSG.LOGIN.NOMAIL")},
        {"facebook", [] { TestKits::fail("facebook.me", "Gone"); }, text("ERRMSG.LOGIN.NONAME")},
        {"google", [] { TestKits::cancel("googleSignIn.signIn"); }},
        {"google", answer("googleSignIn.signIn", {{"name", "T"}}), text("ERRMSG.LOGIN.NOMAIL")},
        {"google", answer("googleSignIn.signIn", {{"email", "t@mail.example"}}), text("ERRMSG.LOGIN.NONAME")},
        {"vk", [] { TestKits::cancel("vk.authorize"); }},
        {"vk", answer("vk.authorize", {{"captcha", true}})},
        {"facebook", refuse, "Account closed"},
        {"vk", refuse, "Account closed"},
    };
    confirmEveryone();
    for (const auto& [type, trouble, message] : cases) {
        SCOPED_TRACE(qPrintable(type + ' ' + message));
        trouble();
        logInWith(type);
        EXPECT_FALSE(isLocked());
        if (!message.isEmpty()) EXPECT_TRUE(app.sees(message));
        // Lets a message disappear before the next case, since neighbouring rows may expect the
        // same text.
        clock.advance(4);
    }
    // Only the two refused logins got as far as the shop. The others ended at the provider, and
    // they log no failure either.
    EXPECT_EQ(shop.requests(loginPath).count(), 2);
    EXPECT_EQ(loggedEvents("Login "), QStringList({"Login Facebook_Fail", "Login VK_Fail"}));
    EXPECT_EQ(completions, 0);
    EXPECT_FALSE(user().isLogined);
    // Joined strings are empty only if both are, so neither a mail address nor a login type was
    // kept.
    EXPECT_EQ(secret(KeychainItem::mail) + LoginHandler::getLastLoginType(), "");
}

// The app cannot make that login again by itself.
TEST_F(SocialLogins, AfterAStartWithoutAConnectionTheLoginScreenLeadsHerOnOnceTheShopNamesHer) {
    constexpr auto askShop = "/index.php?com=index&t=getIndexData";
    confirmEveryone();
    logInWith("facebook");
    shop.drop("/index.php*");
    start();
    EXPECT_FALSE(user().isLogined);
    shop.recover();
    // Keeps back the answer that tells who she is, so that the login screen can be seen with its
    // hint before it gives way to her account.
    shop.hold(askShop);
    app.open<LoginViewController>();
    EXPECT_TRUE(app.seesPart("Last time you logged in"));
    shop.recover();
    app.waitForScreens();
    clock.advance(1);
    EXPECT_EQ(app.top()->className(), "MyAccountViewController");
    EXPECT_FALSE(app.seesPart("Last time you logged in"));
}

TEST_F(SocialLogins, TheStandInsLogInFromTheLoginScreenAndTheWelcomeCouponComesOnce) {
    // Restarts with the setting on, since SetUp has already started the app without it.
    start({.settings = {{"kits.standIns", true}}});
    const auto login = app.open<LoginViewController>();
    GoogleHandler::instance()->login([this] { ++completions; });
    app.tap("Sign in");
    clock.advance(2);
    EXPECT_EQ(completions, 1);
    // The login was started with a callback of its own, so the login screen below stays where it
    // is.
    EXPECT_EQ(app.top(), login);
    EXPECT_TRUE(app.seesPart("“App welcome”"));
    EXPECT_EQ(shop.requests(couponPath).last().param("device_id"), user().deviceId);

    start();
    EXPECT_EQ(user().usermail, "tomas@mail.example");
    // The restart logs her in again but asks for no second coupon: the count is still one.
    EXPECT_EQ(shop.requests(couponPath).count(), 1);
}

TEST_F(SocialLogins, TheWelcomeCouponIsToldOnceTheGreetingHasGone) {
    app.open<LoginViewController>();
    app.tap("Sign up");
    app.type("SignupMail", "new@shop.example");
    for (const char* field : {"SignupPass", "SignupRepass"}) app.type(field, "secret-1");
    app.tap("SignupSubmit");
    EXPECT_TRUE(app.sees("Welcome! Your account is ready."));
    EXPECT_FALSE(app.seesPart("“App welcome”"));
    // The greeting has to be gone before the coupon is told, or the two would cover each other.
    clock.advance(3);
    EXPECT_FALSE(app.find("Toast"));
    EXPECT_TRUE(app.seesPart("“App welcome”"));
}

TEST_F(SocialLogins, WithoutACouponTheShopIsAskedAgain) {
    // The first reply succeeds without naming a coupon, the second names one but is a refusal.
    // Neither may be shown or count as given, so the calls after them still ask the shop.
    for (const Json& reply : {success(), refusal("No").set("coupon_name", "Void"), success()}) {
        shop.reply(couponPath, reply);
        CouponHandler::giveCouponFirstUse();
        EXPECT_FALSE(app.sees(text("OK")));
    }
    EXPECT_EQ(shop.requests(couponPath).count(), 3);
}

using ServicesAtLaunch = ServicesTest;

TEST_F(ServicesAtLaunch, OnlyAOneSwitchesOnAndAFailedFetchChangesNothing) {
    // The order is that of the expected lists: shipping method, viewed content, points, large
    // pictures.
    const auto switches = [] {
        const RemoteConfig& config = *IContext::getCtx()->remoteConfig;
        return QList<bool>{config.remoteConfigIsShowShipMethod, config.remoteConfigIsPushViewedContent,
                           config.remoteConfigIsCheckGainPoints, config.remoteConfigIsUseProdLargeImgs};
    };
    start();
    // These are the values before any answer has been scripted. Only the large pictures are on.
    EXPECT_EQ(switches(), QList<bool>({false, false, false, true}));

    for (const bool isBeta : {false, true}) {
        // The fetch must be held before the launch asks for it. That leaves time to set the beta
        // flag, which decides how the answer is read.
        start({.prepare = [] { TestKits::hold("remoteConfig.fetch"); }});
        IContext::getCtx()->ENVS_HOST_BETA_USE = isBeta;
        kits.answer("remoteConfig.fetch", {{"showShipMethod", "true"},
                                           {"pushViewedContent", "1"},
                                           {"checkGainPoints", "1"},
                                           {"largeProdNameKeys", "dress"}});
        kits.release("remoteConfig.fetch");
        app.settle();
        // "true" does not switch on the shipping method, since only "1" does. Viewed content has
        // its "1" but stays off in beta, and the large pictures go off with this answer.
        EXPECT_EQ(switches(), QList<bool>({false, !isBeta, true, false}));
        EXPECT_EQ(IContext::getCtx()->remoteConfig->remoteConfigLargeProdNameKeys.get(), "dress");
    }
}

TEST_F(ServicesAtLaunch, TheLinkOfAnAdvertOpensAfterTheInstallationOnly) {
    const StartOptions options = {
        .prepare = [] { TestKits::answer("facebook.fetchDeferredLink", "kelbrin://prod-1002"); }};
    start(options);
    EXPECT_EQ(app.top()->className(), "ProdDetailNewViewController");
    // The kit would give the same link again, but a second launch has to stay on the home screen.
    start(options);
    EXPECT_EQ(app.top()->className(), "HomeViewController");
}

}  // namespace
