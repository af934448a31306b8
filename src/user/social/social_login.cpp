/*
 * Exchanges an identity confirmed by Facebook, Google or VK for a login at the shop, and stores
 * what later runs need of it. `send` encrypts the credentials and queues the request, which ends
 * in one of three ways: a login, a refusal, or no certain answer, upon which the session renewal
 * looks whether the login has taken place after all. Both ways to success meet in `finish`, and
 * both ways to failure in the same handler.
 */
#include "user/social/social_login.h"

#include "analytics/kq_analytics.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/rsa.h"
#include "app/net/shop_change.h"
#include "app/util/collection_utils.h"
#include "app/util/ex_util.h"
#include "home/wishes/wish_handler.h"
#include "platform/kits/facebook_kit.h"
#include "platform/kits/video_channel_kit.h"
#include "platform/store/keychain.h"
#include "platform/store/user_defaults.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/alert_utils.h"
#include "user/kq_user.h"
#include "user/login/login_handler.h"
#include "user/session_renewal.h"
#include "user/social/vk_handler.h"
#include "user/user_handler.h"
#include "user/user_keys.h"

namespace {

void rememberAccount(const SocialLogin& login, const Json& reply) {
    // The provider's user id is stored where a password would be. `UserHandler::autoLogin` can
    // then build the same credentials again as it does for a login by e-mail. A VK login is not
    // repeated that way, so its address and id are not stored.
    if (login.type != LoginType::vk) {
        EXUtil::setKeyChainValue(KeychainItem::mail, login.email);
        EXUtil::setKeyChainValue(KeychainItem::password, login.userId);
    }
    if (login.type == LoginType::facebook) EXUtil::setKeyChainValue(KeychainItem::facebookToken, login.token);
    LoginHandler::saveUserLastLoginWithSocial(login.type);
    // Records whose login this is; `UserHandler::isStoredLoginOf` compares it with the current
    // customer.
    EXUtil::setKey(UserKey::userId, reply.safeString("userid"));
    SocialLogin::saveNames(login.givenName, login.familyName);
}

// Common to a login that the shop has confirmed and to one found afterwards by the session
// renewal. The completion runs before the observers hear that the customer herself has logged in.
void finish(const SocialLogin& login, const Callback<>& completion) {
    completion();
    KQAnalytics::logEvent("Login", login.provider + "_Success");
    Notifications::post(Notify::userLoginedByUserClick);
}

void takeLogin(const SocialLogin& login, const Json& reply, const Callback<>& completion) {
    LoginHandler::saveUserLastLoginWithSocial(login.type);
    // Before the rest, since it forgets the names of a former customer.
    IContext::getCtx()->user->fetchProperties(reply);
    rememberAccount(login, reply);
    WishHandler::reloadFromShop();
    AlertUtils::ok(reply.msg());
    Notifications::post(Notify::userLogined, reply);
    finish(login, completion);
}

}  // namespace

void SocialLogin::saveNames(const QString& givenName, const QString& familyName) {
    // Empty parts are skipped, so a profile without a family name does not erase one that is
    // already stored.
    if (!givenName.isEmpty()) EXUtil::setKey(givenNameKey, givenName);
    if (!familyName.isEmpty()) EXUtil::setKey(familyNameKey, familyName);
}

void SocialLogin::forgetProfile() {
    UserDefaults::remove(givenNameKey);
    UserDefaults::remove(familyNameKey);
    Keychain::remove(KeychainItem::service, KeychainItem::facebookToken);
}

void SocialLogin::signOut(const QString& typeInUse) {
    // With the default empty type both Facebook and VK are signed out; with Facebook in use, VK is
    // and Facebook is spared. The video channel is not one of the log-ins, so the type has no
    // bearing on it.
    if (typeInUse != LoginType::facebook && !FacebookKit::currentToken().isEmpty()) FacebookKit::logOut();
    if (typeInUse != LoginType::vk) VKHandler::instance()->signOut();
    if (VideoChannelKit::mayUpload()) VideoChannelKit::signOut();
}

void SocialLogin::send(const Ref<ProgressOverlay>& hud, const Callback<>& completion) const {
    // The user id takes the place of the password in the encrypted text. If the encryption gives
    // nothing, no request is made, and the overlay must be hidden here because `ends` does not
    // exist yet.
    const QString credentials = RSA().encryptToString(RSA::credentialText(email, userId));
    if (credentials.isEmpty()) {
        AlertUtils::error(KQLanguage::get("ERRMSG.SIGNIN.NOTSENT"));
        return hud->hide();
    }
    Json params = {{"data", credentials}, {"type", type}, {"name", name}, {"token", token}, {"UseHttps", "1"}};
    // The key is left out altogether when the provider has no pictures.
    if (!avatar.isAbsent()) params.set("avatar", avatar);
    CollectionUtils::populateAttributionToMap(params);
    // The handlers hold a copy of the login, because the caller's object may be gone by the time
    // the shop answers.
    const auto didFail = [login = *this](const Json& failure) {
        IContext::getCtx()->user->restoreAutoLogin();
        AlertUtils::error(failure.errorMsg());
        KQAnalytics::logEvent("Login", login.provider + "_Fail");
        CrashHandler::logNotFatalError("Login" + login.provider, failure.serialize());
    };
    // Runs after the search for the account. If nobody is logged in by then, the attempt counts as
    // failed, with the general connection error since there is no reply to quote.
    const auto take = [login = *this, completion, didFail] {
        if (!IContext::getCtx()->user->isLogined) return didFail(KQCloud::errorHttpJson());
        // The credentials are stored only if the session belongs to this address, lest they be
        // filed under another customer's id. The reply is made up by hand, with the one field that
        // `rememberAccount` reads.
        if (LoginHandler::isLoginedAs(login.email))
            rememberAccount(login, {{"userid", IContext::getCtx()->user->userId.get()}});
        finish(login, completion);
    };
    const ChangeEnds ends{
        .done = [login = *this, completion](const Json& reply) { takeLogin(login, reply, completion); },
        .refused = didFail,
        .unknown = [take] { SessionRenewal::lookForAccount(take); },
        .always = [hud] { hud->hide(); }};
    // Captures by value, since the request may have to wait for its turn until after `send` has
    // returned.
    LoginHandler::inTurn([=] { KQCloud::change(UserHandler::thirdPartyLoginPath, params, ends); });
}
