#pragma once

#include <QString>

// Sizes of files; the number stands at the right of four places.
class FormatUtils {
public:
    // "   2 K"
    static QString transformedValue(double bytes);
    // Always in kilobytes: "3072K".
    static QString transformedValueNoSpace(double bytes);
};
