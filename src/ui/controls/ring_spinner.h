#pragma once

#include "ui/view/view.h"

// A ring with a fading tail that turns in the middle of the view. It is hidden while it stands still.
class RingSpinner : public View {
public:
    explicit RingSpinner(QRectF frame = {});

    double stroke() const { return stroke_; }
    void setStroke(double width);
    QColor color() const { return color_; }
    void setColor(QColor color);
    // Of the outer edge. At 0 the ring fills the view.
    double radius() const { return radius_; }
    void setRadius(double radius);
    double secondsPerTurn() const { return secondsPerTurn_; }
    void setSecondsPerTurn(double seconds);

    void start();
    void stop();
    bool isSpinning() const { return spinning_; }

private:
    double stroke_ = 2;
    QColor color_;
    double radius_ = 0;
    double secondsPerTurn_ = 1;
    bool spinning_ = false;
};
