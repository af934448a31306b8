#pragma once

#include "toolkit/text/label.h"

// A product's name in two lines, reaching to the right margin of the screen.
class KelbNameLabel : public Label {
public:
    KelbNameLabel(double x, double height);
};
