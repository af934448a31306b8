/*
 * Calls a step function from a repeating timer and reckons by the clock, so that late frames do
 * not stretch the time.
 */
#include "toolkit/motion/tween.h"

#include "platform/queues/clock.h"

namespace {
constexpr double frameSeconds = 1.0 / 60;
}

void Tween::run(double seconds, Curve curve, const Callback<void(double)>& step) {
    stop();
    // The end comes within the call, without a timer.
    if (seconds <= 0 || !Animation::isEnabled()) return step(1);

    // Frames of such a length that the last one falls on the end.
    const double interval = seconds / std::ceil(seconds / frameSeconds);
    const double end = Clock::monotonic() + seconds;
    timer_ = MainQueue::every(interval, [=, this] {
        const double left = end - Clock::monotonic();
        // Half a frame or less before the end counts as the end.
        if (left > interval / 2) return step(Animation::ease(curve, 1 - left / seconds));
        stop();
        step(1);
    });
}

void Tween::runFreely(const Callback<void(double)>& step) {
    stop();
    timer_ = MainQueue::every(frameSeconds, [step, last = Clock::monotonic()]() mutable {
        const double now = Clock::monotonic();
        step(now - std::exchange(last, now));
    });
}
