/*
 * Runs posted jobs on pools of threads that come and go with the work. One mutex guards the jobs,
 * counters and wake-ups of all pools and the list of their threads. post() files a job, then wakes
 * a lingering thread or starts one if the limit allows; otherwise a busy thread finds the job
 * after its own. A serial queue is a pool of one thread, which keeps its order. endAll() needs the
 * closing flag to be up already, for that is what sends lingering threads home.
 */
#include <QThread>
#include <condition_variable>
#include <list>
#include <map>

#include "platform/queues/global_queue.h"
#include "platform/queues/internals.h"
#include "platform/queues/runtime.h"
#include "platform/queues/serial_queue.h"

namespace {

thread_local Busy* tokenOfThisWorker = nullptr;

// The pictures of a scrolled list come one by one, and starting a thread for each would hold up the frames.
constexpr std::chrono::milliseconds lingerTime(500);

}  // namespace

namespace detail {

// Jobs and the threads that work them off. A thread ends when nothing has come for a while, so an idle pool costs
// nothing.
class WorkerPool : public std::enable_shared_from_this<WorkerPool> {
public:
    WorkerPool(const QString& name, int mostThreads) : name_(name), mostThreads_(mostThreads) {}

    void post(const Callback<>& job, GlobalQueue::Priority priority = GlobalQueue::Priority::Default) {
        const std::lock_guard lock(all().mutex);
        if (Runtime::isClosing()) return;
        jobs_.emplace(priority, job);
        // wakeUps_ holds a token for each thread called but not yet awake. With 2 lingering and 1
        // called, 2 > 1 calls the other; with 2 called, the next job needs a new thread.
        if (lingering_ > std::ssize(wakeUps_)) {
            wakeUps_.emplace_back("worker");
            woken_.notify_one();
        } else if (threads_ < mostThreads_) {
            startThread();
        }
    }

    static void endAll() {
        std::unique_lock lock(all().mutex);
        const std::list<Worker> workers = std::exchange(all().workers, {});
        std::vector<Jobs> dropped;
        for (const Worker& worker : workers) dropped.push_back(std::exchange(worker.pool->jobs_, {}));
        for (const Worker& worker : workers) worker.pool->woken_.notify_all();
        lock.unlock();
        // Comes after unlocking, as destroying a job can fail a task whose continuation posts
        // again and takes the mutex. Comes before the waits, as a worker may itself be waiting for
        // a dropped job, whose ticket ends that wait.
        dropped.clear();
        for (const Worker& worker : workers) worker.thread->wait();
    }

private:
    using Jobs = std::multimap<GlobalQueue::Priority, Callback<>>;

    struct Worker {
        std::shared_ptr<WorkerPool> pool;
        std::unique_ptr<QThread> thread;
    };
    struct All {
        std::mutex mutex;
        std::list<Worker> workers;
    };

    static All& all() { return lasting<All>(); }

    void startThread() {
        // Strikes off only threads that have ended: until then the entry keeps alive the pool that
        // the thread's bare `this` points to.
        all().workers.remove_if(
            [](const Worker& worker) { return worker.thread->isFinished() && worker.thread->wait(); });
        ++threads_;
        QThread* thread = QThread::create([this, token = Busy("worker")]() mutable { work(token); });
        thread->moveToThread(nullptr);
        thread->setObjectName(name_);
        all().workers.push_back({shared_from_this(), std::unique_ptr<QThread>(thread)});
        thread->start();
    }

    void work(Busy& token) {
        Rendezvous::enterQueue(this);
        tokenOfThisWorker = &token;
        while (const std::optional<Callback<>> job = takeJobOrLeave(token)) (*job)();
        token.release();
    }

    std::optional<Callback<>> takeJobOrLeave(Busy& token) {
        std::unique_lock lock(all().mutex);
        while (jobs_.empty() && lingerUntilWoken(lock, token)) continue;
        // begin() has the lowest Priority value, and a multimap keeps equal keys in the order of
        // posting. Jobs still here when closing starts are not begun.
        if (!jobs_.empty() && !Runtime::isClosing()) return jobs_.extract(jobs_.begin()).mapped();
        // Counted off under the same lock that found no job, so a later post() sees the free place
        // and starts a thread.
        --threads_;
        return std::nullopt;
    }

    // The app is at rest meanwhile; whoever wakes the thread hands it a new token.
    bool lingerUntilWoken(std::unique_lock<std::mutex>& lock, Busy& token) {
        token.release();
        ++lingering_;
        woken_.wait_for(lock, lingerTime, [this] { return !wakeUps_.empty() || Runtime::isClosing(); });
        --lingering_;
        if (wakeUps_.empty()) return false;
        // A busy thread may have taken the job meanwhile; the caller then finds jobs_ empty and
        // lingers anew.
        token = std::move(wakeUps_.back());
        wakeUps_.pop_back();
        return true;
    }

    const QString name_;
    const int mostThreads_;
    int threads_ = 0;
    int lingering_ = 0;
    std::vector<Busy> wakeUps_;
    std::condition_variable woken_;
    Jobs jobs_;
};

Busy* workerToken() {
    return tokenOfThisWorker;
}

void endWorkers() {
    WorkerPool::endAll();
}

}  // namespace detail

void GlobalQueue::post(Callback<> job, Priority priority) {
    // More than there are cores: workers also wait for the network.
    struct Global {
        std::shared_ptr<detail::WorkerPool> pool = std::make_shared<detail::WorkerPool>("worker", 16);
    };
    detail::lasting<Global>().pool->post(job, priority);
}

SerialQueue::SerialQueue(const QString& name) : pool_(std::make_shared<detail::WorkerPool>(name, 1)) {}

void SerialQueue::post(Callback<> job) const {
    pool_->post(job);
}

void SerialQueue::wait(Callback<> job) const {
    if (isCurrent()) return job();
    Rendezvous meeting;
    post(meeting.around(job));
    meeting.wait(pool_.get());
}

bool SerialQueue::isCurrent() const {
    // Compares pools and not threads, since a queue's thread may end and a new one take over.
    return Rendezvous::currentQueue() == pool_.get();
}
