/*
 * Keeps a count and a list of jobs behind one mutex, shared by all copies of a group. The leave()
 * that brings the count to zero posts the waiting jobs; whenDone() posts at once when nobody is
 * inside.
 */
#include "platform/queues/group.h"

#include "platform/queues/main_queue.h"

struct Group::State {
    std::mutex mutex;
    int inside = 0;
    std::vector<Callback<>> waiting;
};

Group::Group() : state_(std::make_shared<State>()) {}

void Group::enter() const {
    const std::lock_guard lock(state_->mutex);
    ++state_->inside;
}

void Group::leave() const {
    std::unique_lock lock(state_->mutex);
    if (state_->inside == 0 || --state_->inside > 0) return;
    const std::vector<Callback<>> jobs = std::exchange(state_->waiting, {});
    // The jobs are already taken out, so posting needs no lock.
    lock.unlock();
    for (const Callback<>& job : jobs) MainQueue::post(job);
}

void Group::whenDone(Callback<> job) const {
    const std::lock_guard lock(state_->mutex);
    if (state_->inside > 0) return state_->waiting.push_back(job);
    MainQueue::post(job);
}
