#pragma once

#include "platform/json/json.h"

// The crash-reporting service. Any thread.
class CrashKit {
public:
    // Together with the kits of these other services.
    static void start(const QStringList& companions);
    static void breadcrumb(const QString& text);
    static void error(const QString& domain, int code, const QString& message);
};
