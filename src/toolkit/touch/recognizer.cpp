/*
 * Moves a recogniser through its states: an undecided one asks its contest to decide, a running
 * one tells its actions directly.
 */
#include "toolkit/touch/recognizer.h"

#include "toolkit/touch/contest.h"

Recognizer::Recognizer(View::Action action) : actions_{action} {}

void Recognizer::setEnabled(bool enabled) {
    enabled_ = enabled;
    if (!enabled) stop();
}

void Recognizer::claim(State success) {
    const Ref<Contest> contest = contest_.ref();
    if (!contest || state_ != State::Possible) return;
    claimed_ = success;
    contest->decide();
}

void Recognizer::fail() {
    if (state_ != State::Possible) return;
    state_ = State::Failed;
    if (const Ref<Contest> contest = contest_.ref()) contest->decide();
}

void Recognizer::report(State state) {
    // An action may let go of this recogniser or its view, and may add actions or change the
    // state, which silences the remaining ones.
    const Ref<Recognizer> self = this;
    const auto held = viewAndScreens(view());
    state_ = state;
    for (const View::Action& action : QList(actions_))
        if (state_ == state) action(*this);
}

void Recognizer::stop() {
    if (isRunning())
        report(State::Cancelled);
    else if (contest_)
        fail();
}
