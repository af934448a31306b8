#pragma once

#include "platform/core/callback.h"

// The handle of something that waits on the main queue. Dropping it changes nothing.
class Timer {
public:
    Timer() = default;
    explicit Timer(const Ref<Counted>& entry) : entry_(entry) {}

    bool isActive() const;
    void cancel();
    void stop() { cancel(); }

private:
    Weak<Counted> entry_;
};

// Work on the main thread, asked for from any thread.
class MainQueue {
public:
    static bool isCurrent();

    // In a later turn, in order.
    static void post(Callback<> job);
    // At once on the main thread; a worker posts and waits.
    static void now(Callback<> job);
    static Timer after(double seconds, Callback<> job);
    static Timer every(double seconds, Callback<> job);

    template <class Owner, class F>
    static void post(Owner* owner, F job) {
        post({owner, static_cast<F&&>(job)});
    }
    template <class Owner, class F>
    static Timer after(double seconds, Owner* owner, F job) {
        return after(seconds, {owner, static_cast<F&&>(job)});
    }
    template <class Owner, class F>
    static Timer every(double seconds, Owner* owner, F job) {
        return every(seconds, {owner, static_cast<F&&>(job)});
    }

    // Deletes an object whose last reference was dropped on another thread.
    static void destroyLater(Counted* object);
};
