/*
 * Drives the platform kits against TestKits, which plays the outside services. A test queues what
 * a service will say (answer, fail, cancel, hold), calls the kit, and lets settle() deliver the
 * pending callbacks. It then compares what the listener heard, what kits.asked recorded, or what
 * the journal holds. The order matters: an answer is queued before the call that should use it,
 * and a screen replies only after show().
 */
#include <QFile>

#include "platform/core/per_app.h"
#include "platform/device/application_delegate.h"
#include "platform/kits/card_kit.h"
#include "platform/kits/deep_link_kit.h"
#include "platform/kits/device_pay_kit.h"
#include "platform/kits/facebook_kit.h"
#include "platform/kits/one_signal_kit.h"
#include "platform/kits/rating_kit.h"
#include "platform/kits/remote_config_kit.h"
#include "platform/kits/stand_in.h"
#include "platform/kits/video_channel_kit.h"
#include "platform/kits/vk_kit.h"
#include "platform/kits/web_analytics_kit.h"
#include "platform/store/settings.h"
#include "tests/support/platform_test.h"
#include "tests/support/test_kits.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Writes the callbacks of all three delegates into one list, so a test checks their order and
// number as well as their content.
struct Listener : Counted, CardFormDelegate, DevicePayDelegate, VkDelegate {
    void cardFormSucceeded(const QString& nonce) override { heard << nonce; }
    void cardFormCancelled() override { heard << "cancelled"; }
    void didAuthorizePayment(const Json& payment, const Callback<void(bool)>& done) override {
        heard << payment.path("contact.city").toText();
        // Kept rather than called, so the test decides when, and how often, the shop's status is
        // reported.
        report = done;
    }
    void paymentSheetFinished() override { heard << "finished"; }
    void didAuthorize(const Json& account) override { heard << "account " + account["userId"].toText(); }
    void authorizationFailed() override { heard << "failed"; }
    void needsCaptcha() override { heard << "captcha"; }

    QStringList heard;
    Callback<void(bool)> report;
};

const DevicePayKit::Request payment = {
    .networks = {"Visa"}, .countryCode = "US", .currencyCode = "USD", .amount = "12.50"};

class Kits : public PlatformTest {
protected:
    // Plays the system presenting a screen. Creating a form or sheet is not enough, since its
    // answer starts with didAppear().
    void show(const Ref<Counted>& screen) {
        screen.as<StandIn>()->didAppear();
        settle();
    }

    // Returns the total of prompts since the test began, not those caused by this call, because
    // kits.asked keeps earlier questions.
    int promptsAfterUses(int uses) {
        for (int i = 0; i < uses; ++i) {
            RatingKit::countUse();
            settle();
        }
        return kits.asked("rating.promptNow").size();
    }

    TestKits kits;
    // The fixture's own strong reference; a test that clears it can see whether a kit still holds
    // the listener.
    Ref<Listener> listener = make<Listener>();
};

}  // namespace

TEST_F(Kits, ThereIsNoCardClientWithoutAnAcceptedToken) {
    EXPECT_FALSE(CardKit::client(""));
    // A queued failure is spent by one call: the next client("token") is refused and the one after
    // it succeeds.
    kits.fail("card.client", "expired");
    EXPECT_FALSE(CardKit::client("token"));
    EXPECT_TRUE(CardKit::client("token"));
}

TEST_F(Kits, TheCardFormAnswersOnlyOnceItIsShown) {
    kits.answer("card.form", "nonce-1");
    const auto form = CardKit::client("token")->form({}, listener);
    settle();
    EXPECT_THAT(listener->heard, IsEmpty());
    show(form);
    // No answer is left in the queue for this second form, and the listener hears that as a
    // cancellation.
    show(CardKit::client("token")->form({}, listener));
    EXPECT_THAT(listener->heard, ElementsAre("nonce-1", "cancelled"));
}

TEST_F(Kits, AFormClosedByTheCallersButtonGivesNoLateNonce) {
    // Keeps the question open while the form is closed, so that the nonce arrives after the
    // button. A form that still listened then would add "nonce-1" to the list.
    kits.hold("card.form");
    const auto form =
        CardKit::client("token")->form({.onLeftButton = [this] { listener->heard << "button"; }}, listener);
    show(form);
    form.as<StandIn>()->tapLeftButton();
    kits.answer("card.form", "nonce-1");
    kits.release("card.form");
    settle();
    EXPECT_THAT(listener->heard, ElementsAre("button"));
}

