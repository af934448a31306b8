#pragma once

#include <QString>

// The entities of HTML.
class Html {
public:
    // Only what HTML requires: ampersand, angle brackets and both quotes.
    static QString escape(const QString& text);
    // Also all that is not ASCII.
    static QString escapeAll(const QString& text);
    // Named and numbered entities, one level deep. Tags and unknown entities stay.
    static QString unescape(const QString& text);
};
