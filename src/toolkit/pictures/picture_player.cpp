/*
 * Reckons the frame of a moving picture from the time since its first drawing, so a late drawing
 * skips frames.
 */
#include "toolkit/pictures/picture_player.h"

#include "platform/queues/clock.h"
#include "toolkit/view/view.h"

namespace {

// A timer that comes a rounding error early must not find the old frame.
constexpr double leeway = 0.001;

}  // namespace

int PicturePlayer::frame(const Image& image, View& view) {
    if (image.frameCount() < 2) return 0;
    const double now = Clock::monotonic();
    if (!start_) start_ = now;

    double loop = 0;
    for (int frame = 0; frame < image.frameCount(); ++frame) loop += image.frameSeconds(frame);
    int frame = 0;
    // With frames of 0.1, 0.2 and 0.1 seconds, 0.95 after the start is 0.151 into the loop: frame
    // 1, with 0.149 left.
    double left = image.frameSeconds(0) - std::fmod(now - *start_ + leeway, loop);
    while (left <= 0 && frame + 1 < image.frameCount()) left += image.frameSeconds(++frame);

    // Extra drawings before the due time leave the running timer alone.
    if (!timer_.isActive() || now + left < due_) {
        timer_.cancel();
        due_ = now + left;
        timer_ = MainQueue::after(left + leeway / 2, &view, &View::setNeedsDisplay);
    }
    return frame;
}

// Still pictures never set `start_`, so they answer false.
bool PicturePlayer::stop() {
    timer_.cancel();
    return std::exchange(start_, std::nullopt).has_value();
}
