#include "ui/countdown/countdown.h"

void Countdown::setSeconds(int seconds) {
    seconds_ = seconds;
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
    redraw(--seconds_);
    hasReachedZero_ = seconds_ == 0;
    if (hasReachedZero_) timer_.stop();
}
