#include "tests/support/context_test.h"

#include "app/core/init_context.h"
#include "platform/core/per_app.h"
#include "platform/store/user_defaults.h"

void ContextTest::start(const QString& language) {
    if (!language.isEmpty()) UserDefaults::set("userlanguage", language);
    initContext();
    settle();
}

void ContextTest::restart(const QString& language) {
    settle();
    closeApp();
    start(language);
}
