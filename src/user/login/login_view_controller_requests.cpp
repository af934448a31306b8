#include "analytics/kq_analytics.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "app/util/collection_utils.h"
#include "app/util/ex_util.h"
#include "home/wishes/wish_handler.h"
#include "platform/core/notifications.h"
#include "platform/kits/deep_link_kit.h"
#include "platform/queues/clock.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/widgets/entry_field.h"
#include "ui/widgets/ui_util.h"
#include "user/credentials/credentials.h"
#include "user/kq_user.h"
#include "user/login/login_handler.h"
#include "user/login/login_view_controller.h"
#include "user/login/signup_avatar_view.h"
#include "user/session_renewal.h"
#include "user/social/social_login.h"
#include "user/user_handler.h"
#include "user/user_keys.h"

namespace {

constexpr auto registerPath = "/index.php?com=login&t=register";
constexpr auto findPasswordPath = "/index.php?com=customer&t=findPassword";

void reportFailure(const Json& reply, const QString& label, const QString& domain) {
    IContext::getCtx()->user->restoreAutoLogin();
    AlertUtils::error(reply.errorMsg());
    KQAnalytics::logEvent("Login", label);
    CrashHandler::logNotFatalError(domain, reply.serialize());
}

// For the automatic login of the next start. A social profile is another login's.
void rememberAccount(const QString& mail, const QString& password, const Json& reply) {
    SocialLogin::forgetProfile();
    EXUtil::setKeyChainValue(KeychainItem::mail, mail);
    EXUtil::setKeyChainValue(KeychainItem::password, password);
    LoginHandler::saveUserLastLoginWithSiteAccount();
    EXUtil::setKey(UserKey::userId, reply.safeString("userid"));
}

}  // namespace

Ref<ProgressOverlay> LoginViewController::beginRequest(Recognizer& tap) {
    view()->endEditing();
    UIUtil::aniClickDown(tap.view());
    const Ref<ProgressOverlay> hud = showSending(containerView());
    hud->setText(KQLanguage::get("WAIT"));
    return hud;
}

void LoginViewController::tapLogin(Recognizer& tap) {
    const Ref<ProgressOverlay> hud = beginRequest(tap);
    const QString mail = mailIn(*txtLoginMail_);
    const QString password = txtLoginPass_->text();
    if (!Credentials::checkLength(mail, password)) return hud->hide();
    const Json fields = UserHandler::loginFields(mail, password);
    if (fields.isAbsent()) {
        hud->hide();
        AlertUtils::error(KQLanguage::get("ERRMSG.SIGNIN.NOTSENT"));
        return;
    }
    logIn(mail, password, hud, [icon = passViewIcon_](const Json& failure) {
        icon->setColor({0xaa, 0xaa, 0xaa});
        reportFailure(failure, "KQAccount_Fail", "LoginKQAccount");
    });
}

// Runs to its end also when she has gone back meanwhile: the shop would know her then, and the app would not.
void LoginViewController::logIn(const QString& mail, const QString& password, const Ref<ProgressOverlay>& hud,
                                const Finish& didFail) {
    const auto didLogIn = [=, screen = Ref(this)](const Json& reply) {
        hud->hide();
        rememberAccount(mail, password, reply);
        screen->ctx->user->fetchProperties(reply);
        WishHandler::reloadFromShop();
        Notifications::post(Notify::userLogined, reply);
        screen->finishLogin();
    };
    const auto refuse = [=](const Json& failure) {
        hud->hide();
        didFail(failure);
    };
    const auto take = [=, screen = Ref(this)] {
        if (!screen->ctx->user->isLogined) return refuse(KQCloud::errorHttpJson());
        hud->hide();
        if (LoginHandler::isLoginedAs(mail))
            rememberAccount(mail, password, {{"userid", screen->ctx->user->userId.get()}});
        screen->finishLogin();
    };
    const ChangeEnds ends{
        .done = didLogIn, .refused = refuse, .unknown = [take] { SessionRenewal::lookForAccount(take); }};
    LoginHandler::inTurn(
        [=] { KQCloud::change(UserHandler::loginPath, UserHandler::loginFields(mail, password), ends); });
}

void LoginViewController::finishLogin() {
    if (!isGone()) afterLogined();
    KQAnalytics::logEvent("Login", "KQAccount_Success");
    Notifications::post(Notify::userLoginedByUserClick);
}

void LoginViewController::tapSignup(Recognizer& tap) {
    const Ref<ProgressOverlay> hud = beginRequest(tap);
    const QString mail = mailIn(*txtSignupMail_);
    const QString password = txtSignupPass_->text();
    if (!Credentials::checkLength(mail, password)) return hud->hide();
    Json params = {{"email", mail}, {"pwd", password}, {"confirm_pwd", txtSignupRepass_->text()}, {"UseHttps", "1"}};
    CollectionUtils::populateAttributionToMap(params);
    const auto didSignUp = [=, screen = Ref(this)](const Json& reply) {
        hud->hide();
        rememberAccount(mail, password, reply);
        screen->finishSignup(reply, mail);
    };
    const auto didFail = [=, screen = Ref(this)](const Json& failure) {
        const auto tell = [=] { reportFailure(failure, "SignUp_Fail", "SignUp"); };
        if (isInDoubt(failure)) screen->mailInDoubt_ = mail;
        // The shop may have opened the account, and would refuse to do so again.
        if (mail == screen->mailInDoubt_ && !screen->isGone()) return screen->logIn(mail, password, hud, tell);
        if (isInDoubt(failure)) SessionRenewal::lookForAccount();
        hud->hide();
        tell();
    };
    const ChangeEnds ends{
        .done = didSignUp, .refused = didFail, .unknown = [didFail] { didFail(KQCloud::errorHttpJson()); }};
    LoginHandler::inTurn([=] { KQCloud::change(registerPath, params, ends); });
}

void LoginViewController::finishSignup(const Json& reply, const QString& mail) {
    KQAnalytics::logEvent("fb_mobile_complete_registration");
    DeepLinkKit::actionDone("signup", {{"time", Clock::now()}});
    AlertUtils::ok(reply.msg());
    ctx->user->fetchPropertiesOnSignup(reply, mail);
    Notifications::post(Notify::userLogined, reply);
    if (!isGone()) afterLogined();
    signupAvatar_->wholeImage([](const Image& photo) {
        if (photo) Notifications::post(Notify::userPhotoImageUpload, photo);
    });
    Notifications::post(Notify::userLoginedByUserClick);
}

void LoginViewController::tapLostPass(Recognizer& tap) {
    view()->endEditing();
    UIUtil::aniClickDown(tap.view());
    if (mailIn(*txtLoginMail_).isEmpty()) {
        AlertUtils::error(KQLanguage::get("ERRMSG.SIGNIN.ENTERMAIL"));
        return txtLoginMail_->focus();
    }
    AlertUtils::confirm(format(KQLanguage::get("TIPMSG.SIGNIN.CONFIRM"), mailIn(*txtLoginMail_)),
                        {this, &LoginViewController::goLostPass});
}

void LoginViewController::goLostPass() {
    // Another mail does no harm.
    changeByGet(findPasswordPath, {{"email", mailIn(*txtLoginMail_)}},
                {.done = [](const Json& reply) { AlertUtils::ok(reply.msg()); },
                 .refused = tellRefusal,
                 .unknown = tellAnswerLost,
                 .always = [hud = showHUD()] { hud->hide(); }});
}
