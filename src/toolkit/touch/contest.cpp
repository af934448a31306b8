/*
 * Decides who gets a touch: the view that was hit or the gesture recognizers on it and its
 * superviews. The constructor gathers the entrants, and step() passes each change of the touch to
 * the view and to them. An entrant's claim lies in claimed_ until decide() lets it win or fail; a
 * win can take the touch from the view. Handlers and delegates may change the contest while it
 * runs, so loops that call them go over a copy of entrants_.
 */
#include "toolkit/touch/contest.h"

#include "platform/queues/clock.h"
#include "toolkit/text/text_input.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/view/host_view.h"
#include "toolkit/window/window.h"

namespace {

using Phase = Touch::Phase;
using State = Recognizer::State;

// Watchers stay out of the decision: they neither hold up a claim nor fail when another wins.
bool isUndecided(const Ref<Recognizer>& recognizer) {
    return recognizer->state() == State::Possible && !recognizer.as<TouchWatcher>();
}

// There a finger moves the caret and selects.
bool isOnEditedText(const Touch& touch) {
    const Ref<TextInput> field = TextInput::current();
    return field && !touch.isWheel && touch.view().as<HostView>() && touch.view()->isInside(field);
}

}  // namespace

QList<Ref<Responder>> viewAndScreens(const Ref<View>& view) {
    QList<Ref<Responder>> chain;
    for (Ref<Responder> link = view; link; link = link->nextResponder()) chain.append(link);
    return chain;
}

Contest::Contest(const Touch& down) : touch_(down), hit_(down.view()), viewHasTouch_(!down.isWheel) {
    enterRecognizers();
    // Motion comes first in the condition, so pans get to catch it even when the touch may not
    // tap.
    if (!down.isWheel && (letMotionBeCaught() || !down.mayTap)) refuseTap();
}

void Contest::enterRecognizers() {
    const bool onlyWatchers = isOnEditedText(touch_);
    // Once a view takes the tap itself, its own Tap recognizers and those further out stay away;
    // those further in have already entered.
    bool isTapTaken = bool(hit_.as<HostView>());
    for (Ref<View> view = hit_; view; view = view->superview()) {
        isTapTaken = isTapTaken || view->takesTap(touch_.location(view));
        const QList<Ref<Recognizer>> recognizers = view->recognizers();
        for (auto each = recognizers.rbegin(); each != recognizers.rend(); ++each) {
            const Ref<Recognizer>& recognizer = *each;
            if (!recognizer->enabled() || !recognizer->wants(touch_)) continue;
            if ((isTapTaken && recognizer.as<Tap>()) || (onlyWatchers && !recognizer.as<TouchWatcher>())) continue;
            if (recognizer->delegate_ && !recognizer->delegate_->shouldReceiveTouch(*recognizer, touch_)) continue;
            recognizer->contest_ = this;
            entrants_.append(recognizer);
        }
    }
}

bool Contest::letMotionBeCaught() {
    bool isCaught = false;
    for (const Ref<Recognizer>& entrant : QList(entrants_))
        if (const Ref<Pan> pan = entrant.as<Pan>()) isCaught = pan->catchesMotion() || isCaught;
    return isCaught;
}

void Contest::refuseTap() {
    viewHasTouch_ = false;
    for (const Ref<Recognizer>& entrant : QList(entrants_))
        if (entrant.as<Tap>() || entrant.as<LongPress>()) dismiss(entrant);
}

void Contest::step(Phase phase, QPointF point) {
    const Ref<Contest> self = this;
    // Keeps the view and its responders alive until the step is over, whatever the handlers
    // release.
    const auto held = viewAndScreens(hit_);
    touch_.phase = phase;
    touch_.point = point;
    touch_.time = Clock::monotonic();

    // The view hears of a finger before anyone can take it away again.
    if (phase == Phase::Began) tellView(phase);
    // Everyone knows the new point before the first one follows it, as that may already lead to a
    // decision.
    for (const Ref<Recognizer>& entrant : std::as_const(entrants_)) entrant->touch_ = touch_;
    // An empty contest_ marks an entrant that was dismissed earlier in this round.
    for (const Ref<Recognizer>& entrant : QList(entrants_))
        if (entrant->contest_ && (entrant->state() == State::Possible || entrant->isRunning())) entrant->follow(touch_);
    if (phase != Phase::Began) tellView(hit_->window() ? phase : Phase::Cancelled);

    if (phase != Phase::Ended && phase != Phase::Cancelled) return;
    for (const Ref<Recognizer>& entrant : QList(entrants_)) dismiss(entrant);
}

