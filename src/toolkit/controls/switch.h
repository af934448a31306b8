#pragma once

#include "toolkit/controls/toggle.h"

// A knob on a track, for a setting that takes effect at once.
class Switch : public Toggle {
public:
    explicit Switch(QPointF origin = {});

protected:
    void drawAt(QPainter& painter, double shown) const override;
};
