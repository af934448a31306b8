/*
 * Switches the app to another language in one pass: categories, stored key, handler and texts
 * first, then the cache and the layout direction.
 */
#include "user/language/language_change.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/store/cache_handler.h"
#include "app/util/ex_util.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "platform/core/notifications.h"
#include "ui/drawer/rtl_helper.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"
#include "user/user_keys.h"

void adoptLanguage(const QString& key) {
    const IContext* ctx = IContext::getCtx();
    CateHandler::initLangCateByKey(key);
    SmartCateHandler::initSmartCatesJson("", key);
    EXUtil::setKey(UserKey::language, key);
    LanguageHandler::setSystemLanguage(key);
    LanguageHandler::setLanguageKey(key);
    KQLanguage::setLanguage(key);
    ctx->cacheHandler->dropTextsAndPrices();
    RTLHelper::initRTL();
    if (ctx->user->isLastLanguageAR) RTLHelper::setController();

    // Both notifications come last, so that whoever reloads on them finds the new language set and
    // the former texts and prices dropped.
    Notifications::post(Notify::languageChange);
    Notifications::post(Notify::reloadIndex);
}
