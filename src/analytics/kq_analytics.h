#pragma once

#include <QString>

// Tells the analytics services what happens in the app. Any thread.
class KQAnalytics {
public:
    static void logEvent(const QString& event);
};
