/*
 * Queues a callback and sleeps inside the same job, so the next one waits.
 */
#include "analytics/paced_queue.h"

#include "platform/queues/clock.h"

namespace {

constexpr double pauseSeconds = 3;

}  // namespace

void PacedQueue::post(const Callback<>& send) const {
    queue_.post([send] {
        send();
        Clock::sleep(pauseSeconds);
    });
}
