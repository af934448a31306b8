#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/motion/animation.h"

// Drives a value that is no property of a view, frame by frame. Starting it again replaces what runs.
class Tween {
public:
    Tween() = default;
    Tween(const Tween&) = delete;
    ~Tween() { stop(); }

    // `step` hears how far the curve has come; its last call has exactly 1, and the tween has stopped by then.
    void run(double seconds, Curve curve, const Callback<void(double)>& step);
    // `step` hears the seconds since the frame before, until stop().
    void runFreely(const Callback<void(double)>& step);
    void stop() { timer_.cancel(); }
    bool isRunning() const { return timer_.isActive(); }

private:
    Timer timer_;
};
