/*
 * Blocks a thread until a job that it handed to another thread has run or been dropped. Waiter and
 * job share one State: around() puts a ticket for it into the job, and the first call of finish()
 * decides the outcome, be it from the job's end, the loss of the last ticket or a timeout.
 * Meanwhile a waiting worker gives up its Busy token, and a wait for a named queue is noted in a
 * shared list. The State's mutex is taken before the list's.
 */
#include <condition_variable>

#include "platform/queues/internals.h"
#include "platform/queues/main_queue.h"
#include "platform/queues/runtime.h"

namespace {

thread_local const void* queueOfThisThread = nullptr;

// Notes for a while that one queue waits for another.
class Waiting {
public:
    explicit Waiting(const void* awaited) : pair_(Rendezvous::currentQueue(), awaited) {}

    void begin() const {
        if (!pair_.first || !pair_.second) return;
        auto& all = detail::lasting<All>();
        const std::lock_guard lock(all.mutex);
        const bool withMainThread = MainQueue::isCurrent() || pair_.second == detail::mainQueueIdentity();
        // Looks for the reverse pair: if A is noted as waiting for B, B must not begin to wait for
        // A when one of them is the main thread.
        if (withMainThread && all.pairs.contains(Pair(pair_.second, pair_.first)))
            qFatal("MainQueue::now from a thread that the main thread is waiting for");
        all.pairs << pair_;
    }

    void end() const {
        auto& all = detail::lasting<All>();
        const std::lock_guard lock(all.mutex);
        all.pairs.removeOne(pair_);
    }

private:
    using Pair = std::pair<const void*, const void*>;
    struct All {
        std::mutex mutex;
        QList<Pair> pairs;
    };

    Pair pair_;
};

}  // namespace

struct Rendezvous::State {
    // The wait is struck off here and not by the waiter, who may wake long after this thread has gone on.
    void finish(bool jobRan) {
        const std::lock_guard lock(mutex);
        if (std::exchange(isOver, true)) return;
        ran = jobRan;
        if (waiting) waiting->end();
        // The worker gets a token again before it is woken, so settle() sees no gap while it
        // wakes.
        if (idleWorker) *idleWorker = Busy("worker");
        ended.notify_all();
    }

    std::unique_lock<std::mutex> beginWait(const void* queue) {
        std::unique_lock lock(mutex);
        if (isOver) return lock;
        waiting.emplace(queue).begin();
        idleWorker = detail::workerToken();
        if (idleWorker) idleWorker->release();
        // The lock goes on to the caller, so that finish() cannot slip in between the check of
        // isOver and the wait on `ended`.
        return lock;
    }

    std::mutex mutex;
    std::condition_variable ended;
    bool isOver = false;
    bool ran = false;
    std::optional<Waiting> waiting;
    Busy* idleWorker = nullptr;
};

struct Rendezvous::Ticket {
    explicit Ticket(std::shared_ptr<State> state) : state(std::move(state)) {}
    ~Ticket() { state->finish(false); }

    std::shared_ptr<State> state;
};

Rendezvous::Rendezvous() : state_(std::make_shared<State>()) {}

Callback<> Rendezvous::around(Callback<> job) {
    return [job, ticket = std::make_shared<Ticket>(state_)] {
        job();
        ticket->state->finish(true);
    };
}

bool Rendezvous::wait(const void* queue) {
    std::unique_lock lock = state_->beginWait(queue);
    state_->ended.wait(lock, [this] { return state_->isOver; });
    return state_->ran;
}

bool Rendezvous::waitAtMost(double seconds) {
    std::unique_lock lock = state_->beginWait(nullptr);
    state_->ended.wait_for(lock, detail::toTicks(seconds), [this] { return state_->isOver; });
    // finish() locks the same mutex. After a timeout it records yes and undoes beginWait(); a job
    // that ends later changes nothing.
    lock.unlock();
    state_->finish(true);
    return state_->ran;
}

void Rendezvous::enterQueue(const void* queue) {
    queueOfThisThread = queue;
}

const void* Rendezvous::currentQueue() {
    return MainQueue::isCurrent() ? detail::mainQueueIdentity() : queueOfThisThread;
}
