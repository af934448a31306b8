#include "user/credentials/credentials.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "app/net/kq_cloud.h"
#include "app/net/rsa.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/store/keychain.h"
#include "platform/store/settings.h"
#include "ui/base/alert_utils.h"
#include "user/kq_user.h"
#include "user/login/login_handler.h"
#include "user/user_handler.h"
#include "user/user_keys.h"

namespace {

constexpr int shortestPassword = 6;

bool refuse(const char* textKey) {
    AlertUtils::error(KQLanguage::get(textKey));
    return false;
}

bool isLoggedInByMail() {
    const KQUser& user = *IContext::getCtx()->user;
    return user.isLogined && !user.usermail.isEmpty() && EXUtil::getVal(UserKey::loginType).isEmpty();
}

// Hers stays with a new address. Of one that the app has not stored, it knows only how short it may be.
QString presentPassword() {
    const bool isHers = UserHandler::isStoredLoginOf(*IContext::getCtx()->user);
    const QString stored = isHers ? EXUtil::getKeyChainValue(KeychainItem::password).value_or("") : QString();
    return stored.isEmpty() ? QString(shortestPassword, u'x') : stored;
}

// With her password it is hers, though a former customer's may have been stored until now.
void takeOverStoredLogin() {
    Credentials::storeMail();
    EXUtil::setKey(UserKey::userId, IContext::getCtx()->user->userId.get());
}

}  // namespace

bool Credentials::isOfAutomaticAccount(const QString& mail) {
    const QString domain = Settings::text("hosts.automaticAccounts");
    return !domain.isEmpty() && mail.contains(domain, Qt::CaseInsensitive);
}

bool Credentials::checkNewPassword(const QString& mail, const QString& password, const QString& repetition) {
    if (TextUtil::isEmpty(password) || TextUtil::isEmpty(repetition)) return refuse("ERRMSG.CHANGPWD.NEEDPWD");
    if (password != repetition) return refuse("ERRMSG.CHANGPWD.NOTMATCH");
    if (password.size() < shortestPassword) return refuse("ERRMSG.CHANGPWD.LEASTSIX");
    return checkLength(mail, password);
}

bool Credentials::checkNewMail(const QString& mail) {
    if (TextUtil::isEmpty(mail)) return refuse("LABEL.EMAIL.EMPTY");
    if (!TextUtil::isValidEmail(mail) || isOfAutomaticAccount(mail)) return refuse("LABEL.EMAIL.ERROR");
    // A social login needs neither.
    return !EXUtil::getVal(UserKey::loginType).isEmpty() || checkLength(mail, presentPassword());
}

bool Credentials::checkLength(const QString& mail, const QString& password) {
    return !RSA().isTooLong(RSA::credentialText(mail, password).toUtf8()) || refuse("ERRMSG.SIGNIN.TOOLONG");
}

void Credentials::storePassword(const QString& password) {
    if (!isLoggedInByMail()) return;
    takeOverStoredLogin();
    IContext::getCtx()->user->userPwd = password;
    EXUtil::setKeyChainValue(KeychainItem::password, password);
    Keychain::remove(KeychainItem::service, KeychainItem::unconfirmedPassword);
}

void Credentials::storeResetPassword(const QString& mail, const QString& password) {
    if (LoginHandler::isLoginedAs(mail)) return storePassword(password);
    const auto stored = [](const char* item) { return EXUtil::getKeyChainValue(item).value_or(""); };
    const bool isOfMail = EXUtil::getVal(UserKey::loginType).isEmpty() && !stored(KeychainItem::password).isEmpty() &&
                          stored(KeychainItem::mail).compare(mail, Qt::CaseInsensitive) == 0;
    if (isOfMail) EXUtil::setKeyChainValue(KeychainItem::password, password);
}

void Credentials::storeMail() {
    if (isLoggedInByMail()) EXUtil::setKeyChainValue(KeychainItem::mail, IContext::getCtx()->user->usermail);
}

void Credentials::storeUnconfirmedPassword(const QString& password) {
    if (!isLoggedInByMail()) return;
    takeOverStoredLogin();
    EXUtil::setKeyChainValue(KeychainItem::unconfirmedPassword, password);
}

void Credentials::findOutMail(const Callback<void(const QString&)>& done) {
    KQCloud::get(Assumed::path("accountSummary"), [done](const Json& reply) {
        const QString mail = reply.result().safeString("email");
        if (!mail.isEmpty()) IContext::getCtx()->user->usermail = mail;
        storeMail();
        done(mail);
    });
}
