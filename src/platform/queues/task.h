#pragma once

#include <memory>

#include "platform/core/callback.h"
#include "platform/core/payload.h"

class SerialQueue;

// A value or an error that may still be to come. Copies are the same task. Any thread.
//
//     restoreUser()
//         .then(Task::Queue::Global, [](const Task& user) { return loadCart(user.value()); })
//         .then(Task::Queue::Main, {this, [this](const Task& cart) { return show(cart), Payload(); }});
class Task {
public:
    enum class Queue { Main, Global };
    // Gets the finished task, failed or not, and answers a value or a further task.
    using Body = Callback<Task(const Task&)>;

    explicit Task(const Payload& value = {});
    static Task done(const Payload& value = {});
    static Task failed(const QString& error);

    bool isFinished() const;
    bool isFailed() const;
    Payload value() const;
    QString error() const;

    // The body runs in a later turn. The task that is answered ends as the body's answer does.
    Task then(Queue queue, Body body) const;
    Task then(const SerialQueue& queue, Body body) const;

private:
    friend class TaskSource;
    struct State;

    explicit Task(std::shared_ptr<State> state);
    Task continueWith(Callback<void(Callback<>)> post, Body body) const;
    void whenFinished(Callback<void(const Task&)> next) const;
    void finishAs(const Task& finished) const;

    std::shared_ptr<State> state_;
};

// Finishes a task; the first outcome counts. Copies are the same source. When the last one goes without an outcome
// the task fails, so that no chain hangs.
class TaskSource {
public:
    TaskSource();

    Task task() const;
    void finish(const Payload& value = {}) const;
    void fail(const QString& error) const;

private:
    struct Promise;

    std::shared_ptr<Promise> promise_;
};
