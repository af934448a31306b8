/*
 * Runs jobs and timers on the main thread, whichever thread asked for them. A posted job goes into
 * a deque together with a Qt event, and each event runs one job. Timers lie in a map sorted by due
 * time; runDueTimers() runs those that are due and then sets one alarm for the next. While the
 * clock stands no alarm is set, and StandingClock::advance() drives the timers instead. One mutex
 * guards the containers, and jobs run outside it.
 */
#include "platform/queues/main_queue.h"

#include <QBasicTimer>
#include <QCoreApplication>
#include <deque>
#include <map>
#include <thread>

#include "platform/queues/internals.h"
#include "platform/queues/runtime.h"

using detail::Ticks;

namespace {

// Set during static initialization, which runs on the thread that starts the program.
const std::thread::id mainThread = std::this_thread::get_id();

// The due time, then the order of asking.
using TimerKey = std::pair<Ticks, quint64>;

struct TimerEntry : Counted {
    TimerEntry(Callback<> job, Ticks interval) : job(job), interval(interval) {}

    const Callback<> job;
    const Ticks interval;  // 0 for one that does not repeat
    // Changes each time a repeating timer is put back, so it is read and written under the loop's
    // mutex.
    TimerKey key;
};

class Loop : public QObject {
public:
    // The first use may come from a worker, but events must arrive on the application's thread.
    // The application object has to exist by then.
    Loop() { moveToThread(QCoreApplication::instance()->thread()); }

    void post(const Callback<>& job) {
        const std::lock_guard lock(mutex_);
        enqueue(job);
    }

    void destroyLater(Counted* object) {
        const std::lock_guard lock(mutex_);
        // While the app closes, enqueue() takes no more jobs, yet the object stays in this list
        // for runWaitingDestructions().
        dying_.push_back(object);
        enqueue([this] { runDestructions(); });
    }

    void runDestructions() {
        // The list is taken out first, so a destructor may call destroyLater() again without
        // meeting a held lock.
        for (Counted* object : take(dying_)) delete object;
    }

    Timer startTimer(Ticks delay, const Ref<TimerEntry>& entry) {
        const std::lock_guard lock(mutex_);
        if (Runtime::isClosing()) return {};
        insert(entry, detail::monotonicTicks() + delay);
        const bool ringsByItself = !StandingClock::isStanding() || isDue(entry->key.first);
        // Only a new earliest timer needs a new alarm, for a later one is seen when the present
        // alarm rings. It is set by way of a job, because a QBasicTimer must be started on its
        // object's own thread.
        if (timers_.begin()->second == entry && ringsByItself) enqueue(detail::runDueTimers);
        return Timer(entry);
    }

    bool isWaiting(const TimerEntry& entry) {
        const std::lock_guard lock(mutex_);
        return timers_.contains(entry.key);
    }

    // The caller holds the entry, so that nothing its job captured is destroyed under the lock.
    void cancel(const TimerEntry& entry) {
        const std::lock_guard lock(mutex_);
        timers_.erase(entry.key);
    }

    std::optional<Ticks> nextDue() {
        const std::lock_guard lock(mutex_);
        return timers_.empty() ? std::nullopt : std::optional(timers_.begin()->first.first);
    }

    void runDueTimers() {
        const quint64 newest = lastTimerNumber_;
        while (const Ref<TimerEntry> entry = takeDue(newest)) {
            entry->job();
            // takeDue() has put a repeating timer back before its job ran. If the job has become
            // empty since, the timer is taken out here.
            if (!entry->job) cancel(*entry);
        }
        setAlarm();
    }

    void dropAll() {
        alarm_.stop();
        // What take() returns is destroyed at the end of the statement, after the lock is
        // released, so destructors of captured values may use the queue.
        take(timers_);
        take(jobs_);
    }

private:
    struct Job {
        Busy busy;
        Callback<> run;
    };

    // An interval of 1/60 s is rounded to 16,666,667 ns, so the sixtieth ring is due 20 ns after
    // the full second. The tolerance still lets it in.
    static bool isDue(Ticks time) { return time <= detail::monotonicTicks() + detail::timerTolerance; }

    template <class Container>
    Container take(Container& container) {
        const std::lock_guard lock(mutex_);
        return std::exchange(container, {});
    }

    // One event for each job: input and painting get their turn in between.
    void enqueue(const Callback<>& job) {
        if (Runtime::isClosing()) return;
        // The token lives as long as the job, so the app counts as busy from here until the job
        // has run.
        jobs_.push_back({Busy("main queue"), job});
        QCoreApplication::postEvent(this, new QEvent(QEvent::User));
    }

