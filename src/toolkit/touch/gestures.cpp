/*
 * Judges one finger step by step for taps, long presses and pans. While undecided, a recogniser
 * waits, fails or claims the finger; claim() and fail() then leave the outcome to the contest.
 * Once it runs, later steps go straight to report(). A tap claims Ended at once and so has no
 * running phase.
 */
#include "toolkit/touch/gestures.h"

#include <QLineF>

namespace {

using Phase = Touch::Phase;

// The speed of a finger is its way during this time.
constexpr double speedSeconds = 0.1;
constexpr double edgeWidth = 30;

bool hasStrayed(const Touch& touch) {
    return QLineF(touch.startPoint, touch.point).length() > touchSlop;
}

bool hasLifted(const Touch& touch) {
    return touch.phase == Phase::Ended || touch.phase == Phase::Cancelled;
}

Recognizer::State runningState(const Touch& touch) {
    if (!hasLifted(touch)) return Recognizer::State::Changed;
    return touch.phase == Phase::Ended ? Recognizer::State::Ended : Recognizer::State::Cancelled;
}

// Subtracting the image of the screen's origin removes the view's position, so a distance is
// turned and scaled but not shifted.
QPointF alongAxesOf(const Ref<View>& view, QPointF onScreen) {
    return fromScreen(onScreen, view) - fromScreen({}, view);
}

// From an edge toward the middle.
QPointF inward(Edge edge) {
    switch (edge) {
        case Edge::Left: return {1, 0};
        case Edge::Right: return {-1, 0};
        case Edge::Top: return {0, 1};
        case Edge::Bottom: return {0, -1};
        default: return {};
    }
}

}  // namespace

void Tap::follow(const Touch& touch) {
    if (hasStrayed(touch) || touch.phase == Phase::Cancelled) return fail();
    if (touch.phase == Phase::Ended) claim(State::Ended);
}

void LongPress::follow(const Touch& touch) {
    if (isRunning()) return report(runningState(touch));
    if (hasStrayed(touch) || hasLifted(touch)) return fail();
    if (touch.phase == Phase::Began) timer_ = MainQueue::after(seconds_, this, [this] { claim(State::Began); });
}

QPointF Pan::translation(const Ref<View>& in) const {
    return alongAxesOf(in, touch().point - origin_);
}

QPointF Pan::velocity(const Ref<View>& in) const {
    // Samples 0.08 seconds and 20 points apart give 250 points a second; a single sample spans no
    // time and gives zero.
    if (samples_.isEmpty() || touch().isWheel) return {};
    const double seconds = samples_.last().time - samples_.first().time;
    if (seconds <= 0) return {};
    return alongAxesOf(in, (samples_.last().point - samples_.first().point) / seconds);
}

void Pan::follow(const Touch& touch) {
    if (touch.phase == Phase::Began) origin_ = touch.point;
    samples_.removeIf([&](const Sample& sample) { return sample.time < touch.time - speedSeconds; });
    samples_.append({touch.point, touch.time});

    if (isRunning()) return report(runningState(touch));
    if (hasLifted(touch)) return fail();
    // The wheel may begin with its first move, while a finger must first get beyond the slop.
    if (touch.phase == Phase::Began || !(touch.isWheel || hasStrayed(touch))) return;
    if (!isRightDirection() || (mayBegin && !mayBegin())) return fail();
    claim(State::Began);
}

void Pan::reset() {
    samples_.clear();
    if (state() == State::Failed) onMissed();
}

bool EdgePan::wants(const Touch& touch) const {
    const QRectF bounds = view()->bounds();
    // This corner lies on the edge, so the product below is the distance from it: in a view 320
    // wide, x = 300 is 20 from the right edge.
    const QPointF corner = edge_ == Edge::Left || edge_ == Edge::Top ? bounds.topLeft() : bounds.bottomRight();
    return !touch.isWheel && QPointF::dotProduct(touch.location(view()) - corner, inward(edge_)) <= edgeWidth;
}

bool EdgePan::isRightDirection() const {
    const QPointF way = translation(view());
    // The way inward must outweigh the way along the edge: from the left, (12, 5) passes with 12 >
    // 8.5, (5, 12) does not.
    return QPointF::dotProduct(way, inward(edge_)) > way.manhattanLength() / 2;
}
