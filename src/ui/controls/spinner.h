#pragma once

#include "ui/view/view.h"

// The small wheel that turns while the customer waits. It is hidden while it stands still.
class Spinner : public View {
public:
    // 20 points wide, the large one 37.
    explicit Spinner(SpinnerStyle style = SpinnerStyle::Gray);

    SpinnerStyle style() const { return style_; }
    QColor color() const { return color_; }
    void setColor(QColor color);

    void start();
    void stop();
    bool isSpinning() const { return spinning_; }

private:
    SpinnerStyle style_;
    QColor color_;
    bool spinning_ = false;
};
