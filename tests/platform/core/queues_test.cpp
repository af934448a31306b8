/*
 * Checks in which order and on which thread queued work, timers and shutdown run. Most tests use a
 * clock that moves only when told to, so advance() plays through hours or milliseconds without
 * waiting, and settle() lets the threads finish what is due. Two tests let the real clock run
 * because they measure a stall or the length of closing. Callbacks append to steps, often from
 * other threads, so a test reads it only once the work that writes to it is finished or held up.
 */
#include <QElapsedTimer>
#include <QEventLoop>
#include <QSemaphore>
#include <QTimeZone>

#include "platform/core/per_app.h"
#include "platform/queues/busy.h"
#include "platform/queues/clock.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "platform/queues/runtime.h"
#include "platform/queues/serial_queue.h"
#include "platform/queues/service_thread.h"
#include "tests/support/platform_test.h"

namespace {

struct Owner : Counted {};

// Like a view: tells where it was destroyed.
struct Screen : Counted {
    // The screen keeps a reference, so the list has to outlive it, even when its destruction is
    // put off to the main thread.
    explicit Screen(QStringList& steps) : steps(steps) {}
    ~Screen() override { steps << (MainQueue::isCurrent() ? "main" : "worker"); }
    bool diesOnMainThread() const override { return true; }

    QStringList& steps;
};

class Queues : public PlatformTest {
protected:
    Callback<> step(const QString& name) {
        return [this, name] { steps << name; };
    }

