#pragma once

#include <QString>

// The text that the customer can paste anywhere.
class Pasteboard {
public:
    static QString text();
    static void setText(const QString& text);
};
