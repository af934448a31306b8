/*
 * Lowers the font one point at a time until the text fits, and stops at 8 even if it does not.
 */
#include "ui/style/shrunk_to_fit.h"

Font shrunkToFit(Font font, const QString& text, double width) {
    constexpr double smallestLegible = 8;
    while (font.size() > smallestLegible && textSize(text, font).width() > width) font = font.withSize(font.size() - 1);
    return font;
}
