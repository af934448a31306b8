#pragma once

#include "platform/core/shared.h"
#include "platform/queues/task.h"

class Link;

// Keeps the work of the first seconds from overlapping: advert, prompts, pop-ups, the link that opened the app.
// A body runs on a worker; the next of its chain starts when it has finished, failed or dropped its source. Any thread.
class StartupSerialTasks {
public:
    using Body = Callback<void(TaskSource)>;

    // Needs the context.
    static StartupSerialTasks* instance();
    StartupSerialTasks();

    // The key is for the debug log only.
    void addStartupTask(const QString& key, const Body& body);
    // These wait until the app counts as started.
    void addStartedTask(const QString& key, const Body& body);
    void addStartedTaskDeepLink(const Link& link);

    // A body that does this on the main thread and has then finished.
    static Body onMainThread(const Callback<>& work);

private:
    Shared<Task> chainStartupTask_;
    Shared<Task> chainStartedTask_;
};
