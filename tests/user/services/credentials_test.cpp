/*
 * Drives the screens for changing a password, resetting it by a mailed link and changing the
 * e-mail address against a simulated shop. Each test starts with a logged-in customer, opens a
 * screen, types and taps, and often makes the shop refuse, delay or lose an answer on the way.
 * What counts in the end is mostly the login kept in the keychain: logsInAtNextStart() restarts
 * the app without its session, so it succeeds only if the app has stored the address and password
 * that the shop now holds. Shop, keychain and user defaults carry over from one start to the next
 * within a test, so the order of steps matters throughout.
 */
#include "account/address/address_modify_view_controller.h"
#include "account/hub/edit_profile_view_controller.h"
#include "account/hub/my_account_view_controller.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "cart/cart_json.h"
#include "cart/cart_requests.h"
#include "platform/net/cookies.h"
#include "tests/support/cut_off_texts.h"
#include "tests/user/services/services_test.h"
#include "toolkit/text/text_field.h"
#include "user/credentials/change_pwd_view_controller.h"
#include "user/credentials/edit_mail_view_controller.h"
#include "user/credentials/reset_password_view_controller.h"
#include "user/credentials/set_new_email_view_controller.h"
#include "user/login/login_view_controller.h"
#include "user/session_renewal.h"
#include "user/user_handler.h"

namespace {

constexpr auto editPassword = "/index.php?com=customer&t=editPwd";
constexpr auto editEmail = "/index.php?com=customer&t=editEmail";
constexpr auto resetLink =
    "https://www.shop.example/index.php?com=newpwd&t=display&f=mail&tm=1489500000&c=demo-reset&encrypt=7001";
// The same link as resetLink, but with everything after t=display percent-encoded. Since %26 is &
// and %3D is =, a plain split at & yields one parameter t with the value display&f=mail&tm=... and
// no code at all, so the app has to decode twice to find the parts.
constexpr auto encodedResetLink =
    "https://www.shop.example/"
    "index.php?com=newpwd&t=display%26f%3Dmail%26tm%3D1489500000%26c%3Ddemo-reset%26encrypt%3D7001";
constexpr auto changeLink = "https://www.shop.example/index.php?com=customer&t=updateEmail&code=demo-change";
// The link that completes an address change, with its code hidden in the encoded value of t. The
// change link above leads to the form for the new address, this one makes that address valid.
constexpr auto encodedConfirmLink =
    "https://www.shop.example/index.php?com=customer&t=updateEmail%26code%3Ddemo-confirm";

class CredentialScreens : public ServicesTest {
protected:
    void SetUp() override { startAsCustomer(); }

