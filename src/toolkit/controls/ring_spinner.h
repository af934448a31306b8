#pragma once

#include "toolkit/controls/turning_view.h"

// A ring with a fading tail that turns in the middle of the view.
class RingSpinner : public TurningView {
public:
    explicit RingSpinner(QRectF frame = {});

    double stroke() const { return stroke_; }
    void setStroke(double width);
    // Of the outer edge. At 0 the ring fills the view.
    double radius() const { return radius_; }
    void setRadius(double radius);
    QSizeF sizeThatFits(QSizeF size) const override;

protected:
    double wheelRadius() const override;
    void drawWheel(QPainter& painter) const override;

private:
    double stroke_ = 2;
    double radius_ = 0;
};
