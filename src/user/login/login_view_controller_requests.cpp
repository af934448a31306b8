#include "analytics/kq_analytics.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/rsa.h"
#include "app/util/collection_utils.h"
#include "app/util/ex_util.h"
#include "home/wishes/wish_handler.h"
#include "platform/core/notifications.h"
#include "platform/kits/deep_link_kit.h"
#include "platform/queues/clock.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/text/text_field.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/alert_utils.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"
#include "user/login/login_handler.h"
#include "user/login/login_view_controller.h"
#include "user/login/signup_avatar_view.h"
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

// Says so to the customer when the two are longer than a login can carry.
bool checkLength(const QString& mail, const QString& password) {
    if (!RSA().isTooLong(RSA::credentialText(mail, password).toUtf8())) return true;
    AlertUtils::error(KQLanguage::get("ERRMSG.SIGNIN.TOOLONG"));
    return false;
}

// For the automatic login of the next start.
void rememberAccount(const QString& mail, const QString& password, const Json& reply) {
    EXUtil::setKeyChainValue(KeychainItem::mail, mail);
    EXUtil::setKeyChainValue(KeychainItem::password, password);
    LoginHandler::saveUserLastLoginWithSiteAccount();
    EXUtil::setKey(UserKey::userId, reply.safeString("userid"));
}

}  // namespace

Ref<ProgressOverlay> LoginViewController::beginRequest(Recognizer& tap) {
    ctx->user->isNotAutoLogin = true;
    view()->endEditing();
    UIUtil::aniClickDown(tap.view());
    const Ref<ProgressOverlay> hud = showHUD();
    hud->setText(KQLanguage::get("WAIT"));
    return hud;
}

void LoginViewController::tapLogin(Recognizer& tap) {
    const Ref<ProgressOverlay> hud = beginRequest(tap);
    const QString mail = txtLoginMail_->text();
    const QString password = txtLoginPass_->text();
    if (!checkLength(mail, password)) return hud->hide();
    const QString credentials = RSA().encryptToString(RSA::credentialText(mail, password));
    if (credentials.isEmpty()) {
        hud->hide();
        AlertUtils::error(KQLanguage::get("ERRMSG.SIGNIN.NOTSENT"));
        return;
    }
    httpPost(UserHandler::loginPath, {{"data", credentials}, {"UseHttps", "1"}}, [=, this](const Json& reply) {
        hud->hide();
        if (!reply.isOK()) {
            passViewIcon_->setColor({0xaa, 0xaa, 0xaa});
            return reportFailure(reply, "KQAccount_Fail", "LoginKQAccount");
        }
        rememberAccount(mail, password, reply);
        finishLogin(reply);
    });
}

void LoginViewController::finishLogin(const Json& reply) {
    ctx->user->fetchProperties(reply);
    WishHandler::reloadFromShop();
    Notifications::post(Notify::userLogined, reply);
    afterLogined();
    KQAnalytics::logEvent("Login", "KQAccount_Success");
    Notifications::post(Notify::userLoginedByUserClick);
}

void LoginViewController::tapSignup(Recognizer& tap) {
    const Ref<ProgressOverlay> hud = beginRequest(tap);
    const QString mail = txtSignupMail_->text();
    const QString password = txtSignupPass_->text();
    // The shop would open an account that the app could never log in to.
    if (!checkLength(mail, password)) return hud->hide();
    Json params = {{"email", mail}, {"pwd", password}, {"confirm_pwd", txtSignupRepass_->text()}, {"UseHttps", "1"}};
    CollectionUtils::populateAttributionToMap(params);
    httpPost(registerPath, params, [=, this](const Json& reply) {
        hud->hide();
        if (!reply.isOK()) return reportFailure(reply, "SignUp_Fail", "SignUp");
        rememberAccount(mail, password, reply);
        finishSignup(reply, mail);
    });
}

void LoginViewController::finishSignup(const Json& reply, const QString& mail) {
    KQAnalytics::logEvent("fb_mobile_complete_registration");
    DeepLinkKit::actionDone("signup", {{"time", Clock::now()}});
    AlertUtils::ok(reply.msg());
    ctx->user->fetchPropertiesOnSignup(reply, mail);
    Notifications::post(Notify::userLogined, reply);
    afterLogined();
    signupAvatar_->wholeImage([](const Image& photo) {
        if (photo) Notifications::post(Notify::userPhotoImageUpload, photo);
    });
    Notifications::post(Notify::userLoginedByUserClick);
}

void LoginViewController::tapLostPass(Recognizer& tap) {
    view()->endEditing();
    UIUtil::aniClickDown(tap.view());
    if (txtLoginMail_->text().isEmpty()) {
        AlertUtils::error(KQLanguage::get("ERRMSG.SIGNIN.ENTERMAIL"));
        return txtLoginMail_->focus();
    }
    AlertUtils::confirm(format(KQLanguage::get("TIPMSG.SIGNIN.CONFIRM"), txtLoginMail_->text()),
                        {this, &LoginViewController::goLostPass});
}

void LoginViewController::goLostPass() {
    const Ref<ProgressOverlay> hud = showHUD();
    httpGet(findPasswordPath, {{"email", txtLoginMail_->text()}}, [hud](const Json& reply) {
        hud->hide();
        reply.isOK() ? AlertUtils::ok(reply.msg()) : AlertUtils::error(reply.errorMsg());
    });
}