void Contest::decide() {
    const Ref<Contest> self = this;
    // One decision can free another claimant: if A waits for B and B fails in the first round, A
    // is decided in the second.
    for (bool isChanged = true; isChanged;) {
        isChanged = false;
        for (const Ref<Recognizer>& entrant : QList(entrants_))
            if (isUndecided(entrant) && entrant->claimed_ != State::Possible && decideFor(*entrant)) isChanged = true;
    }
    dismissFailed();
}

// Answers no while the claimant has to wait.
bool Contest::decideFor(Recognizer& claimant) {
    const auto delegate = claimant.delegate_.hold();
    const Ref<View> view = claimant.view();
    bool mayWin = view && view->window();
    for (const Ref<Recognizer>& other : QList(entrants_)) {
        if (other == &claimant || other->state() == State::Failed || other.as<TouchWatcher>()) continue;
        // Either side's delegate can ask for the wait.
        const bool waits = (delegate && delegate->shouldWaitFor(claimant, *other)) ||
                           (other->delegate_ && other->delegate_->shouldBeWaitedFor(*other, claimant));
        if (!waits) continue;
        if (isUndecided(other)) return false;
        // The other one has already succeeded, so waiting for it is over and the claimant fails.
        mayWin = false;
    }
    if (mayWin && (!delegate || delegate->shouldBegin(claimant)))
        win(claimant);
    else
        claimant.state_ = State::Failed;
    return true;
}

void Contest::win(Recognizer& winner) {
    const auto allows = [](Recognizer& one, Recognizer& other) {
        return one.delegate_ && one.delegate_->shouldRunTogether(one, other);
    };
    const State success = winner.state_ = winner.claimed_;
    // Recognizers that are already running are left alone.
    for (const Ref<Recognizer>& other : QList(entrants_))
        if (isUndecided(other) && !allows(winner, *other) && !allows(*other, winner)) other->state_ = State::Failed;
    dismissFailed();
    if (winner.cancelsTouches()) tellView(Phase::Cancelled);
    // The view's handler may have ended or reset the winner meanwhile; then its success is no
    // longer reported.
    if (winner.state() == success) winner.report(success);
}

void Contest::tellView(Phase phase) {
    if (!viewHasTouch_) return;
    // Cleared before the view is called, so it hears of one end only: after a winner's Cancelled,
    // the Moved or Ended of the same step is not passed on.
    viewHasTouch_ = phase == Phase::Began || phase == Phase::Moved;
    Touch touch = touch_;
    touch.phase = phase;
    switch (phase) {
        case Phase::Began: return hit_->touchesBegan(touch);
        case Phase::Moved: return hit_->touchesMoved(touch);
        case Phase::Ended: return hit_->touchesEnded(touch);
        case Phase::Cancelled: return hit_->touchesCancelled(touch);
    }
}

void Contest::dismissFailed() {
    for (const Ref<Recognizer>& entrant : QList(entrants_))
        if (entrant->state() == State::Failed) dismiss(entrant);
}

void Contest::dismiss(const Ref<Recognizer>& entrant) {
    // Leaving the list first makes a second call harmless, even one that comes from the report
    // below. Callers pass an element of a copy, which outlives the removal.
    if (!entrants_.removeOne(entrant)) return;
    entrant->contest_ = nullptr;
    if (entrant->isRunning()) entrant->report(State::Cancelled);
    entrant->reset();
    // Comes last, since isRunning() still needs the old state; afterwards the recognizer can enter
    // another contest.
    entrant->state_ = entrant->claimed_ = State::Possible;
}

bool Contest::hasRunningRecognizer() const {
    return std::ranges::any_of(entrants_, [](const Ref<Recognizer>& entrant) { return entrant->isRunning(); });
}
