/*
 * Runs queued steps in order until one pauses or none is left; finish() goes through the same loop
 * with the pauses skipped.
 */
#include "toolkit/screens/steps.h"

#include "platform/queues/main_queue.h"

void Steps::addPause(Callback<void(Ref<Steps>)> wait) {
    add([this, wait] {
        if (isFinishing_) return;
        isPaused_ = true;
        wait(this);
    });
}

void Steps::addPauseUntilNextTurn() {
    addPause([](Ref<Steps> steps) { MainQueue::post([steps] { steps->resume(); }); });
}

void Steps::resume() {
    // A step may drop the last reference to this object, which the loop still needs.
    const Ref<Steps> self = this;
    isPaused_ = false;
    while (!isPaused_ && !steps_.isEmpty()) steps_.takeFirst()();
}

void Steps::finish() {
    isFinishing_ = true;
    resume();
}

void Steps::finishAll(Weak<Steps>& running) {
    while (const Ref<Steps> steps = std::exchange(running, nullptr).ref()) steps->finish();
}
