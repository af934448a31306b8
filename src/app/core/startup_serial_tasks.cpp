/*
 * Runs startup work in order by hanging each new body on the end of a chain of tasks. There are
 * two chains, which do not wait for each other: one can begin at once, the other begins with the
 * app state's started task.
 */
#include "app/core/startup_serial_tasks.h"

#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "platform/core/per_app.h"
#include "platform/queues/main_queue.h"
#include "routing/deeplink_handler.h"

namespace {

PerApp<StartupSerialTasks> tasks;

void append(Shared<Task>& chain, const QString& key, const StartupSerialTasks::Body& body) {
    IContext::debugLog("add startup task key:" + key);
    chain.change([&](Task& last) {
        // The new link becomes the chain's end within the same change, so two callers cannot both
        // hang their body on the same task.
        last = last.then(Task::Queue::Global, [body] {
            const TaskSource source;
            body(source);
            return source.task();
        });
    });
}

}  // namespace

StartupSerialTasks* StartupSerialTasks::instance() {
    return &*tasks;
}

StartupSerialTasks::StartupSerialTasks()
    : chainStartupTask_(Task::done()), chainStartedTask_(IContext::getCtx()->state->started()) {}

void StartupSerialTasks::addStartupTask(const QString& key, const Body& body) {
    append(chainStartupTask_, key, body);
}

void StartupSerialTasks::addStartedTask(const QString& key, const Body& body) {
    append(chainStartedTask_, key, body);
}

void StartupSerialTasks::addStartedTaskDeepLink(const Link& link) {
    addStartedTask("coldDeepLink", onMainThread([link] { DeeplinkHandler::handleDeepLinkCore(link); }));
}

StartupSerialTasks::Body StartupSerialTasks::onMainThread(const Callback<>& work) {
    return [work](const TaskSource& source) {
        MainQueue::post([work, source] {
            // The body may return before its work is over: the next link waits for the source's
            // task, not for this call.
            work();
            source.finish(true);
        });
    };
}
