/*
 * Starts, stops and restarts the app's context for a test; the language is stored before
 * initContext() runs, so the start-up already finds it.
 */
#include "tests/support/context_test.h"

#include "app/start/init_context.h"
#include "platform/core/per_app.h"
#include "platform/store/user_defaults.h"
#include "tests/support/test_kits.h"
#include "user/user_keys.h"

void ContextTest::start(const QString& language) {
    if (!language.isEmpty()) UserDefaults::set(UserKey::language, language);
    initContext();
    settle();
}

void ContextTest::restart(const QString& language) {
    settle();
    closeApp();
    start(language);
}

QStringList ContextTest::breadcrumbs() {
    QStringList texts;
    // Cuts off what stands before the first " $ "; a text without that separator comes out empty.
    for (const Json& call : TestKits::asked("crash.breadcrumb")) texts.append(call["text"].toText().section(" $ ", 1));
    return texts;
}
