/*
 * Declares static calls that return nothing, so a caller needs no instance and learns no outcome.
 */
#pragma once

#include "platform/json/json.h"

// The app analytics service. Any thread.
class AppAnalyticsKit {
public:
    static void configure();
    static void registerForAppIndexing();
    static void logEvent(const QString& name, const Json& parameters = {});
    static void setUserProperty(const QString& name, const QString& value);
};
