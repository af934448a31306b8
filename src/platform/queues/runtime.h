#pragma once

#include <memory>

#include "platform/core/callback.h"

// What only the platform's own threads and the tests need of a run of the app.
class Runtime {
public:
    // Yes while closeApp() is at work. Nothing that a worker would have to wait for may begin then.
    static bool isClosing();
    // Called once, at the start of closeApp(), which then waits for the workers: the place to fail what they wait for.
    // Any thread. When the app is closing already it is called at once.
    static void onClose(Callback<> stop);

    // Runs the main thread until nothing holds a Busy token. Answers what is still busy after so many real seconds.
    static QStringList settle(double limit = 60);
};

// The clock of the tests. Main thread.
class StandingClock {
public:
    // From now on time passes only in advance().
    static void stand(double secondsSince1970);
    static void letRun();
    static bool isStanding();

    // Moves the date alone: no timer comes nearer.
    static void setDate(double secondsSince1970);
    // From one due time to the next, settling in between. Answers as Runtime::settle() does.
    static QStringList advance(double seconds);
};

// Lets one thread wait for a job that another one runs.
//
//     Rendezvous meeting;
//     queue.post(meeting.around(job));
//     meeting.wait(&queue);
class Rendezvous {
public:
    Rendezvous();

    // The job to hand over. The wait ends when it has run, or when its last copy is dropped.
    Callback<> around(Callback<> job = {});
    // Answers whether the job ran. A waiting worker counts as idle, so whoever has the job holds a Busy token.
    // `queue` is what the awaited thread gave to enterQueue(): should it wait for the main thread while the main
    // thread waits here, the program ends with a message.
    bool wait(const void* queue = nullptr);
    // Also ends, with yes, after so many real seconds.
    bool waitAtMost(double seconds);

    // Says for which queue the calling thread works from now on.
    static void enterQueue(const void* queue);
    static const void* currentQueue();

private:
    struct State;
    struct Ticket;

    std::shared_ptr<State> state_;
};