TEST_F(Kits, PaymentScreensNeitherKeepNorReachADelegateThatHasGone) {
    kits.answer("card.form", "nonce-1");
    kits.answer("devicePay.sheet", {{"token", "t"}});
    const auto form = CardKit::client("token")->form({}, listener);
    const auto sheet = DevicePayKit::sheet(payment, listener);
    // The exchange takes the last reference of the test, which dies at the end of this statement.
    // The weak one is empty only if neither screen holds a strong reference to its delegate.
    const auto gone = weak(std::exchange(listener, nullptr));
    EXPECT_FALSE(gone);
    // The queued answers now arrive for a delegate that no longer exists, and showing both screens
    // must simply pass.
    show(form);
    show(sheet);
}

TEST_F(Kits, ThePaymentSheetFinishesOnceAfterTheShopsStatusOrACancel) {
    kits.answer("devicePay.sheet", {{"contact", {{"city", "Oslo"}}}});
    show(DevicePayKit::sheet(payment, listener));
    EXPECT_THAT(listener->heard, ElementsAre("Oslo"));
    listener->report(true);
    // A second report for the same payment is ignored: one "finished" is heard for this sheet, and
    // one devicePay.report with true is sent.
    listener->report(false);
    settle();
    // This sheet has no queued answer, so it finishes without asking for an authorization:
    // "finished" is heard again but no second city.
    show(DevicePayKit::sheet(payment, listener));
    EXPECT_THAT(listener->heard, ElementsAre("Oslo", "finished", "finished"));
    EXPECT_THAT(kits.asked("devicePay.report"), ElementsAre(Json{{"succeeded", true}}));
    // Without a country and a currency code there is no sheet at all, so callers have to check the
    // result.
    EXPECT_FALSE(DevicePayKit::sheet({.networks = {"Visa"}, .amount = "1"}, listener));
}

TEST_F(Kits, NoSecretReachesTheJournal) {
    // Puts the same marker into the settings, the service answers and the arguments of each kit,
    // so that one search below covers them together.
    Settings::set("kits.videoChannel.clientSecret", "s3cret");
    kits.answer("facebook.logIn", {{"token", "s3cret"}});
    kits.answer("videoChannel.signIn", "s3cret");
    FacebookKit::logIn({"email"}, nullptr, {});
    FacebookKit::openAddress("fb1://authorize#access_token=s3cret", "app");
    DeepLinkKit::continueActivity("https://m.shop.example/reset?encrypt=s3cret");
    CardKit::client("s3cret")->nonceOfDevicePayment({{"token", "s3cret"}}, {});
    OneSignalKit::sendTags({{"fcm", "s3cret"}});
    // The address itself contains the marker, so it would be found if it were journaled in clear
    // rather than hashed.
    OneSignalKit::syncHashedEmail("s3cret@mail.example");
    show(VideoChannelKit::signInScreen({}));

    EXPECT_EQ(FacebookKit::currentToken(), "s3cret");
    // Arguments are searched in serialized form, which also finds a marker nested inside an
    // object.
    for (const Journal::Entry& entry : Journal::entries())
        EXPECT_FALSE(entry.arguments.serialize().contains("s3cret")) << qPrintable(entry.call);
    FacebookKit::logOut();
    EXPECT_EQ(FacebookKit::currentToken(), "");
}

TEST_F(Kits, VkKeepsOnlyAnAuthorizedAccount) {
    VkKit::start(listener);
    kits.answer("vk.authorize", {{"captcha", true}});
    kits.cancel("vk.authorize");
    // Three attempts against two queued outcomes. They are heard as "captcha", "account " and
    // "failed"; the second reaches didAuthorize without a user id, and account() stays absent
    // after all of them.
    for (int i = 0; i < 3; ++i) VkKit::authorize({"email"});
    settle();
    EXPECT_TRUE(VkKit::account().isAbsent());

    kits.answer("vk.authorize", {{"userId", "7"}});
    VkKit::authorize({"email"});
    settle();
    EXPECT_THAT(listener->heard, ElementsAre("captcha", "account ", "failed", "account 7"));
    EXPECT_EQ(VkKit::account()["userId"], "7");
}

TEST_F(Kits, ALinkThatTheServiceTakesReachesTheOpeningHandler) {
    QStringList routes;
    kits.answer("deepLink.start", {{"path", "first"}});
    DeepLinkKit::start({.address = "kelbrin://open?token=7"},
                       [&](const KitAnswer& answer) { routes << answer.value["path"].toText(); });
    // The journal keeps the address without its query, so the token does not appear in it.
    EXPECT_EQ(Journal::entries("deepLink").last().arguments["address"], "kelbrin://open");
    EXPECT_FALSE(DeepLinkKit::continueActivity("https://m.shop.example/"));
    // The call above had no answer waiting and returned false. With one queued, the link is taken,
    // and its path goes to the handler that was passed to start().
    kits.answer("deepLink.continueActivity", {{"path", "second"}});
    EXPECT_TRUE(DeepLinkKit::continueActivity("https://link.example/a"));
    settle();
    EXPECT_THAT(routes, ElementsAre("first", "second"));
}

