#include "user/login/login_handler.h"

#include "app/util/ex_util.h"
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
