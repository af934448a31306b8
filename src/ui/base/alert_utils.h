#pragma once

#include <QString>

// Toasts and alerts.
class AlertUtils {
public:
    static void ok(const QString& text);
    static void error(const QString& text);
};
