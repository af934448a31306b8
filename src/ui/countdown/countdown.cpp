/*
 * Counts down by the clock, not by the number of ticks, so a late tick loses no time. A subclass
 * starts it with updateTimer(), and every step redraws. Zero stops the timer, and onEnd follows
 * unless the count was restarted or stopped meanwhile.
 */
#include "ui/countdown/countdown.h"

#include "platform/queues/clock.h"

Countdown::Countdown(QRectF frame, int seconds) : View(frame), seconds_(seconds), countedUntil_(Clock::now()) {}

void Countdown::setSeconds(int seconds) {
    seconds_ = seconds;
    countedUntil_ = Clock::now();
    if (hasReachedZero_) updateTimer();
}

void Countdown::setToCleaning() {
    isCleaning_ = true;
    timer_.stop();
}

void Countdown::updateTimer() {
    if (isCleaning_) return;
    timer_.stop();
    timer_ = MainQueue::every(1, this, &Countdown::step);
    hasReachedZero_ = false;
    step();
}

void Countdown::step() {
    if (seconds_ < 0) return;
    // With 10 left and 3.4 seconds gone it takes off 3 and leaves 0.4 for the next step; an early
    // tick still counts as 1.
    const int passed = int(std::clamp(Clock::now() - countedUntil_, 1.0, std::max(1.0, double(seconds_))));
    countedUntil_ += passed;
    seconds_ -= passed;
    redraw(seconds_);
    hasReachedZero_ = seconds_ == 0;
    if (!hasReachedZero_) return;
    timer_.stop();
    MainQueue::after(2, this, [this] {
        if (hasReachedZero_ && !isCleaning_) onEnd();
    });
}