TEST_F(Kits, OnlyASuccessfulRedemptionSpendsCredits) {
    kits.answer("deepLink.loadRewards", 130);
    kits.answer("deepLink.redeem", true);
    DeepLinkKit::loadRewards({});
    // 130 loaded less 100 redeemed leaves 30. The redemption of 10 has no queued answer, so it
    // does not succeed and must not lower the balance to 20.
    DeepLinkKit::redeem(100, {});
    DeepLinkKit::redeem(10, {});
    settle();
    EXPECT_EQ(DeepLinkKit::credits(), 30);
}

TEST_F(Kits, RemoteValuesCountOnceActivatedAndSurviveAFailedFetch) {
    kits.answer("remoteConfig.fetch", {{"switch", "1"}});
    RemoteConfigKit::fetch(3600, {});
    // Nothing is queued for this second fetch, so it fails; the values of the first must still be
    // there to activate.
    RemoteConfigKit::fetch(3600, {});
    settle();
    // Fetched values stay invisible until activate(), and until then an unknown name reads as
    // empty text.
    EXPECT_EQ(RemoteConfigKit::text("switch"), "");
    RemoteConfigKit::activate();
    EXPECT_EQ(RemoteConfigKit::text("switch"), "1");
}

TEST_F(Kits, StickyFieldsGoWithLaterHitsButCampaignFieldsWithOne) {
    WebAnalyticsKit::setField("&cd", "Home");
    // Only utm_source yields a field: "a%26b+c" is decoded to "a&b c". The empty utm_medium, the
    // plain id and the utm_term behind the # are left out.
    WebAnalyticsKit::screen(WebAnalyticsKit::campaignFields("app://x?utm_source=a%26b+c&utm_medium=&id=3#utm_term=t"));
    WebAnalyticsKit::event("Base", "Tap", "");
    EXPECT_EQ(kits.asked("webAnalytics.screen").value(0)["fields"], Json({{"&cd", "Home"}, {"&cs", "a&b c"}}));
    // The campaign field went with the screen hit alone, while "&cd" from setField is still sent.
    EXPECT_EQ(kits.asked("webAnalytics.event").value(0)["fields"], (Json{{"&cd", "Home"}}));
}

TEST_F(Kits, TheRatingPromptWaitsForItsUsesThenForTheReminderAndEndsWithARating) {
    // The third use brings the first prompt, answered "later". On day 14 a further use brings
    // none. On day 15 three uses bring one more, a total of 2, because the answer "rate" ends the
    // prompting and opens the store once.
    RatingKit::configure({.usesUntilPrompt = 3, .daysUntilReminder = 15});
    kits.answer("rating.promptNow", "later");
    kits.answer("rating.promptNow", "rate");
    EXPECT_EQ(promptsAfterUses(2), 0);
    EXPECT_EQ(promptsAfterUses(1), 1);
    clock.set(startDate().addDays(14));
    EXPECT_EQ(promptsAfterUses(1), 1);
    EXPECT_FALSE(RatingKit::wasAnyVersionRated());
    clock.set(startDate().addDays(15));
    EXPECT_EQ(promptsAfterUses(3), 2);
    EXPECT_TRUE(RatingKit::wasAnyVersionRated());
    EXPECT_EQ(kits.asked("otherApps.open").size(), 1);
}

TEST_F(Kits, AFilmIsUploadedOnlyAfterASignInWhichOutlivesTheRun) {
    QFile film(rootFolder() + "/film.mov");
    // The flush puts the five bytes on disk before the upload opens the file by its name.
    ASSERT_TRUE(film.open(QIODevice::WriteOnly) && film.write("12345") && film.flush());
    QStringList heard;
    const auto upload = [&](const QString& file) {
        kits.always("videoChannel.upload", "id1");
        VideoChannelKit::upload(
            file, {}, [&](qint64 sent, qint64 total) { heard << QString("%1/%2").arg(sent).arg(total); },
            [&](const KitAnswer& answer) { heard << (answer.isDone() ? answer.value.toText() : "failed"); });
        settle();
    };
    upload(film.fileName());
    kits.answer("videoChannel.signIn", "authorization");
    show(VideoChannelKit::signInScreen({}));
    // The sign-in must be read back from storage after this, since the uploads below do not sign
    // in again.
    closeApp();
    upload(rootFolder() + "/missing.mov");
    upload(film.fileName());
    // The first "failed" is the upload before the sign-in, the second the missing file. The
    // progress then runs from 0 to the 5 bytes written above, ahead of the id.
    EXPECT_THAT(heard, ElementsAre("failed", "failed", "0/5", "5/5", "id1"));
    EXPECT_EQ(kits.asked("videoChannel.upload").last()["type"], "video/quicktime");
}
