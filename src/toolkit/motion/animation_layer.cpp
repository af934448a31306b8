/*
 * Builds motions that change only the look laid over a view: a way through points, an endless turn
 * and a shadow path. Each function gives a Motion a show that alters the look by the progress,
 * then hands it to a new Run, which steps it and calls the completion.
 */
#include <numbers>

#include "toolkit/motion/animator.h"

namespace {

constexpr int pointsOfCurve = 120;

// Finds the stretch in which the time falls and blends its two ends. Three points without times
// stand at 0, 0.5 and 1, so 0.75 is halfway from the second to the third. A single point skips the
// loop; there must be at least one.
QPointF pointAt(const Keyframes& frames, double time) {
    const qsizetype last = frames.points.size() - 1;
    const auto timeOf = [&](qsizetype i) { return frames.times.size() > last ? frames.times[i] : double(i) / last; };
    for (qsizetype i = 0; i < last; ++i) {
        // Past stretches are skipped here, so the divisor below is above 0 even when two times are
        // equal.
        if (time >= timeOf(i + 1)) continue;
        const double part = time <= timeOf(i) ? 0 : (time - timeOf(i)) / (timeOf(i + 1) - timeOf(i));
        return blend(frames.points[i], frames.points[i + 1],
                     Animation::ease(frames.curves.value(i, Curve::Linear), part));
    }
    return frames.points.last();
}

Keyframes alongAxis(Keyframes::Axis axis, const QList<double>& values, double seconds) {
    Keyframes frames{.axis = axis, .seconds = seconds};
    // The value fills both coordinates; keyframes() uses the one that the axis names.
    for (const double value : values) frames.points.append({value, value});
    return frames;
}

}  // namespace

Keyframes Keyframes::position(const QList<QPointF>& points, double seconds) {
    return {.points = points, .seconds = seconds};
}

Keyframes Keyframes::x(const QList<double>& values, double seconds) {
    return alongAxis(Axis::X, values, seconds);
}

Keyframes Keyframes::y(const QList<double>& values, double seconds) {
    return alongAxis(Axis::Y, values, seconds);
}

Keyframes Keyframes::along(const QPainterPath& path, double seconds, Curve curve) {
    Keyframes frames{.seconds = seconds};
    // The curve is baked into the spacing of the 121 points, since the run itself goes evenly. An
    // empty path gives no points.
    for (int i = 0; i <= pointsOfCurve && !path.isEmpty(); ++i)
        frames.points.append(path.pointAtPercent(Animation::ease(curve, double(i) / pointsOfCurve)));
    return frames;
}

void keyframes(const Ref<View>& view, const QString& key, const Keyframes& frames, Animation::Completion completion) {
    const auto motion = make<Motion>();
    motion->stays = frames.stays;
    if (view && !frames.points.isEmpty())
        motion->show = [frames, anchor = view->anchor()](Look& look, double time) {
            const QPointF point = pointAt(frames, time);
            // The point is meant for the anchor: at x 100, with width 40 and anchor 0.5, the left
            // edge goes to 80.
            if (frames.axis != Keyframes::Axis::Y) look.frame.moveLeft(point.x() - anchor.x() * look.frame.width());
            if (frames.axis != Keyframes::Axis::X) look.frame.moveTop(point.y() - anchor.y() * look.frame.height());
        };
    make<Run>(Timing{.seconds = frames.seconds, .curve = Curve::Linear}, std::move(completion))
        ->startWith(view, key, motion);
}

void turnEndlessly(const Ref<View>& view, const QString& key, double secondsPerTurn, Animation::Completion completion) {
    const auto motion = make<Motion>();
    // Added to the view's own angle. The fall from 1 back to 0 is not seen, as a whole turn looks
    // like none.
    motion->show = [](Look& look, double turns) { look.transform.angle += 2 * std::numbers::pi * turns; };
    const Timing timing{.seconds = secondsPerTurn, .curve = Curve::Linear, .endless = true};
    make<Run>(timing, std::move(completion))->startWith(view, key, motion);
}

void animateShadowPath(const Ref<View>& view, const QString& key, const QPainterPath& from, const Timing& timing,
                       Animation::Completion completion) {
    const auto motion = make<Motion>();
    motion->changesContent = true;
    motion->show = [from](Look& look, double progress) { look.shadowPath = blend(from, look.shadowPath, progress); };
    make<Run>(timing, std::move(completion))->startWith(view, key, motion);
}
