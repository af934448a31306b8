#pragma once

#include <QColor>

// Colours as the shop and the style strings write them.
class KelbColor {
public:
    // 3, 4, 6 or 8 digits, alpha last, with or without "#" or "0x". Anything else gives an invalid colour.
    static QColor fromHex(const QString& text);
    // One of nine lower-case names; every other word is transparent.
    static QColor colorByName(const QString& name);
};
