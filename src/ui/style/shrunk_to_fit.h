#pragma once

#include "toolkit/text/font.h"

// The font, or the largest smaller one in which the text takes one line of that width. For prices and other numbers,
// which must not be cut off.
Font shrunkToFit(Font font, const QString& text, double width);
