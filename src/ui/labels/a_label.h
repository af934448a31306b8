#pragma once

#include "toolkit/text/label.h"

// One line that is as wide as its text, and never wider than the screen.
class ALabel : public Label {
public:
    ALabel(const QString& text, double x, double y, double height = 20, int fontSize = 12);
    ALabel(const QString& text, double x, double y, const QString& hexColor);
};
