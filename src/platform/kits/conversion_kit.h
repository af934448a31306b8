#pragma once

#include "platform/json/json.h"

// Conversion tracking and remarketing of the advertising service. Any thread.
class ConversionKit {
public:
    enum class Goal { Launch, Purchase };

    static void enableUsageReports();
    static void conversion(Goal goal, const QString& value, bool isRepeatable);
    static void remarketing(const Json& parameters);
};
