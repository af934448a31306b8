#pragma once

#include "toolkit/controls/turning_view.h"

// The small wheel of spokes that turns while the customer waits.
class Spinner : public TurningView {
public:
    // 20 points wide, the large one 37.
    explicit Spinner(SpinnerStyle style = SpinnerStyle::Gray);

    SpinnerStyle style() const { return style_; }

protected:
    double wheelRadius() const override;
    void drawWheel(QPainter& painter) const override;

private:
    SpinnerStyle style_;
};
