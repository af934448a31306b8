/*
 * Notes the start, breadcrumbs and errors of crash reporting in the journal through Kit::note,
 * with the arguments as given; nothing comes back to the caller.
 */
#include "platform/kits/crash_kit.h"

#include "platform/kits/kit.h"

void CrashKit::start(const QStringList& companions) {
    Kit::note("crash.start", {{"companions", companions}});
}

void CrashKit::breadcrumb(const QString& text) {
    Kit::note("crash.breadcrumb", {{"text", text}});
}

void CrashKit::error(const QString& domain, int code, const QString& message) {
    Kit::note("crash.error", {{"domain", domain}, {"code", code}, {"message", message}});
}
