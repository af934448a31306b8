#pragma once

#include "toolkit/view/view.h"

// An orange corner with a tick, for a chip of 41 by 31 points.
class SelView : public View {
public:
    using View::View;

protected:
    void draw(QPainter& painter) override;
};
