#include "user/login/login_handler.h"

#include "app/core/i_context.h"
#include "app/net/shop_change.h"
#include "app/util/ex_util.h"
#include "toolkit/screens/navigation_controller.h"
#include "user/kq_user.h"
#include "user/user_keys.h"

namespace {

void saveType(const QString& type) {
    EXUtil::setKey(UserKey::loginType, type);
    EXUtil::setKeyChainValue(KeychainItem::loginType, type);
}

}  // namespace

void LoginHandler::saveUserLastLoginWithSiteAccount() {
    saveType("");
}

void LoginHandler::saveUserLastLoginWithSocial(const QString& type) {
    if (!type.isEmpty()) saveType(type);
}

QString LoginHandler::getLastLoginType() {
    const QString type = EXUtil::getVal(UserKey::loginType);
    return type.isEmpty() ? EXUtil::getKeyChainValue(KeychainItem::loginType).value_or("") : type;
}

bool LoginHandler::isLoginedAs(const QString& mail) {
    const KQUser& user = *IContext::getCtx()->user;
    return user.isLogined && (mail.isEmpty() || user.usermail.compare(mail, Qt::CaseInsensitive) == 0);
}

void LoginHandler::inTurn(const Callback<>& send) {
    const IContext* ctx = IContext::getCtx();
    afterChanges([=, screen = Weak<ViewController>(ctx->rootNavController->top())] {
        if (!screen || !screen->navigationController()) return;
        ctx->user->isNotAutoLogin = true;
        send();
    });
}
