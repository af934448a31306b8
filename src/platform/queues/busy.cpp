/*
 * Counts tokens of work under way, by name and in total, in one table behind a mutex. Every token
 * is taken and given back through counted(), and the one that brings the total to zero wakes the
 * event loop that waits for rest, if there is one.
 */
#include "platform/queues/busy.h"

#include <QAbstractEventDispatcher>
#include <unordered_map>

#include "platform/queues/internals.h"

namespace {

struct Tokens {
    std::mutex mutex;
    // Keyed by the pointer, not the text, which therefore has to outlive its tokens.
    std::unordered_map<const char*, int> counts;
    int total = 0;
    QAbstractEventDispatcher* waitingLoop = nullptr;
};

const char* counted(const char* what, int change) {
    if (!what) return nullptr;
    auto& tokens = detail::lasting<Tokens>();
    const std::lock_guard lock(tokens.mutex);
    tokens.counts[what] += change;
    tokens.total += change;
    if (tokens.total == 0 && tokens.waitingLoop) tokens.waitingLoop->wakeUp();
    return what;
}

}  // namespace

Busy::Busy(const char* what) : what_(counted(what, 1)) {}

Busy::Busy(const Busy& other) : Busy(other.what_) {}

Busy& Busy::operator=(const Busy& other) {
    // The new token is taken before the old one goes, so the total does not touch zero in between:
    // 1, 2, 1.
    counted(std::exchange(what_, counted(other.what_, 1)), -1);
    return *this;
}

Busy::~Busy() {
    release();
}

void Busy::release() {
    counted(std::exchange(what_, nullptr), -1);
}

QStringList Busy::list() {
    auto& tokens = detail::lasting<Tokens>();
    const std::lock_guard lock(tokens.mutex);
    QStringList names;
    for (const auto& [what, count] : tokens.counts)
        if (count > 0) names << QStringList(count, QString::fromUtf8(what));
    names.sort();
    return names;
}

bool detail::isAnythingBusy() {
    auto& tokens = lasting<Tokens>();
    const std::lock_guard lock(tokens.mutex);
    return tokens.total > 0;
}

void detail::wakeMainThreadAtRest(bool on) {
    auto& tokens = lasting<Tokens>();
    const std::lock_guard lock(tokens.mutex);
    // instance() is the dispatcher of the calling thread, so this has to be called on the main
    // thread.
    tokens.waitingLoop = on ? QAbstractEventDispatcher::instance() : nullptr;
}
