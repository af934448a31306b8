#pragma once

#include <memory>

#include "platform/core/callback.h"

namespace detail {
class WorkerPool;
}

// Runs one job at a time, in order, off the main thread. Copies are the same queue; its jobs outlive it.
class SerialQueue {
public:
    explicit SerialQueue(const QString& name);

    void post(Callback<> job) const;
    // Runs the job in its turn and waits for it; from inside this queue it runs at once.
    void wait(Callback<> job) const;
    bool isCurrent() const;

private:
    std::shared_ptr<detail::WorkerPool> pool_;
};
