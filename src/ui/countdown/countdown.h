#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/view/view.h"

// What the countdown views share. Each step takes a second off and then shows the rest, so a count of N begins
// with N - 1. What passes while the device or the app sleeps is taken off at the next step.
class Countdown : public View {
public:
    // A running count takes it at its next step; one that has reached zero starts again at once.
    void setSeconds(int seconds);
    // Stops for good.
    void setToCleaning();

    // Two seconds after zero. The shop names whole seconds, so what was counted goes on there for a moment.
    Callback<> onEnd;

protected:
    Countdown(QRectF frame, int seconds);

    void updateTimer();
    // `seconds` is -1 for a count that was zero.
    virtual void redraw(int seconds) = 0;

private:
    void step();

    int seconds_;
    // The moment for which `seconds_` holds.
    double countedUntil_;
    bool hasReachedZero_ = false;
    bool isCleaning_ = false;
    Timer timer_;
};
