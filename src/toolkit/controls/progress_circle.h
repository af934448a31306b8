#pragma once

#include "toolkit/motion/tween.h"
#include "toolkit/view/view.h"

// A ring that fills clockwise from the top.
class ProgressCircle : public View {
public:
    explicit ProgressCircle(QRectF frame = {});

    // From 0 to 1.
    double progress() const { return progress_; }
    void setProgress(double progress, bool animated = false);
    double stroke() const { return stroke_; }
    void setStroke(double width);
    QColor color() const { return color_; }
    void setColor(QColor color);

protected:
    void draw(QPainter& painter) override;

private:
    double progress_ = 0;
    double shownProgress_ = 0;
    Tween growth_;
    double stroke_ = 2;
    QColor color_{0x98, 0x98, 0xa0};
};
