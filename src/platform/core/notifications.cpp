/*
 * Keeps observers by name and number of registration, and calls them on the posting thread. A post
 * copies the observers of its name under the lock, then calls them without it, so an observer may
 * itself post, observe or remove. Observers that have ended are dropped when something is added
 * under their name, or by a sweep over all names.
 */
#include "platform/core/notifications.h"

#include <map>

#include "platform/core/per_app.h"

namespace {

// By number of registration.
using Observers = std::map<quint64, Notifications::Observer>;

// Observers are copied and destroyed outside the lock, since what they captured may post or remove when it goes.
class Registry {
public:
    void add(const QString& name, const Notifications::Observer& observer) {
        // Declared before the lock, `ended` is destroyed after the unlock. In the other order a
        // captured object that calls back into the registry as it goes would lock the mutex twice.
        Observers ended;
        const std::lock_guard lock(mutex_);
        moveEnded(byName_[name], nullptr, ended);
        byName_[name].emplace(++lastNumber_, observer);
        if (byName_.size() > sweepAbove_) sweep(nullptr, ended);
    }

    void remove(const Counted* owner, const QString& name) {
        Observers ended;
        const std::lock_guard lock(mutex_);
        if (const auto found = byName_.find(name); found != byName_.end()) moveEnded(found->second, owner, ended);
    }

    void remove(const Counted* owner) {
        Observers ended;
        const std::lock_guard lock(mutex_);
        sweep(owner, ended);
    }

    Observers observers(const QString& name) {
        const std::lock_guard lock(mutex_);
        const auto found = byName_.find(name);
        return found == byName_.end() ? Observers() : found->second;
    }

    bool has(const QString& name, quint64 number) {
        const std::lock_guard lock(mutex_);
        const auto found = byName_.find(name);
        return found != byName_.end() && found->second.contains(number);
    }

private:
    static void moveEnded(Observers& observers, const Counted* leaving, Observers& ended) {
        for (auto next = observers.begin(); next != observers.end();) {
            // Step on before extracting, since that invalidates the iterator to the extracted
            // element.
            const auto current = next++;
            // extract() moves the node without copying or destroying the observer. Numbers are
            // unique across names, so no insert into `ended` is refused.
            if (!current->second || current->second.isOwnedBy(leaving)) ended.insert(observers.extract(current));
        }
    }

    // Names that hold the id of a page would otherwise pile up for the whole run.
    void sweep(const Counted* leaving, Observers& ended) {
        for (auto& [name, observers] : byName_) moveEnded(observers, leaving, ended);
        std::erase_if(byName_, [](const auto& named) { return named.second.empty(); });
        // With 30 names left, the next sweep by add() comes at 161. Doubling keeps sweeps rare as
        // the number of names grows.
        sweepAbove_ = 2 * byName_.size() + 100;
    }

    std::mutex mutex_;
    std::map<QString, Observers> byName_;
    quint64 lastNumber_ = 0;
    size_t sweepAbove_ = 0;
};

PerApp<Registry> registry;
thread_local QList<Notifications::Delay::Post>* keptBack = nullptr;

}  // namespace

void Notifications::post(const QString& name, const Payload& payload) {
    // The Delay does not deliver these posts when it ends; they stay in the list it was given.
    if (keptBack) return keptBack->append({name, payload});
    if (!registry.exists()) return;
    // The copy fixes who can be reached: an observer added meanwhile misses this post. One removed
    // by an earlier observer is still in the copy, so has() asks again right before each call.
    for (const auto& [number, observer] : registry->observers(name))
        if (registry->has(name, number)) observer(payload);
}

void Notifications::observe(const QString& name, Observer observer) {
    registry->add(name, observer);
}

void Notifications::remove(const Counted* owner, const QString& name) {
    if (registry.exists()) registry->remove(owner, name);
}

void Notifications::remove(const Counted* owner) {
    if (registry.exists()) registry->remove(owner);
}

// Delays nest: the inner one takes the posts and then restores the outer. They must therefore end
// in reverse order, on the thread that made them.
Notifications::Delay::Delay(QList<Post>& keptIn) : outer_(std::exchange(keptBack, &keptIn)) {}

Notifications::Delay::~Delay() {
    keptBack = outer_;
}