    std::optional<Job> takeJob() {
        const std::lock_guard lock(mutex_);
        // Events can outlast their jobs, since dropAll() empties the deque but leaves posted
        // events alone.
        if (jobs_.empty()) return {};
        std::optional<Job> job = jobs_.front();
        jobs_.pop_front();
        return job;
    }

    void insert(const Ref<TimerEntry>& entry, Ticks due) {
        // The number keeps keys apart when due times are equal, and lets the earlier request ring
        // first.
        entry->key = {due, ++lastTimerNumber_};
        timers_.emplace(entry->key, entry);
    }

    // Timers newer than `newest` were started in this turn and wait for the next.
    Ref<TimerEntry> takeDue(quint64 newest) {
        const std::lock_guard lock(mutex_);
        if (timers_.empty()) return {};
        const auto [due, number] = timers_.begin()->first;
        if (!isDue(due) || number > newest) return {};
        const Ref<TimerEntry> entry = timers_.extract(timers_.begin()).mapped();
        if (entry->interval > Ticks::zero()) {
            // Normally the next ring counts from the due time, so delays do not add up: every 100
            // ms, due at 1000 and run at 1030, gives 1100. Run at 1250, when 1100 has passed too,
            // it gives 1350, and the missed rings are left out.
            const bool stalled = isDue(due + entry->interval);
            insert(entry, (stalled ? detail::monotonicTicks() : due) + entry->interval);
        }
        return entry;
    }

    void setAlarm() {
        using std::chrono::milliseconds;
        alarm_.stop();
        const std::optional<Ticks> due = nextDue();
        if (!due) return;
        // Posted instead of run at once, so that events already waiting come first.
        if (isDue(*due)) return post(detail::runDueTimers);
        if (StandingClock::isStanding()) return;
        // Rounded up, as an alarm before the due time would find nothing to run: 1.2 ms becomes 2
        // ms.
        const milliseconds wait = std::chrono::ceil<milliseconds>(*due - detail::monotonicTicks());
        // A longer wait is cut to an hour. The alarm then finds nothing due and is set again for
        // the rest.
        alarm_.start(int(std::clamp<milliseconds>(wait, {}, std::chrono::hours(1)).count()), Qt::PreciseTimer, this);
    }

    void customEvent(QEvent*) override {
        if (const std::optional<Job> job = takeJob()) job->run();
    }
    void timerEvent(QTimerEvent*) override { runDueTimers(); }

    std::mutex mutex_;
    std::deque<Job> jobs_;
    std::vector<Counted*> dying_;
    std::map<TimerKey, Ref<TimerEntry>> timers_;
    std::atomic<quint64> lastTimerNumber_{0};
    QBasicTimer alarm_;
};

Loop& loop() {
    return detail::lasting<Loop>();
}

}  // namespace

bool Timer::isActive() const {
    const Ref<TimerEntry> entry = entry_.ref().as<TimerEntry>();
    return entry && entry->job && loop().isWaiting(*entry);
}

void Timer::cancel() {
    if (const Ref<TimerEntry> entry = entry_.ref().as<TimerEntry>()) loop().cancel(*entry);
}

bool MainQueue::isCurrent() {
    return std::this_thread::get_id() == mainThread;
}

void MainQueue::post(Callback<> job) {
    loop().post(job);
}

void MainQueue::now(Callback<> job) {
    // On the main thread a wait for the posted job would hold up the very thread that has to run
    // it.
    if (isCurrent()) return job();
    Rendezvous meeting;
    post(meeting.around(job));
    meeting.wait(detail::mainQueueIdentity());
}

Timer MainQueue::after(double seconds, Callback<> job) {
    return loop().startTimer(detail::toTicks(seconds), make<TimerEntry>(job, Ticks::zero()));
}

Timer MainQueue::every(double seconds, Callback<> job) {
    // An interval of zero would mark a timer that does not repeat, hence at least a millisecond.
    const Ticks interval = std::max<Ticks>(detail::toTicks(seconds), std::chrono::milliseconds(1));
    return loop().startTimer(interval, make<TimerEntry>(job, interval));
}

void MainQueue::destroyLater(Counted* object) {
    loop().destroyLater(object);
}

std::optional<Ticks> detail::nextTimerDue() {
    return loop().nextDue();
}

void detail::runDueTimers() {
    loop().runDueTimers();
}

void detail::dropMainQueue() {
    loop().dropAll();
}

void detail::runWaitingDestructions() {
    loop().runDestructions();
}

const void* detail::mainQueueIdentity() {
    return &mainThread;
}
