#pragma once

#include "platform/queues/serial_queue.h"

// Sends reports in order, with a pause after each so that they never crowd out the shop's own calls.
// What still waits when the app closes is dropped.
class PacedQueue {
public:
    explicit PacedQueue(const QString& name) : queue_(name) {}

    void post(const Callback<>& send) const;

private:
    SerialQueue queue_;
};
