/*
 * Passes breadcrumbs and errors on to CrashKit, where the code tells a fatal error from one that
 * is not.
 */
#include "app/core/crash_handler.h"

#include "app/core/i_context.h"
#include "platform/kits/crash_kit.h"

namespace {

constexpr int notFatalCode = 777;
constexpr int fatalCode = 999;

// The line is that of the call in this file, so it tells log() from logAloud() and not who logged.
void breadcrumb(const char* operation, int line, const QString& text) {
    CrashKit::breadcrumb(format("%s line %d $ %@", operation, line, text));
}

}  // namespace

void CrashHandler::log(const QString& text) {
    breadcrumb("CrashHandler::log", __LINE__, text);
}

void CrashHandler::logAloud(const QString& text) {
    IContext::debugLog(text);
    breadcrumb("CrashHandler::logFormat", __LINE__, text);
}

void CrashHandler::logNotFatalError(const QString& domain, const QString& message) {
    CrashKit::error(domain, notFatalCode, message);
}

void CrashHandler::logFatalError(const QString& domain, const QString& message) {
    CrashKit::error(domain, fatalCode, message);
}
