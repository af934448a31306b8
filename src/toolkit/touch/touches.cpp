/*
 * Turns presses, moves and wheel turns into steps of a single contest, which is kept in the shared
 * input beside the current pinch. A press ends what is still going on before it starts a contest,
 * and release() or cancel() takes the contest out before giving it the last step. The wheel plays
 * a finger that lifts when no turn has come for a while. A pinch bypasses the contest and drives
 * its recogniser directly.
 */
#include "toolkit/touch/touches.h"

#include <QLineF>

#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/queues/clock.h"
#include "toolkit/text/text_input.h"
#include "toolkit/touch/contest.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/view/host_view.h"
#include "toolkit/window/window.h"

namespace {

using Phase = Touch::Phase;

constexpr double doubleTapSeconds = 0.3;
constexpr double doubleTapDistance = 30;
constexpr double wheelRestSeconds = 0.15;
// The wheel doubles a pinch over this way.
constexpr double wheelWayPerDoubling = 240;

struct Input {
    Ref<Contest> contest;
    std::optional<Touch> lastTap;
    bool isOnStatusBar = false;
    Ref<Pinch> pinch;
    Timer wheelRest;
    Listeners<> onStatusBarTap;
};

PerApp<Input> input;

bool isOnStatusBar(QPointF point) {
    return point.y() < Device::current().statusBarHeight();
}

int tapCountAt(QPointF point) {
    // Taken out, so that a tap is followed at most once. After a first tap that lifted at 5.0
    // seconds, a press nearby at 5.2 counts as 2, one at 5.4 as 1 again.
    const std::optional<Touch> last = std::exchange(input->lastTap, std::nullopt);
    const bool follows = last && Clock::monotonic() - last->time <= doubleTapSeconds &&
                         QLineF(last->point, point).length() <= doubleTapDistance;
    return follows ? last->tapCount + 1 : 1;
}

void beginContest(QPointF point, bool isWheel, bool mayTap = true) {
    const Ref<View> hit = Touches::hitTest(point);
    if (!hit) return;
    input->contest = make<Contest>(Touch{.point = point,
                                         .startPoint = point,
                                         .tapCount = isWheel ? 1 : tapCountAt(point),
                                         .isWheel = isWheel,
                                         .mayTap = mayTap,
                                         .hit = hit});
    // The contest is stored before its first step, so that a handler which calls cancel() during
    // Began already reaches it.
    if (const Ref<Contest> contest = input->contest) contest->step(Phase::Began, point);
}

void endContest(Phase phase) {
    input->wheelRest.cancel();
    // Emptied before the step: a handler that presses or cancels in turn cannot end the same
    // contest twice.
    if (const Ref<Contest> contest = std::exchange(input->contest, nullptr))
        contest->step(phase, contest->touch().point);
}

bool isWheelTurning() {
    return input->contest && input->contest->touch().isWheel;
}

// The nearest enabled pinch wins, from the view that was hit up through its superviews.
Ref<Pinch> pinchAt(QPointF point) {
    for (Ref<View> view = Touches::hitTest(point); view; view = view->superview())
        for (const Ref<Recognizer>& recognizer : view->recognizers())
            if (recognizer.as<Pinch>() && recognizer->enabled()) return recognizer.as<Pinch>();
    return nullptr;
}

// A button may send the text that is being edited, or clear it.
void takeComposedText() {
    if (const Ref<TextInput> field = TextInput::current()) field->takeComposed();
}

void whenWheelRests(Callback<> job) {
    input->wheelRest.cancel();
    input->wheelRest = MainQueue::after(wheelRestSeconds, job);
}

}  // namespace

Ref<View> Touches::hitTest(QPointF point) {
    if (isOnStatusBar(point)) return nullptr;
    const QList<Ref<Window>> windows = Window::stack();
    // The topmost window stands last. Each is laid out before it is asked, so that the hit is
    // judged by current frames.
    for (auto window = windows.rbegin(); window != windows.rend(); ++window) {
        (*window)->layoutIfNeeded();
        if (const Ref<View> hit = (*window)->hitTest(fromScreen(point, *window))) return hit;
    }
    return nullptr;
}

