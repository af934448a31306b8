/*
 * Makes each value once, on whichever thread needs it first, while other threads that need it
 * wait. Finished values are listed in order of completion and destroyed from the end, one with
 * each call.
 */
#include "platform/core/per_app.h"

#include <condition_variable>
#include <map>
#include <thread>

#include "platform/queues/internals.h"

namespace {

using Slot = std::atomic<void*>;

struct Value {
    Slot* slot;
    void (*destroy)(void*);
};

struct Values {
    std::mutex mutex;
    std::condition_variable oneIsMade;
    std::map<Slot*, std::thread::id> makers;
    std::vector<Value> made;
};

}  // namespace

// Nothing is locked during a constructor: it may wait for a thread that needs another value.
void* detail::makePerApp(Slot& slot, void* (*create)(), void (*destroy)(void*)) {
    auto& values = lasting<Values>();
    std::unique_lock lock(values.mutex);
    // Without this check the thread would wait forever for itself.
    if (values.makers.contains(&slot) && values.makers[&slot] == std::this_thread::get_id())
        qFatal("A PerApp value is used by its own constructor");
    values.oneIsMade.wait(lock, [&] { return !values.makers.contains(&slot); });
    // Another thread may have made the value during the wait, or before this one got the lock.
    if (void* value = slot) return value;

    values.makers[&slot] = std::this_thread::get_id();
    lock.unlock();
    void* value = create();
    lock.lock();
    slot = value;
    values.made.push_back({&slot, destroy});
    values.makers.erase(&slot);
    values.oneIsMade.notify_all();
    return value;
}

bool detail::destroyLastPerApp() {
    auto& values = lasting<Values>();
    std::unique_lock lock(values.mutex);
    if (values.made.empty()) return false;
    // If the constructor of A uses B, B is finished and listed first, so A is destroyed while B
    // still stands.
    const Value last = values.made.back();
    values.made.pop_back();
    lock.unlock();
    // The lock is already released, since a destructor may need another value, and the slot is
    // null before destroy runs.
    last.destroy(last.slot->exchange(nullptr));
    return true;
}
