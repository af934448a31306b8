#pragma once

#include <memory>

#include "platform/core/callback.h"

class QObject;
class QThread;

// A thread with an event loop, for the few services that the main thread may wait for: network, database, keychain.
// It never waits for the main thread, and it takes jobs also while the app closes.
class ServiceThread {
public:
    // `name` is a literal; settle() reports the jobs under it.
    explicit ServiceThread(const char* name);
    // Runs what is still queued, destroys context() with its children on the thread, and waits for the thread's end.
    ~ServiceThread();

    void post(Callback<> job);
    // From the thread itself the job runs at once.
    void wait(Callback<> job);
    bool isCurrent() const;

    // Lives on the thread: a parent for Qt objects that are made there.
    QObject* context() const { return context_; }

private:
    const char* name_;
    std::unique_ptr<QThread> thread_;
    QObject* context_;
};
