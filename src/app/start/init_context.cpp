#include "app/start/init_context.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/store/cache_handler.h"
#include "app/util/text_util.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"

void initContext() {
    IContext* ctx = IContext::sharedInstance();
    ctx->restoreOnStartup();
    LanguageHandler::initOnStartup();
    // The first cookies were set before the language was known.
    ctx->envs->initAppCookies();
    ctx->cacheHandler->restoreOnStartup();
    ctx->user->restoreOnStartup();
    const QString language = LanguageHandler::languageKey();
    if (TextUtil::isNotEmpty(language)) LanguageHandler::setSystemLanguage(language);
}
