/*
 * Chains work through shared states that keep their first outcome. then() makes a TaskSource for
 * the task it answers and leaves a callback with the present one; when that finishes, the callback
 * posts the body to the chosen queue, and the body's own answer finishes the source. finishAs()
 * sets the outcome under the state's mutex but calls the waiting callbacks after unlocking, since
 * they may come back to the same task.
 */
#include "platform/queues/task.h"

#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "platform/queues/serial_queue.h"

struct Task::State {
    struct Outcome {
        Payload value;
        std::optional<QString> error;
    };

    std::optional<Outcome> read() {
        const std::lock_guard lock(mutex);
        return outcome;
    }

    std::mutex mutex;
    std::optional<Outcome> outcome;
    std::vector<Callback<void(const Task&)>> waiting;
};

Task::Task(std::shared_ptr<State> state) : state_(std::move(state)) {}

Task::Task(const Payload& value) : state_(std::make_shared<State>()) {
    state_->outcome = State::Outcome{value};
}

Task Task::done(const Payload& value) {
    return Task(value);
}

Task Task::failed(const QString& error) {
    Task task;
    // Needs no lock: the state is new and unshared, and the default constructor has already given
    // it an outcome to hold the error.
    task.state_->outcome->error = error;
    return task;
}

bool Task::isFinished() const {
    return state_->read().has_value();
}

bool Task::isFailed() const {
    return state_->read().value_or(State::Outcome()).error.has_value();
}

Payload Task::value() const {
    return state_->read().value_or(State::Outcome()).value;
}

QString Task::error() const {
    return state_->read().value_or(State::Outcome()).error.value_or(QString());
}

Task Task::then(Queue queue, Body body) const {
    return continueWith(
        [queue](const Callback<>& job) { queue == Queue::Main ? MainQueue::post(job) : GlobalQueue::post(job); }, body);
}

Task Task::then(const SerialQueue& queue, Body body) const {
    return continueWith([queue](const Callback<>& job) { queue.post(job); }, body);
}

Task Task::continueWith(Callback<void(Callback<>)> post, Body body) const {
    const TaskSource next;
    // The callback holds the source, so if a queue drops the job unrun, the last copy goes and the
    // answered task fails.
    const auto passOn = [next](const Task& answer) { next.task().finishAs(answer); };
    whenFinished([=](const Task& finished) { post([=] { body(finished).whenFinished(passOn); }); });
    return next.task();
}

void Task::whenFinished(Callback<void(const Task&)> next) const {
    std::unique_lock lock(state_->mutex);
    // Check and entry share one lock, so finishAs() either finds the callback in the list or has
    // set the outcome seen here.
    if (!state_->outcome) return state_->waiting.push_back(next);
    lock.unlock();
    next(*this);
}

void Task::finishAs(const Task& finished) const {
    // Read before locking, so that only one state's mutex is held at a time.
    const std::optional<State::Outcome> outcome = finished.state_->read();
    std::unique_lock lock(state_->mutex);
    if (state_->outcome) return;
    state_->outcome = outcome;
    const auto waiting = std::exchange(state_->waiting, {});
    lock.unlock();
    for (const auto& next : waiting) next(*this);
}

struct TaskSource::Promise {
    ~Promise() { task.finishAs(Task::failed("The task was given up.")); }

    const Task task{std::make_shared<Task::State>()};
};

TaskSource::TaskSource() : promise_(std::make_shared<Promise>()) {}

Task TaskSource::task() const {
    return promise_->task;
}

void TaskSource::finish(const Payload& value) const {
    task().finishAs(Task::done(value));
}

void TaskSource::fail(const QString& error) const {
    task().finishAs(Task::failed(error));
}
