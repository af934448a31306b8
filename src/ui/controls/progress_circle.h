#pragma once

#include "ui/view/view.h"

// A ring that fills clockwise from the top.
class ProgressCircle : public View {
public:
    explicit ProgressCircle(QRectF frame = {});

    // From 0 to 1.
    double progress() const;
    void setProgress(double progress, bool animated = false);
    double stroke() const { return stroke_; }
    void setStroke(double width);
    QColor color() const { return color_; }
    void setColor(QColor color);
    // Of the part that is not filled yet; a pale shade of the colour unless set.
    void setTrackColor(QColor color);
    // Of the outer edge. At 0 the ring fills the view.
    double radius() const { return radius_; }
    void setRadius(double radius);

private:
    double stroke_ = 2;
    QColor color_;
    double radius_ = 0;
};
