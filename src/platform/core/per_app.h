#pragma once

#include <atomic>

namespace detail {

// Makes the value of a slot unless it has one, and notes it for closeApp(). Any thread.
void* makePerApp(std::atomic<void*>& slot, void* (*create)(), void (*destroy)(void*));

}  // namespace detail

// What a service keeps for one run of the app: made at first use, destroyed by closeApp(), the last made first.
// The constructor of T may use other PerApp values but not its own.
//
//     namespace {
//     struct State { int count = 0; };
//     PerApp<State> state;
//     }
template <class T>
class PerApp {
public:
    T& operator*() {
        void* value = slot_;
        if (!value)
            value = detail::makePerApp(
                slot_, []() -> void* { return new T(); }, [](void* made) { delete static_cast<T*>(made); });
        return *static_cast<T*>(value);
    }
    T* operator->() { return &**this; }

    // For destructors, which must not bring a value back.
    bool exists() const { return slot_ != nullptr; }

private:
    std::atomic<void*> slot_{nullptr};
};

// Ends one run: timers stop, sleepers wake, workers end, what is queued is dropped, then the PerApp values go.
// Main thread. Afterwards the app can be started again.
void closeApp();
