#pragma once

#include "toolkit/view/view.h"

// What spinners share: a wheel, drawn once, that turns while the view is in a window. Hidden while it stands still.
class TurningView : public View {
public:
    QColor color() const { return color_; }
    void setColor(QColor color);
    double secondsPerTurn() const { return secondsPerTurn_; }
    void setSecondsPerTurn(double seconds);

    void start();
    void stop();
    bool isSpinning() const { return !hidden(); }

protected:
    TurningView(QRectF frame, QColor color);

    virtual double wheelRadius() const { return std::min(width(), height()) / 2; }
    // About the origin.
    virtual void drawWheel(QPainter& painter) const = 0;
    void wheelChanged();

    void layoutSubviews() override;
    void didMoveToWindow() override { updateTurning(); }

private:
    class Wheel;

    void updateTurning();

    Ref<Layer> wheel_;
    QColor color_;
    double secondsPerTurn_ = 1;
};
