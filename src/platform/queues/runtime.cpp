/*
 * Brings the main thread to rest and takes the app down in a fixed order. settle() turns the event
 * loop until no Busy token is held before and after a turn. closeApp() raises the closing flag,
 * runs the registered stops, drops the main queue, ends the workers and only then destroys the
 * per-app objects.
 */
#include "platform/queues/runtime.h"

#include <QCoreApplication>
#include <QScopeGuard>
#include <QTimer>

#include "platform/core/per_app.h"
#include "platform/queues/internals.h"

namespace {

struct Closing {
    std::mutex mutex;
    std::atomic<bool> isUnderWay{false};
    std::vector<Callback<>> stops;
};

Closing& closing() {
    return detail::lasting<Closing>();
}

std::vector<Callback<>> beginClosing() {
    // Flag and list change under one lock, so a stop that comes at the same moment is either in
    // the list taken here or sees the flag and is run by onClose() itself.
    const std::lock_guard lock(closing().mutex);
    closing().isUnderWay = true;
    return std::exchange(closing().stops, {});
}

void sendDeferredDeletes() {
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

// Rest must hold before and after a turn: a thread may have posted a plain Qt event just before it let go.
bool staysAtRestForATurn() {
    const bool wasAtRest = !detail::isAnythingBusy();
    QCoreApplication::processEvents();
    sendDeferredDeletes();
    return wasAtRest && !detail::isAnythingBusy();
}

}  // namespace

bool Runtime::isClosing() {
    return closing().isUnderWay;
}

void Runtime::onClose(Callback<> stop) {
    std::unique_lock lock(closing().mutex);
    if (!isClosing()) return closing().stops.push_back(stop);
    lock.unlock();
    stop();
}

QStringList Runtime::settle(double limit) {
    if (staysAtRestForATurn()) return {};

    QTimer deadline;
    deadline.setSingleShot(true);
    deadline.start(int(limit * 1000));
    detail::wakeMainThreadAtRest(true);
    const auto stopWaking = qScopeGuard([] { detail::wakeMainThreadAtRest(false); });
    while (!staysAtRestForATurn()) {
        if (!deadline.isActive()) return Busy::list();
        // Sleeps only while something is busy, since at rest no further event need come. The
        // deadline's timer also ends the sleep.
        if (detail::isAnythingBusy()) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    return {};
}

void closeApp() {
    for (const Callback<>& stop : beginClosing()) stop();
    detail::dropMainQueue();
    detail::endWorkers();
    // A destruction may leave more to delete, so both steps come round again until
    // destroyLastPerApp() answers no.
    do {
        detail::runWaitingDestructions();
        sendDeferredDeletes();
    } while (detail::destroyLastPerApp());
    closing().isUnderWay = false;
}
