#include "platform/queues/clock.h"

#include <QTimeZone>

#include "platform/core/shared.h"
#include "platform/queues/internals.h"
#include "platform/queues/main_queue.h"
#include "platform/queues/runtime.h"

using detail::Ticks;

namespace {

struct Time {
    std::atomic<bool> stands{false};
    std::atomic<Ticks> standingAt{};
    std::atomic<Ticks> dateOffset{};
    Shared<QTimeZone> zone;
};

Time& state() {
    return detail::lasting<Time>();
}

double toSeconds(Ticks ticks) {
    return std::chrono::duration<double>(ticks).count();
}

// Qt names none where the desktop's files are missing, or for a TZ such as "CET-1CEST", which leaves it to the C
// library when summer begins: as in America.
QTimeZone desktopsZone() {
    if (const QTimeZone named = QTimeZone::systemTimeZone(); named.isValid()) return named;
    if (const QTimeZone ruled(qgetenv("TZ") + ",M3.2.0,M11.1.0"); ruled.isValid()) return ruled;
    return QTimeZone(QDateTime::currentDateTime().offsetFromUtc());
}

void moveForwardTo(Ticks time) {
    state().standingAt = std::max(time, state().standingAt.load());
}

}  // namespace

Ticks detail::toTicks(double seconds) {
    constexpr double twoCenturies = 200 * 365.0 * 24 * 3600;
    return Ticks(seconds > 0 ? std::llround(std::min(seconds, twoCenturies) * 1e9) : 0);
}

Ticks detail::monotonicTicks() {
    return state().stands ? state().standingAt.load() : std::chrono::steady_clock::now().time_since_epoch();
}

double Clock::now() {
    if (!state().stands) return toSeconds(std::chrono::system_clock::now().time_since_epoch());
    // Whole seconds must stay whole, which a division of so large a number does not promise.
    const Ticks date = state().standingAt.load() + state().dateOffset.load();
    const auto whole = std::chrono::floor<std::chrono::seconds>(date);
    return double(whole.count()) + toSeconds(date - whole);
}

QDateTime Clock::date() {
    return QDateTime::fromMSecsSinceEpoch(std::llround(now() * 1000), timeZone());
}

double Clock::monotonic() {
    return toSeconds(detail::monotonicTicks());
}

QTimeZone Clock::timeZone() {
    const QTimeZone zone = state().zone;
    return zone.isValid() ? zone : desktopsZone();
}

void Clock::setTimeZone(const QTimeZone& zone) {
    state().zone = zone;
}

bool Clock::sleep(double seconds) {
    if (MainQueue::isCurrent()) qFatal("Clock::sleep on the main thread");
    // closeApp() drops the timer, which ends the wait. A running clock does not depend on the main thread to ring it.
    Rendezvous alarm;
    MainQueue::after(seconds, alarm.around());
    return state().stands ? alarm.wait() : alarm.waitAtMost(seconds);
}

void StandingClock::stand(double secondsSince1970) {
    state().standingAt = Ticks(std::chrono::seconds(1000));
    state().stands = true;
    setDate(secondsSince1970);
}

void StandingClock::letRun() {
    state().stands = false;
}

bool StandingClock::isStanding() {
    return state().stands;
}

void StandingClock::setDate(double secondsSince1970) {
    const std::chrono::milliseconds date(std::llround(secondsSince1970 * 1000));
    state().dateOffset = date - state().standingAt.load();
}

QStringList StandingClock::advance(double seconds) {
    const Ticks goal = detail::monotonicTicks() + detail::toTicks(seconds);
    for (;;) {
        if (QStringList busy = Runtime::settle(); !busy.isEmpty()) return busy;
        const std::optional<Ticks> due = detail::nextTimerDue();
        if (!due || *due > goal + detail::timerTolerance) break;
        moveForwardTo(std::min(*due, goal));
        detail::runDueTimers();
    }
    moveForwardTo(goal);
    return {};
}