void Touches::press(QPointF point, bool mayTap) {
    endPinch();
    // A turning wheel finishes normally, but a finger that was never released is cancelled.
    endContest(isWheelTurning() ? Phase::Ended : Phase::Cancelled);
    input->isOnStatusBar = isOnStatusBar(point);
    beginContest(point, false, mayTap);
    // Qt's own widgets act on the press: the caret moves, or a web page takes the keys.
    if (const Ref<View> touched = touchedView(); touched && touched.as<HostView>()) takeComposedText();
}

void Touches::move(QPointF point) {
    const Ref<Contest> contest = input->contest;
    if (contest && !isWheelTurning() && point != contest->touch().point) contest->step(Phase::Moved, point);
}

void Touches::release(QPointF point) {
    // Both the press and the release must lie on the status bar. No contest runs then, since
    // hitTest() finds nothing there.
    if (std::exchange(input->isOnStatusBar, false) && isOnStatusBar(point)) return onStatusBarTap()();
    // The recognisers see the last stretch as a move before the end. Its handlers, like those of
    // the text field, may end the contest, hence the checks that follow.
    move(point);
    if (!input->contest || isWheelTurning()) return;
    // Elsewhere not before: what lies under the finger may follow the text, as the words that a search suggests do.
    takeComposedText();
    if (!input->contest) return;
    Touch last = input->contest->touch();
    // The pause before a second tap is counted from the lift, not from the last step.
    last.time = Clock::monotonic();
    if (QLineF(last.startPoint, point).length() <= touchSlop) input->lastTap = last;
    endContest(Phase::Ended);
}

void Touches::cancel() {
    input->isOnStatusBar = false;
    endContest(Phase::Cancelled);
}

Ref<View> Touches::touchedView() {
    return input->contest ? input->contest->touchedView() : nullptr;
}

bool Touches::wheel(QPointF point, QPointF by) {
    if (by.isNull() || (input->contest && !isWheelTurning())) return false;
    if (!isWheelTurning() && pinchAt(point)) {
        // 120 points give a factor of about 1.41, and two such turns multiply to 2.
        pinch(point, std::exp2(by.y() / wheelWayPerDoubling));
        whenWheelRests(endPinch);
        return true;
    }
    if (!isWheelTurning()) beginContest(point, true);
    const Ref<Contest> contest = input->contest;
    if (!contest) return false;
    // The steps add up from where the imagined finger stands, not from the pointer, so a pan sees
    // the whole way turned so far.
    contest->step(Phase::Moved, contest->touch().point + by);
    // Nobody has begun with this turn, so the contest is dropped at once and the next turn starts
    // afresh.
    if (!contest->hasRunningRecognizer()) {
        endContest(Phase::Cancelled);
        return false;
    }
    whenWheelRests([] { endContest(Phase::Ended); });
    return true;
}

void Touches::pinch(QPointF middle, double factor) {
    const bool begins = !input->pinch;
    if (begins) input->pinch = pinchAt(middle);
    const Ref<Pinch> pinch = input->pinch;
    if (!pinch) return;
    pinch->touch_.point = middle;
    if (begins) {
        // The fingers now belong to the pinch, so a contest that one of them had started is
        // cancelled before the pinch is heard.
        cancel();
        pinch->scale_ = 1;
        pinch->report(Recognizer::State::Began);
    }
    // A first step with factor 1.1 is heard as Began at 1 and then as Changed at 1.1, unless the
    // action has stopped the pinch in between.
    pinch->scale_ *= factor;
    if (pinch->isRunning()) pinch->report(Recognizer::State::Changed);
}

void Touches::endPinch() {
    const Ref<Pinch> pinch = std::exchange(input->pinch, nullptr);
    if (!pinch) return;
    if (pinch->isRunning()) pinch->report(Recognizer::State::Ended);
    // Reset by hand, also when the pinch was stopped midway; otherwise it would stay Ended or
    // Cancelled.
    pinch->state_ = Recognizer::State::Possible;
}

Listeners<>& Touches::onStatusBarTap() {
    return input->onStatusBarTap;
}
