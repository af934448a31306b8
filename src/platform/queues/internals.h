#pragma once

#include <chrono>
#include <optional>

#include "platform/queues/busy.h"

// What the sources of the queues and the clock share among themselves. Their state outlasts closeApp(), which uses it.
namespace detail {

using Ticks = std::chrono::nanoseconds;

// Sums of rounded intervals miss the exact time by a little: sixty frames must fit into one second.
constexpr Ticks timerTolerance = std::chrono::microseconds(1);

Ticks toTicks(double seconds);
Ticks monotonicTicks();

std::optional<Ticks> nextTimerDue();
void runDueTimers();
void dropMainQueue();
void runWaitingDestructions();
// What stands for the main thread in Rendezvous::wait().
const void* mainQueueIdentity();

// The token of the calling worker; null on other threads.
Busy* workerToken();
void endWorkers();

bool isAnythingBusy();
// While on, the release of the last token wakes the main thread's event loop.
void wakeMainThreadAtRest(bool on);

// Answers no when none is left.
bool destroyLastPerApp();

// A value that is never destroyed, so that no thread meets it half gone while the process exits.
template <class T>
T& lasting() {
    static T* const value = new T;
    return *value;
}

}  // namespace detail
