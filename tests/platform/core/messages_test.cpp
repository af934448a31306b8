/*
 * Checks how messages, task results and shared records travel between their makers and listeners.
 * In the fixture's tests, callbacks append words to steps, and the test compares that list after a
 * direct post or after settle() has let queued work finish. The tests of shuffling and record
 * lists need no queues and stand outside the fixture.
 */
#include "platform/core/journal.h"
#include "platform/core/notifications.h"
#include "platform/core/random.h"
#include "platform/json/record.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/group.h"
#include "platform/queues/main_queue.h"
#include "platform/queues/serial_queue.h"
#include "platform/queues/task.h"
#include "tests/support/platform_test.h"

namespace {

struct Observer : Counted {
    int heard = 0;
};

class Messages : public PlatformTest {
protected:
    // then is called even when it was left out, which relies on an empty Callback accepting a
    // call.
    void observe(const Ref<Observer>& owner, const QString& says, const Callback<>& then = {}) {
        Notifications::observe("cart", owner.get(), [this, says, then] { steps << says, then(); });
    }

    // Delivery happens inside the post, so steps is complete at once. Taking its content leaves it
    // empty for the next post.
    QString post() {
        Notifications::post("cart");
        return std::exchange(steps, {}).join(' ');
    }

    // Returning the same task hands its value or error on to the next link of a chain.
    Task::Body noteOutcome() {
        return [this](const Task& task) {
            steps << (task.isFailed() ? "failed: " + task.error() : task.value().json().toText());
            return task;
        };
    }

    QStringList steps;
    Ref<Observer> first = make<Observer>(), second = make<Observer>(), third = make<Observer>();
};

using Tasks = Messages;

TEST_F(Messages, ObserversMayLeaveAndJoinDuringAPost) {
    // Second is removed before its turn and is not called, although it was registered when the
    // post began. The new observer of third is heard only from the next post on.
    observe(first, "first", [this] {
        Notifications::remove(first.get(), "cart");
        Notifications::remove(second.get());
        observe(third, "joined");
    });
    observe(second, "second");
    observe(third, "third");
    EXPECT_EQ(post(), "first third");
    EXPECT_EQ(post(), "third joined");
}

TEST_F(Messages, AnObserverThatEndsItsOwnerFinishesItsCall) {
    Notifications::observe("cart", first.get(), [this, owner = first.get()] {
        // This drops the test's last reference to the owner while its callback is running. The
        // owner must live until the call returns, or the next line would touch freed memory.
        first = second = nullptr;
        steps << QString::number(++owner->heard);
    });
    observe(second, "second");
    EXPECT_EQ(post(), "1");
    EXPECT_EQ(post(), "");
}

TEST_F(Messages, AWorkersPostIsDeliveredOnTheWorkerBeforeItReturns) {
    Notifications::observe("stock", first.get(), [this](const Payload& payload) {
        steps << (MainQueue::isCurrent() ? "main" : "worker");
        // The worker waits here until the main thread, which is inside settle(), has run the step.
        // That fixes the order as worker, 3, returned.
        MainQueue::now([&] { steps << payload.json()["left"].toText(); });
    });
    GlobalQueue::post([this] {
        Notifications::post("stock", make<Record>(Json{{"left", 3}}));
        steps << "returned";
    });
    settle();
    EXPECT_EQ(steps, (QStringList{"worker", "3", "returned"}));
}

TEST_F(Messages, TheJournalKeepsTheLastThousandAndNoSecret) {
    // With the card entry there are 1001 notes, so the oldest, "0", falls out and "1" is the first
    // left.
    for (int number = 0; number < 1000; ++number) Journal::note("push", QString::number(number));
    Journal::note("card", "client", {{"token", Secret("4242")}});
    EXPECT_EQ(Journal::calls("push").first(), "1");
    EXPECT_EQ(Journal::entries("card").first().arguments, (Json{{"token", "•••"}}));
}

TEST_F(Tasks, AChainPassesValuesAndErrorsOnAndWaitsForAFurtherTask) {
    // 20 becomes 21 on a worker and is noted on the serial queue. The next link returns an
    // unfinished task, so the last one waits for reply. The first outcome counts, and finish()
    // after fail() changes nothing.
    const TaskSource reply;
    Task::done(20)
        .then(Task::Queue::Global, [](const Task& task) { return Json(task.value().json().toInt() + 1); })
        .then(SerialQueue("start"), noteOutcome())
        .then(Task::Queue::Main, [reply] { return reply.task(); })
        .then(Task::Queue::Main, noteOutcome());
    settle();
    EXPECT_EQ(steps, QStringList{"21"});
    reply.fail("offline");
    reply.finish("too late");
    settle();
    EXPECT_EQ(steps, (QStringList{"21", "failed: offline"}));
    EXPECT_TRUE(reply.task().isFailed());
}

TEST_F(Tasks, ASourceThatIsDroppedFailsItsTaskOnce) {
    // The temporary source dies at the end of this statement, leaving nobody who could finish the
    // task.
    TaskSource().task().then(Task::Queue::Main, noteOutcome());
    settle();
    EXPECT_EQ(steps, QStringList{"failed: The task was given up."});
}

TEST_F(Tasks, AGroupIsDoneOnceWhenTheLastHasLeft) {
    const Group group;
    // Leaving an empty group must not count below zero, or the two entries would add up to one and
    // the leave after whenDone() would already finish it.
    group.leave();
    group.enter();
    group.enter();
    group.whenDone([this] { steps << (MainQueue::isCurrent() ? "done" : "done on a worker"); });
    group.leave();
    settle();
    EXPECT_EQ(steps, QStringList());
    // The count goes 1, 0, 1, 0 and reaches zero twice, yet the callback runs once and on the main
    // thread.
    GlobalQueue::post([group] { group.leave(), group.enter(), group.leave(); });
    settle();
    EXPECT_EQ(steps, QStringList{"done"});
}

TEST(Chance, ShufflingReachesEveryOrderAndASeedRepeatsIt) {
    QSet<QString> orders;
    Random::setSeed(7);
    const QString text = Random::text(12);
    // Three letters have six orders. The chance that 200 fair rounds miss a particular one is
    // (5/6)^200, about 1.5e-16.
    for (int round = 0; round < 200; ++round) {
        QStringList letters{"a", "b", "c"};
        Random::shuffle(letters);
        orders << letters.join("");
    }
    EXPECT_EQ(orders.size(), 6);
    Random::setSeed(7);
    EXPECT_EQ(Random::text(12), text);
    EXPECT_EQ(Random::below(0), 0);
}

TEST(Records, AreSharedAndPlacesOutsideTheListDoNoHarm) {
    const Ref<RecordList> rows = make<RecordList>(Json::list({1, 2}));
    const Ref<Record> held = rows->at(1);
    // The list and held share one record, so this edit shows in the list. Removing place 2 of two
    // does nothing, and inserting at 9 appends.
    held->json = 5;
    rows->removeAt(2);
    rows->insert(9, make<Record>(7));
    EXPECT_EQ(rows->toJson(), Json::list({1, 5, 7}));
    EXPECT_EQ(rows->indexOf(held), 1);
    EXPECT_FALSE(rows->at(-1));
}

}  // namespace