    QStringList steps;
};

using Timers = Queues;
using Closing = Queues;

TEST_F(Queues, PostsRunLaterAndInOrder) {
    // "third" is posted before "first" is noted, but it queues up behind "second", which was
    // already waiting. now() runs at once because the caller is on the main thread.
    MainQueue::post([this] { MainQueue::post(step("third")), steps << "first"; });
    MainQueue::post(step("second"));
    MainQueue::now(step("now"));
    EXPECT_EQ(steps, QStringList{"now"});
    settle();
    EXPECT_EQ(steps, (QStringList{"now", "first", "second", "third"}));
}

TEST_F(Queues, SettlingFollowsWorkFromThreadToThread) {
    const SerialQueue queue("hops");
    ServiceThread service("service");
    // A settle() that overlooks work in the moment between two threads would fail only now and
    // then, hence the many rounds. The callbacks capture locals by reference, which holds only
    // because settle() outlasts them.
    for (int round = 1; round <= 200; ++round) {
        GlobalQueue::post([&] {
            MainQueue::now([] { EXPECT_TRUE(MainQueue::isCurrent()); });
            service.wait([] {});
            queue.post([&] { service.post([&] { MainQueue::after(0, step("arrived")); }); });
        });
        settle();
        ASSERT_EQ(steps.size(), round);
    }
}

TEST_F(Queues, SettlingNamesWhatStaysBusy) {
    const Busy token("a reply that never comes");
    EXPECT_EQ(Runtime::settle(0.02), QStringList{"a reply that never comes"});
}

TEST_F(Queues, ASerialQueueKeepsItsOrderAndMayWaitForItself) {
    const SerialQueue queue("serial");
    QStringList expected;
    for (int number = 0; number < 100; ++number) {
        expected << QString::number(number);
        queue.post(step(expected.last()));
    }
    // The wait queues behind the hundred posts, so they are finished when it returns. The inner
    // wait has to run in place, since the queue's only running job would otherwise wait for
    // itself.
    queue.wait([&] { queue.wait(step("inside")); });
    EXPECT_EQ(steps, expected << "inside");
}

TEST_F(Queues, APriorityOrdersWhatWaits) {
    GlobalQueue::post([] { Clock::sleep(1); });
    // These sleepers must outnumber the workers, so that some are still waiting. The advance frees
    // just the worker that slept for 1. It takes "high", then "default", then another Low sleeper,
    // which ranks before Background and occupies it again.
    for (int more = 0; more < 40; ++more) GlobalQueue::post([] { Clock::sleep(100); }, GlobalQueue::Priority::Low);
    settle();
    GlobalQueue::post(step("background"), GlobalQueue::Priority::Background);
    GlobalQueue::post(step("default"));
    GlobalQueue::post(step("high"), GlobalQueue::Priority::High);
    clock.advance(1);
    EXPECT_EQ(steps, (QStringList{"high", "default"}));
}

TEST_F(Queues, WaitingForEachOtherEndsTheProgramInsteadOfHanging) {
    // The main thread waits for the queue while the queue's job waits for the main thread. The
    // death test runs this in a child process, so the test program itself goes on.
    EXPECT_DEATH(SerialQueue("stuck").wait([] { MainQueue::now([] {}); }), "main thread is waiting for");
}

TEST_F(Queues, AScreenThatAWorkerHeldLastIsDestroyedOnTheMainThread) {
    for (const auto finish : {settle, closeApp}) {
        Ref<Screen> screen = make<Screen>(steps);
        // The worker drops the last reference, but steps is still empty after the wait. The
        // destruction is only handed over, and either settling or closing must carry it out.
        SerialQueue("last holder").wait([&] { screen = nullptr; });
        EXPECT_EQ(steps, QStringList());
        finish();
        EXPECT_EQ(std::exchange(steps, {}), QStringList{"main"});
    }
}

TEST_F(Timers, RingAtTheirOwnTimeWithinOneAdvance) {
    const double start = Clock::monotonic();
    const auto ring = [&] { steps << QString::number(Clock::monotonic() - start); };
    MainQueue::after(0.5, ring);
    // The worker's timer counts from 0.1, when it was set, and so rings at 0.3. The clock may not
    // move on to 0.5 before the worker has finished, and 0.61 lies beyond the advance.
    MainQueue::after(0.1, [&] { GlobalQueue::post([&] { MainQueue::after(0.2, ring); }); });
    MainQueue::after(0.61, ring);
    clock.advance(0.6);
    EXPECT_EQ(steps, (QStringList{"0.3", "0.5"}));
    EXPECT_NEAR(Clock::now(), double(startDate().toSecsSinceEpoch()) + 0.6, 1e-6);
}

TEST_F(Timers, EndByCancellingOrWithTheirOwner) {
    Ref<Owner> owner = make<Owner>();
    const Timer owned = MainQueue::every(1, owner.get(), step("owned"));
    Timer cancelled;
    // Both timers are due at 1 and the one made first runs first, so a timer that is already due
    // can still be cancelled.
    MainQueue::after(1, [&] { cancelled.cancel(); });
    cancelled = MainQueue::after(1, step("cancelled"));
    // The callback refers to the variable that receives the timer, which is filled before the
    // clock moves.
    Timer stopsItself = MainQueue::every(1, [&] { steps << "once", stopsItself.stop(); });
    clock.advance(2);
    EXPECT_TRUE(owned.isActive());
    owner = nullptr;
    EXPECT_FALSE(owned.isActive());
    clock.advance(5);
    EXPECT_EQ(steps, (QStringList{"owned", "once", "owned"}));
}

TEST_F(Timers, SixtyFramesFitIntoASecond) {
    // The sixtieth tick is due exactly when the advance ends, so rounding in the sum of the
    // intervals must not push it past that moment.
    MainQueue::every(1.0 / 60, step("frame"));
    clock.advance(1);
    EXPECT_EQ(steps.size(), 60);
}

TEST_F(Timers, ANewDateBringsNoTimerNearerAndShowsInTheDevicesZone) {
    MainQueue::after(60, step("rang"));
    // Timers follow the monotonic time, so moving the date by 13 hours does not ring one that is
    // due in 60 seconds. The date shown is 13 hours later and 5 back for the zone, 8 in all.
    clock.set(startDate().addSecs(13 * 3600));
    Clock::setTimeZone(QTimeZone(-5 * 3600));
    settle();
    EXPECT_EQ(steps, QStringList());
    EXPECT_EQ(Clock::date().toString("dd hh:mm"), "15 20:00");
}

TEST_F(Timers, DatesAreValidAlsoWhereTheDesktopNamesNoZone) {
    const struct {
        const char* zone;
        int winter, summer;
    } cases[] = {{"CET-1CEST", 3600, 7200}, {"Europe/Lisbon", 0, 3600}, {"No/Where", 0, 0}};
    const QByteArray former = qgetenv("TZ");
    Clock::setTimeZone({});
    for (const auto& [zone, winter, summer] : cases) {
        qputenv("TZ", zone);
        for (const auto& [month, offset] : {std::pair(1, winter), {7, summer}}) {
            clock.set(QDateTime(QDate(2026, month, 15), QTime(12, 0), Qt::UTC));
            EXPECT_TRUE(Clock::date().isValid()) << zone;
            EXPECT_EQ(Clock::date().offsetFromUtc(), offset) << zone;
        }
    }
    // A null array means that TZ was not set at all, which differs from an empty value.
    former.isNull() ? qunsetenv("TZ") : qputenv("TZ", former);
}

TEST_F(Timers, OnTheRunningClockAStallIsFollowedByOneTick) {
    StandingClock::letRun();
    QEventLoop loop;
    QList<double> ticks;
    double endOfStall = 0;
    MainQueue::every(0.02, [&] {
        ticks << Clock::monotonic();
        if (ticks.size() == 3) loop.quit();
        if (ticks.size() > 1) return;
        // Nothing ever releases this semaphore, so the first tick blocks the main thread for 150
        // ms, over seven intervals. One tick may follow at once, but the third must come a full
        // interval after the stall. Making up for missed ticks would bring it sooner.
        QSemaphore().tryAcquire(1, 150);
        endOfStall = Clock::monotonic();
    });
    loop.exec();
    EXPECT_GT(ticks[2] - endOfStall, 0.019);
}

TEST_F(Timers, ASleeperAndTheJobsBehindItWaitForTheClock) {
    const SerialQueue queue("uploads");
    queue.post([this] { steps << (Clock::sleep(2) ? "woke" : "closed"); });
    queue.post(step("next"));
    clock.advance(1.9);
    EXPECT_EQ(steps, QStringList());
    clock.advance(0.1);
    EXPECT_EQ(steps, (QStringList{"woke", "next"}));
}

TEST_F(Closing, WakesSleepersAtOnceAndDropsWhatIsQueued) {
    StandingClock::letRun();
    QSemaphore started;
    const SerialQueue queue("uploads");
    queue.post([&] { started.release(), steps << (Clock::sleep(3) ? "woke" : "closed"); });
    queue.post(step("queued behind the sleeper"));
    GlobalQueue::post([&] { started.release(), MainQueue::now(step("asked of the main thread")); });
    MainQueue::after(0, step("timer"));
    // Both jobs must have started before closing, or they would be dropped as queued work and
    // "closed" would never be noted.
    started.acquire(2);

    QElapsedTimer exit;
    exit.start();
    closeApp();
    // The sleep lasts 3 seconds on the real clock, so a quick end shows that it was interrupted.
    EXPECT_LT(exit.elapsed(), 1000);

    queue.post(step("next run"));
    settle();
    EXPECT_EQ(steps, (QStringList{"closed", "next run"}));
}

TEST_F(Closing, LetsAServiceFreeTheWorkerThatWaitsForIt) {
    Rendezvous reply;
    Callback<> deliver = reply.around();
    // Dropping the callback tells the rendezvous that no answer will come, and wait() returns
    // false. Closing therefore has to run this before it waits for the worker.
    Runtime::onClose([&] { deliver = nullptr; });
    GlobalQueue::post([&] { steps << (reply.wait() ? "answered" : "given up"); });
    settle();
    closeApp();
    EXPECT_EQ(steps, QStringList{"given up"});
}

struct Settings {
    // onEnd may be empty, as in values made again after closing.
    ~Settings() { onEnd(); }

    Callback<> onEnd;
};
PerApp<Settings> settings;

// Needs another value while it is being made, and on another thread.
struct Session : Settings {
    Session() {
        // The main thread is still making the session while another thread makes the settings, so
        // one lock held for both would hang. The settings are finished first and therefore
        // destroyed last.
        SerialQueue("restore").wait([] { *settings; });
    }
};
PerApp<Session> session;

TEST_F(Closing, DestroysTheLastMadeValueFirstAndTheNextRunStartsAfresh) {
    session->onEnd = step("session");
    settings->onEnd = step("settings");
    closeApp();
    EXPECT_EQ(steps, (QStringList{"session", "settings"}));
    // This access makes a new session, which no longer has the callback set above.
    EXPECT_FALSE(session->onEnd);
}

}  // namespace
