/*
 * Fills the shared context from what was stored, in an order that matters: the context itself, the
 * language, the cache, then the customer.
 */
#include "app/start/init_context.h"

#include "app/core/i_context.h"
#include "app/store/cache_handler.h"
#include "app/util/text_util.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"

void initContext() {
    IContext* ctx = IContext::sharedInstance();
    ctx->restoreOnStartup();
    LanguageHandler::initOnStartup();
    ctx->cacheHandler->restoreOnStartup();
    ctx->user->restoreOnStartup();
    const QString language = LanguageHandler::languageKey();
    // Read after the restoring, so a restored language is the one applied; with none, the system's
    // setting is left alone.
    if (TextUtil::isNotEmpty(language)) LanguageHandler::setSystemLanguage(language);
}
