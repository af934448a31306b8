/*
 * Creates the catestyle table on the main database queue and records success in the user defaults,
 * so that later starts return at once while a failed one tries again.
 */
#include "catalog/list/sql_handler.h"

#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/store/cache_handler.h"
#include "platform/core/journal.h"
#include "platform/store/user_defaults.h"
#include "toolkit/overlays/alert.h"

namespace {

constexpr auto tableMadeKey = "KDB-V4.5";

void reportFailure() {
    log("can't add products table");
    Alert::show("", "can't init database file.Please reinstall from appstore for new version.", KQLanguage::get("OK"));
    CrashHandler::logNotFatalError("DB", "Cant add ");
}

}  // namespace

void SqlHandler::onAppStartCheck() {
    if (UserDefaults::get(tableMadeKey).toInt() != 0) return;
    bool isMade = false;
    // The lambda writes a local by reference, so run() must have finished before isMade is read.
    IContext::getCtx()->cacheHandler->mainDBQueue.run([&](Sql& sql) { isMade = sql.createTable("catestyle"); });
    if (!isMade) return reportFailure();
    UserDefaults::set(tableMadeKey, 1);
    IContext::debugLog("db v4.5 init successfully!");
}