    void fill(const QString& field, const QString& value) { app.find<TextField>(field)->setText(value); }
    void changePassword(const QString& present, const QString& wanted, const QString& repeated) {
        fill("OldPassword", present);
        fill("NewPassword", wanted);
        fill("RepeatedPassword", repeated);
        app.tap(text("SAVE"));
    }
    // Appends a blank to whatever is saved, so each use also checks that the form trims its input:
    // later expectations name the address without the blank.
    void saveMail(const QString& mail) {
        fill("NewMail", mail + ' ');
        app.tap(text("SAVE"));
    }
    // Resets with the unencoded link and lets the clock run until the outcome is on the screen.
    // Callers then answer its question with OK or CANCEL, or go straight on to a new start.
    void resetPassword() {
        app.open<ResetPasswordViewController>(resetLink);
        fill("NewPassword", "rainy7");
        fill("RepeatedPassword", "rainy7");
        app.tap(text("LABEL.ACCOUNT.CHANGE.NOW"));
        clock.advance(5);
    }
    // Without the session, by the stored login alone.
    bool logsInAtNextStart() {
        // This is more than a query: it clears the cookies and starts the app again, so a test has
        // to open its screens anew after calling it.
        start({.prepare = [] { Cookies::clear(); }});
        return user().isLogined;
    }
};

TEST_F(CredentialScreens, ANewPasswordIsCheckedInOrderAndThenServesTheNextStart) {
    const QString present = DemoCustomer::demoPassword, endless(400, u'x');
    // Each row shows which check comes first. Six blanks are long enough but count as no password;
    // "rain" and "snow" are both too short, yet the mismatch is reported; "rainy" matches itself
    // but has five characters. Only the last row passes all checks of the app and is refused by
    // the shop.
    const struct {
        QString present, wanted, repeated, message;
    } refused[] = {
        {"", "rainy-7", "other", text("ERRMSG.CHANGPWD.NEEDPWD")},
        {present, "      ", "      ", text("ERRMSG.CHANGPWD.NEEDPWD")},
        {present, "rain", "snow", text("ERRMSG.CHANGPWD.NOTMATCH")},
        {present, "rainy", "rainy", text("ERRMSG.CHANGPWD.LEASTSIX")},
        {present, endless, endless, text("ERRMSG.SIGNIN.TOOLONG")},
        {"guessed", "rainy7", "rainy7", "The current password is wrong."},
    };
    app.open<ChangePwdViewController>();
    for (const auto& attempt : refused) {
        changePassword(attempt.present, attempt.wanted, attempt.repeated);
        EXPECT_TRUE(app.sees(attempt.message));
        // Rows one and two expect the same text, so the earlier message has to be gone before the
        // next attempt is judged.
        clock.advance(4);
    }
    // Of six attempts only the one with the guessed password was sent; the other five ended in the
    // form. None of them may touch the stored password.
    EXPECT_EQ(shop.requests(editPassword).count(), 1);
    EXPECT_EQ(secret(KeychainItem::password), present);

    // Six characters are just enough, one more than the refused "rainy".
    changePassword(present, "rainy7", "rainy7");
    app.waitForScreens();
    EXPECT_TRUE(app.sees("Your password has been changed."));
    EXPECT_EQ(app.top()->className(), "HomeViewController");
    EXPECT_TRUE(logsInAtNextStart());
}

// The shop has named her since, for instance after a sign-up whose answer was lost.
TEST_F(CredentialScreens, ANewPasswordServesTheNextStartAlsoWhereAnothersLoginWasStored) {
    // The rounds build on each other: the first changes the demo password to rainy7, the second
    // starts from rainy7 and sets cloudy7. Swapping them would make the present password wrong.
    for (const bool isAnswerLost : {false, true}) {
        const char* const present = isAnswerLost ? "rainy7" : DemoCustomer::demoPassword;
        // The stored id belongs to someone else than the customer who is logged in, so the app
        // can't rely on it when it decides whether to store the new password.
        EXUtil::setKey(UserKey::userId, "7002");
        app.open<ChangePwdViewController>();
        if (isAnswerLost) {
            // The shop carries out the change but its answer is lost, and the login that could
            // tell which password holds fails as well. The app therefore has to keep what it needs
            // until the next start.
            shop.cutShort(editPassword);
            shop.fail(UserHandler::loginPath, 503);
        }
        const char* const wanted = isAnswerLost ? "cloudy7" : "rainy7";
        changePassword(present, wanted, wanted);
        app.waitForScreens();
        // Without this the login at the next start would meet the same 503.
        shop.recover();
        EXPECT_TRUE(logsInAtNextStart());
    }
}

TEST_F(CredentialScreens, WhatSheHasTypedIsGivenUpOnlyAfterAYes) {
    // Functions rather than finished screens, because each form is needed twice: once left
    // untouched and once with a letter typed.
    const std::pair<const char*, std::function<Ref<ViewController>()>> forms[] = {
        {"OldPassword", [] { return make<ChangePwdViewController>(); }},
        {"NewMail", [] { return make<SetNewEmailViewController>(); }},
        {"NewMail", [] { return make<EditMailViewController>(changeLink); }},
        {"RepeatedPassword", [] { return make<ResetPasswordViewController>(resetLink); }},
        {"ProfileNickname", [] { return make<EditProfileViewController>(); }},
        {"SignupRepass", [] { return LoginViewController::withAutoBackDefaultSignup(); }},
    };
    for (const auto& [field, open] : forms) {
        SCOPED_TRACE(field);
        for (const bool isTyped : {false, true}) {
            const Ref<ViewController> form = open();
            IContext::getCtx()->rootNavController->push(form);
            app.waitForScreens();
            if (isTyped) app.type(field, "a");
            app.tap("TopBackBtn");
            // The question must appear exactly when something was typed. An untouched form closes
            // at once, and a single letter is enough to be asked.
            EXPECT_EQ(bool(app.sees(text("CONFIRM.DISCARD"))), isTyped);
            if (isTyped) app.tap(text("DISCARD"));
            app.waitForScreens();
            EXPECT_FALSE(app.top() == form);
        }
    }
}

TEST_F(CredentialScreens, ALateAnswerStoresThePasswordAndClosesNoOtherScreen) {
    app.open<ChangePwdViewController>();
    // The answer is held until another screen lies on top. When it arrives, the password must
    // still be stored, but the closing that normally follows a change must not hit the screen she
    // has opened meanwhile.
    shop.hold(editPassword);
    changePassword(DemoCustomer::demoPassword, "rainy7", "rainy7");
    const auto other = app.open<SetNewEmailViewController>();
    shop.release(editPassword);
    app.waitForScreens();
    EXPECT_EQ(app.top(), other);
    EXPECT_EQ(secret(KeychainItem::password), "rainy7");
}

TEST_F(CredentialScreens, AfterALostAnswerTheAppFindsOutWhichPasswordHolds) {
    const QString former = DemoCustomer::demoPassword;
    const auto change = [&] {
        app.open<ChangePwdViewController>();
        changePassword(former, "rainy7", "rainy7");
    };
    // A dropped request never takes effect, so the former password stays valid and stored, and the
    // message speaks of the connection. A request that is cut short is carried out, which is why
    // the later steps expect the new password to hold.
    shop.drop(editPassword);
    change();
    EXPECT_TRUE(app.sees(text("MSG.CONNECTION.LOST")));
    EXPECT_EQ(secret(KeychainItem::password), former);

    // Nothing answers any more, so the next start has to find it out.
    shop.cutShort(editPassword);
    // With the login dropped too, the app can't test either password. It says that the answer was
    // lost instead of claiming success or failure.
    shop.drop(UserHandler::loginPath);
    change();
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    shop.recover();
    EXPECT_TRUE(logsInAtNextStart());
    EXPECT_EQ(secret(KeychainItem::password), "rainy7");

    // This time the login path works, so the app finds out at once that sunny8 holds, reports it
    // as saved and goes home as after a normal change.
    shop.cutShort(editPassword);
    app.open<ChangePwdViewController>();
    changePassword("rainy7", "sunny8", "sunny8");
    EXPECT_TRUE(app.sees(text("SAVED")));
    app.waitForScreens();
    EXPECT_EQ(app.top()->className(), "HomeViewController");
    EXPECT_TRUE(logsInAtNextStart());
}

TEST_F(CredentialScreens, ASocialLoginKeepsItsStoredSecret) {
    // With a social login the stored secret is not the shop password. The change succeeds at the
    // shop, but writing rainy7 to the keychain would destroy what the next social login needs.
    EXUtil::setKey(UserKey::loginType, "google");
    app.open<ChangePwdViewController>();
    changePassword(DemoCustomer::demoPassword, "rainy7", "rainy7");
    EXPECT_TRUE(app.sees("Your password has been changed."));
    EXPECT_EQ(secret(KeychainItem::password), DemoCustomer::demoPassword);
}

TEST_F(CredentialScreens, AResetLogsOutSaysSoAndSpendsItsLinkOfWhichStatisticsLearnNothing) {
    app.open<ResetPasswordViewController>(encodedResetLink);
    EXPECT_TRUE(app.sees(DemoCustomer::demoEmail));
    app.type("NewPassword", "rainy7");
    app.type("RepeatedPassword", "rainy7");
    // A refusal leaves her logged in and the form filled: the second tap below sends the same
    // passwords without typing them again.
    shop.reply("/index.php?com=newpwd&t=resetPwd", refusal("Too simple"));
    app.tap(text("LABEL.ACCOUNT.CHANGE.NOW"));
    EXPECT_TRUE(app.sees("Too simple"));
    EXPECT_TRUE(user().isLogined);

    shop.recover();
    app.tap(text("LABEL.ACCOUNT.CHANGE.NOW"));
    clock.advance(5);
    EXPECT_FALSE(user().isLogined);
    EXPECT_TRUE(app.sees("Your password has been changed."));
    EXPECT_TRUE(app.find("ic_account_smile"));
    app.tap(text("OK"));
    app.waitForScreens();
    EXPECT_EQ(app.top()->className(), "HomeViewController");

    // The unencoded link carries the same code as the one used above, so it is spent by now and
    // must lead to the page for expired links.
    app.open<ResetPasswordViewController>(resetLink);
    clock.advance(5);
    EXPECT_TRUE(app.seesPart("This link has expired"));
    EXPECT_TRUE(app.find("ic_account_unsubscribe"));
    // Gathers address and body of each recorded visit. The check for newpwd proves that the reset
    // page was recorded at all; without it the missing code would prove nothing.
    QString visits;
    for (const DemoRequest& visit : shop.requests("/?com=record&t=visit")) visits += visit.url.toString() + visit.body;
    EXPECT_TRUE(visits.contains("newpwd"));
    EXPECT_FALSE(visits.contains("demo-reset"));
}

// The parameter tells whether the answer to the reset gets lost.
class ResetAsGuest : public CredentialScreens, public testing::WithParamInterface<bool> {};

TEST_P(ResetAsGuest, LeavesHerCartAndWhatSheHasTyped) {
    const bool isAnswerLost = GetParam();
    // Logs her out first, so that the cart and the address form below belong to a guest.
    Notifications::post(Notify::forceLogout);
    clock.advance(5);
    addToCart("1001");
    app.open<AddressModifyViewController>(Json());
    app.type("AddressCity", "Boston");
    if (isAnswerLost) shop.cutShort("/index.php?com=newpwd&t=resetPwd");
    resetPassword();
    app.tap(text("OK"));
    EXPECT_TRUE(app.sees("Boston"));
    // Asks the shop itself for the cart. Where the answer was lost, a login has happened in
    // between, and the guest's product must have survived that too.
    EXPECT_TRUE(CartJson{KQCloud::get(CartRequests::loadPath).result()}.hasProduct("1001"));
    // The app finds out by a login whether the new password holds.
    EXPECT_EQ(user().isLogined, isAnswerLost);
}

// The empty first argument leaves the test names without a prefix. Bool() runs the test with false
// and then with true.
INSTANTIATE_TEST_SUITE_P(, ResetAsGuest, testing::Bool());

TEST_F(CredentialScreens, AfterAResetSheMayStayLoggedInWithWhatSheIsWriting) {
    app.open<AddressModifyViewController>(Json());
    app.type("AddressCity", "Boston");
    resetPassword();
    // CANCEL declines to leave, so the outcome page stays. The restart proves that the new
    // password was stored although she was never sent to the login screen.
    app.tap(text("CANCEL"));
    EXPECT_TRUE(app.find("ic_account_smile"));
    EXPECT_TRUE(logsInAtNextStart());
}

TEST_F(CredentialScreens, AResetServesTheNextStartAlsoWhereTheShopHasEndedHerSession) {
    // Ends the session on both sides while the login stays in the keychain. The reset needs only
    // its link, but it must still renew the stored password, or the next start would try the old
    // one.
    shop.endSessions();
    user().becomeGuest();
    resetPassword();
    EXPECT_TRUE(logsInAtNextStart());
}

TEST_F(CredentialScreens, AResetWhoseAnswerIsLostPutsNoOtherAccountInThePlaceOfHers) {
    const QString mail = "noah@shop.example", password = "cloudy6";
    shop.withState<DemoCustomers>([&](DemoCustomers& all) { all.signUp(mail, password); });
    const Json fields = UserHandler::loginFields(mail, password);
    // Logs the second customer in by a direct request and hands the result to the user object,
    // without going through the login screen. The reset link, however, belongs to the first
    // customer.
    user().fetchProperties(KQCloud::post(UserHandler::loginPath, fields, true, {})->result);
    shop.cutShort("/index.php?com=newpwd&t=resetPwd");
    resetPassword();
    EXPECT_EQ(user().usermail, mail);
    // The user object alone could be stale, so the shop is asked whose session this is. A trial
    // login with the reset password would have switched it to the first customer.
    EXPECT_EQ(KQCloud::get(Assumed::path("accountSummary")).result().safeString("email"), mail);
}

TEST_F(CredentialScreens, AResetWhoseAnswerIsLostIsNotCalledExpired) {
    // The page can't even load its link. That must lead to an offer to reload, not to a claim that
    // the link has expired.
    shop.drop("/index.php?com=newpwd&t=display");
    app.open<ResetPasswordViewController>(resetLink);
    shop.recover();
    app.tap(text("RELOAD"));
    fill("NewPassword", "rainy7");
    fill("RepeatedPassword", "rainy7");
    shop.cutShort("/index.php?com=newpwd&t=resetPwd");
    shop.drop(UserHandler::loginPath);
    app.tap(text("LABEL.ACCOUNT.CHANGE.NOW"));
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    shop.recover();
    clock.advance(6);
    // The first attempt was carried out and has used up the link, so this second one can't simply
    // succeed at the shop. The app has to recognize that the password already holds and say so.
    app.tap(text("LABEL.ACCOUNT.CHANGE.NOW"));
    EXPECT_TRUE(app.sees(text("SAVED")));
    EXPECT_TRUE(app.find("ic_account_smile"));
    EXPECT_FALSE(user().isLogined);
}

TEST_F(CredentialScreens, AResetWithoutAMessageShowsNoServerError) {
    app.open<ResetPasswordViewController>(resetLink);
    fill("NewPassword", "rainy7");
    fill("RepeatedPassword", "rainy7");
    // A success without any text must not be taken for a broken answer and get the general error
    // message.
    shop.reply("/index.php?com=newpwd&t=resetPwd", success());
    app.tap(text("LABEL.ACCOUNT.CHANGE.NOW"));
    EXPECT_TRUE(app.find("ic_account_smile"));
    EXPECT_FALSE(app.seesPart("Server Error"));
}

TEST_F(CredentialScreens, TwoLinksChangeTheAddressWhichThenServesTheNextStart) {
    // Nothing has been requested yet, so the confirmation has nothing to confirm and ends on the
    // page for failures.
    app.open<EditMailViewController>(encodedConfirmLink);
    EXPECT_TRUE(app.find("ic_account_unsubscribe"));

    app.open<EditMailViewController>(changeLink);
    // Her present address is no change, so the form stays open.
    saveMail(DemoCustomer::demoEmail);
    EXPECT_TRUE(app.find("NewMail"));
    saveMail("mia.new@shop.example");
    EXPECT_TRUE(app.seesPart("Please open the link"));
    // Until the second link is opened the old address remains the valid one, and storing the new
    // one early would break the next login.
    EXPECT_EQ(secret(KeychainItem::mail), DemoCustomer::demoEmail);

    // On her return from the mail the app also asks whether she is still logged in, and may hear of it later.
    shop.hold(Assumed::path("accountSummary"));
    SessionRenewal::check();
    app.open<EditMailViewController>(encodedConfirmLink);
    EXPECT_TRUE(app.find("ic_account_smile"));
    // The summary was asked for before the confirmation and is answered after it. It must not put
    // the former address back.
    shop.recover();
    app.settle();
    EXPECT_EQ(user().usermail, "mia.new@shop.example");
    EXPECT_TRUE(logsInAtNextStart());
}

TEST_F(CredentialScreens, AMailedLinkChangesTheAddressOfNobodyElse) {
    app.open<EditMailViewController>(changeLink);
    saveMail("mia.new@shop.example");

    shop.withState<DemoCustomers>([](DemoCustomers& all) { all.signUp("noah@shop.example", "cloudy7"); });
    // Puts the second customer's login into the keychain and starts without cookies, so the app
    // logs in as him while the first customer's address change is still waiting.
    EXUtil::setKeyChainValue(KeychainItem::mail, "noah@shop.example");
    EXUtil::setKeyChainValue(KeychainItem::password, "cloudy7");
    start({.userDefaults = {{UserKey::language, "de-DE"}}, .prepare = [] { Cookies::clear(); }});
    ASSERT_EQ(user().usermail, "noah@shop.example");
    for (const char* link : {changeLink, encodedConfirmLink}) {
        app.open<EditMailViewController>(link);
        EXPECT_TRUE(app.sees("Dieser Link gehört nicht zu Ihrem Konto."));
    }
    EXPECT_TRUE(logsInAtNextStart());
    EXPECT_EQ(user().usermail, "noah@shop.example");

    // The refused links have used nothing up: once the first customer is logged in again, the same
    // confirmation works, and the reset page shows her new address as well.
    storeLogin();
    EXPECT_TRUE(logsInAtNextStart());
    app.open<EditMailViewController>(encodedConfirmLink);
    EXPECT_EQ(user().usermail, "mia.new@shop.example");
    app.open<ResetPasswordViewController>(resetLink);
    EXPECT_TRUE(app.sees("mia.new@shop.example"));
}

TEST_F(CredentialScreens, AfterALostAnswerTheAppFindsOutWhichAddressHolds) {
    // The new address has to arrive in four places: on the screen, with the icon for success, in
    // the user object and in the keychain. A missing one would leave the app at odds with the
    // shop.
    const auto isShown = [this](const QString& mail) {
        return app.seesPart(mail) && app.find("ic_account_smile") && user().usermail == mail &&
               secret(KeychainItem::mail) == mail;
    };
    app.open<EditMailViewController>(changeLink);
    saveMail("mia.new@shop.example");
    shop.cutShort("/index.php?com=customer&t=checkCodeStep");
    app.open<EditMailViewController>(encodedConfirmLink);
    EXPECT_TRUE(isShown("mia.new@shop.example"));

    // This screen changes the address in one step without a mailed link, so a single lost answer
    // leaves the result open.
    shop.cutShort(editEmail);
    app.open<SetNewEmailViewController>();
    saveMail("mia@example.org");
    EXPECT_TRUE(isShown("mia@example.org"));

    // The path names no t, so the fault also meets the request that opening the change link makes,
    // and the page offers to reload.
    shop.drop("/index.php?com=customer");
    app.open<EditMailViewController>(changeLink);
    shop.recover();
    app.tap(text("RELOAD"));
    EXPECT_TRUE(app.find("NewMail"));

    // She leaves before anything answers: the next start hears it from the shop's session.
    saveMail("mia.two@shop.example");
    shop.cutShort("/index.php?com=customer");
    app.open<EditMailViewController>(encodedConfirmLink);
    shop.recover();
    // This start keeps the cookies, so the session can still tell the app her new address. The one
    // after it has only the keychain and succeeds only if the address was stored here.
    start();
    EXPECT_TRUE(logsInAtNextStart());
    EXPECT_EQ(user().usermail, "mia.two@shop.example");
}

TEST_F(CredentialScreens, AnAddressConfirmedUnheardServesTheNextStartOnceSheHasSeenHerAccount) {
    app.open<EditMailViewController>(changeLink);
    saveMail("mia.new@shop.example");
    shop.hold("/index.php?com=customer&t=checkCodeStep");
    app.open<EditMailViewController>(encodedConfirmLink);
    // She leaves while the confirmation is still held, so no screen is left to show its outcome.
    // Opening the account page gives the app its chance to learn and store the new address.
    app.tap("TopBackBtn");
    app.waitForScreens();
    shop.recover();
    app.open<MyAccountViewController>();
    EXPECT_TRUE(logsInAtNextStart());
}

TEST_F(CredentialScreens, OnlyARealAddressIsSetAndTheOpenerHearsOfIt) {
    // Addresses at this host are made by the shop itself, so they are refused as new ones although
    // their form is valid.
    start({.settings = {{"hosts.automaticAccounts", "auto.shop.com"}}});
    QStringList heard;
    app.open<SetNewEmailViewController>()->setNewEmailSuccess = [&] { heard << user().usermail; };
    for (const QString mail : {" ", "mia", "mia lee@shop.example", "7001@auto.shop.com"}) {
        saveMail(mail);
        EXPECT_TRUE(app.sees(text(mail == u" " ? "LABEL.EMAIL.EMPTY" : "LABEL.EMAIL.ERROR"))) << qPrintable(mail);
        clock.advance(4);
    }
    EXPECT_EQ(shop.requests(editEmail).count(), 0);

    saveMail("mia@example.org");
    EXPECT_TRUE(app.sees("Your e-mail address has been changed."));
    // The opener is called exactly once, and before the user object changes: at that moment
    // usermail still holds the former address. Code in the callback can't read the new one from
    // there.
    EXPECT_EQ(heard, QStringList{DemoCustomer::demoEmail});
    EXPECT_EQ(user().usermail, "mia@example.org");
    EXPECT_TRUE(logsInAtNextStart());
}

// A login carries 100 bytes of both.
TEST_F(CredentialScreens, ANewAddressLeavesRoomForHerPasswordInALogin) {
    // The fixed part "@mail.example" has 13 characters, so address(88) is 75 times m plus these
    // 13.
    const auto address = [](int length) { return QString(length - 13, u'm') + "@mail.example"; };
    const struct {
        const char *type, *password;
        int longest;
    } cases[] = {{"", DemoCustomer::demoPassword, 88}, {"", "", 94}, {"vk", DemoCustomer::demoPassword, 150}};
    for (const auto& [type, password, longest] : cases) {
        SCOPED_TRACE(longest);
        EXUtil::setKey(UserKey::loginType, type);
        EXUtil::setKeyChainValue(KeychainItem::password, password);
        app.open<SetNewEmailViewController>();
        // Tries one character beyond the limit only where the login type is empty: 89 is refused
        // where 88 is accepted.
        if (type == QString()) {
            saveMail(address(longest + 1));
            EXPECT_TRUE(app.sees(text("ERRMSG.SIGNIN.TOOLONG")));
            clock.advance(4);
        }
        saveMail(address(longest));
        EXPECT_TRUE(app.sees("Your e-mail address has been changed."));
        EXPECT_EQ(user().usermail, address(longest));
        // The value of longest serves as the mark of the first row, the only one that ends with a
        // restart.
        if (longest == cases[0].longest) EXPECT_TRUE(logsInAtNextStart());
    }
}

TEST_F(CredentialScreens, NoTextIsCutOff) {
    for (const QString language : {"en-GB", "de-DE", "ar-AR"}) {
        start({.userDefaults = {{UserKey::language, language}}});
        // Keeps a picture named after screen and language, then looks for cut-off texts, so each
        // screen has to be in its final state before the call.
        const auto look = [&](const QString& name) {
            app.keepPicture(name + '-' + language);
            EXPECT_EQ(cutOffTexts(), QStringList());
        };
        app.open<ChangePwdViewController>();
        app.type("OldPassword", "secret");
        look("password");
        app.open<ResetPasswordViewController>(resetLink);
        app.type("NewPassword", "secret");
        look("reset");
        app.open<EditMailViewController>(changeLink);
        app.type("NewMail", "mia@example.org");
        look("mail");
        app.open<EditMailViewController>("");
        look("outcome");
    }
}

}  // namespace
