#pragma once

#include <memory>

#include "platform/core/callback.h"

// Counts work that is under way and tells when all of it is over. Copies are the same group. Any thread.
class Group {
public:
    Group();

    void enter() const;
    // A surplus one does nothing.
    void leave() const;
    // Once, on the main queue, as soon as everyone who entered has left.
    void whenDone(Callback<> job) const;

private:
    struct State;

    std::shared_ptr<State> state_;
};
