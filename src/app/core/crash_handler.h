#pragma once

#include "platform/text/format.h"

// Breadcrumbs for the next crash report, and errors that are reported without a crash. Any thread.
class CrashHandler {
public:
    static void log(const QString& text);
    // In debug runs the line also goes to the console.
    template <class... Arguments>
    static void logFormat(const QString& text, const Arguments&... arguments) {
        if (!text.isEmpty()) logAloud(format(text, arguments...));
    }

    static void logNotFatalError(const QString& domain, const QString& message);
    static void logFatalError(const QString& domain, const QString& message);

private:
    static void logAloud(const QString& text);
};
