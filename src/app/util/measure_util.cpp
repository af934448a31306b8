/*
 * Times a stretch of code in debug runs and logs the seconds with the thread and the caller's
 * name. startTimeMeasure() stores the time and endTimeMeasure() takes it out, so they belong in
 * pairs. At debug level 0 both do nothing.
 */
#include "app/util/measure_util.h"

#include "app/core/i_context.h"
#include "platform/core/journal.h"
#include "platform/core/per_app.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "platform/text/format.h"

namespace {

// Atomic, since start and end may come from different threads.
PerApp<std::atomic<qint64>> startTime;

}  // namespace

void MeasureUtil::startTimeMeasure() {
    if (IContext::debugLevel() != 0) *startTime = qint64(Clock::now());
}

void MeasureUtil::endTimeMeasure(Caller caller) {
    if (IContext::debugLevel() == 0) return;
    const qint64 elapsed = qint64(Clock::now()) - startTime->exchange(0);
    const QString thread = MainQueue::isCurrent() ? "MainThread" : "Sub-Thread";
    const QString rule(80, '-');
    log(rule);
    log(format("[%@] %@ elapsed:%ld", thread, getCallerStackSymbol(caller), elapsed));
    log(rule);
}

QString MeasureUtil::findCallerMethod(Caller caller) {
    static const QRegularExpression nameBeforeArguments(R"(([\w:~]++)\()");
    // Must go before the match: "ns::(anonymous namespace)::f()" would otherwise give "ns::".
    const QString signature = QString(caller.function_name()).remove("(anonymous namespace)::");
    if (signature.isEmpty()) return "Caller not found! :(";
    // The name has to touch the bracket: "void Cart::reload(int)" gives "Cart::reload".
    const QRegularExpressionMatch match = nameBeforeArguments.match(signature);
    return match.hasMatch() ? match.captured(1) : signature;
}

QString MeasureUtil::getCallerStackSymbol(Caller caller) {
    if (!*caller.function_name()) return "Could not track caller stack symbol";
    return findCallerMethod(caller).section("::", -1);
}
