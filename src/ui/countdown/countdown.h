#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/view/view.h"

// What the countdown views share. Each step takes a second off and then shows the rest, so a count of N begins
// with N - 1.
class Countdown : public View {
public:
    // A running count takes it at its next step; one that has reached zero starts again at once.
    void setSeconds(int seconds);
    // Stops for good.
    void setToCleaning();

protected:
    Countdown(QRectF frame, int seconds) : View(frame), seconds_(seconds) {}

    void updateTimer();
    // `seconds` is -1 for a count that was zero.
    virtual void redraw(int seconds) = 0;

private:
    void step();

    int seconds_;
    bool hasReachedZero_ = false;
    bool isCleaning_ = false;
    Timer timer_;
};
