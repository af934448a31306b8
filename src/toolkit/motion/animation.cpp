/*
 * Runs blocks of changes in which a property takes its new value at once while a motion blends the
 * picture towards it. animate() makes a Run and keeps it as the current one while the changes run.
 * willChange() has to come before the new value is stored, as it takes the start from the old one
 * and hangs a motion on that Run, which is started only after the changes. shown() lays the
 * motions of a view over its stored look.
 */
#include "toolkit/motion/animation.h"

#include <QEasingCurve>

#include "platform/core/per_app.h"
#include "toolkit/motion/animator.h"

namespace {

struct Blocks {
    bool isEnabled = true;
    // The block whose changes run now, and the number of the outermost one.
    Run* current = nullptr;
    int number = 0;
    int lastNumber = 0;
};
PerApp<Blocks> blocks;

// A nested block keeps the number of the outermost one, so a view made in the outer block still
// counts as new in the inner one. A null run switches animation off for the changes but leaves the
// number alone. Both values are put back afterwards.
void runInBlock(Run* run, const Callback<>& changes) {
    Run* const outer = std::exchange(blocks->current, run);
    const int outerNumber = blocks->number;
    if (run && !outerNumber) blocks->number = ++blocks->lastNumber;
    changes();
    blocks->current = outer;
    blocks->number = outerNumber;
}

template <class T>
Callback<void(Look&, double)> showFrom(const Look& start, T Look::*field) {
    // The goal is read from the look at each call, so a second write in the same block just moves
    // the goal. Alpha from 1 to 0 shows 0.75 at progress 0.25.
    return
        [from = start.*field, field](Look& look, double progress) { look.*field = blend(from, look.*field, progress); };
}

Callback<void(Look&, double)> showFrom(const Look& start, Animated property) {
    switch (property) {
        case Animated::Frame: return showFrom(start, &Look::frame);
        case Animated::Alpha: return showFrom(start, &Look::alpha);
        case Animated::Background: return showFrom(start, &Look::background);
        case Animated::Transform: return showFrom(start, &Look::transform);
        case Animated::CornerRadius: return showFrom(start, &Look::cornerRadius);
        case Animated::TextColor: return showFrom(start, &Look::textColor);
        case Animated::Offset: return showFrom(start, &Look::offset);
        default: return {};
    }
}

template <class Test>
Ref<Motion> findMotion(const View& view, Test test) {
    for (const Ref<Motion>& motion : view.state().motions)
        if (test(*motion)) return motion;
    return nullptr;
}

Ref<Motion> motionWithKey(const Ref<View>& view, const QString& key) {
    // Motions of blocks carry a property and are passed over, so a key does not end them.
    return view ? findMotion(*view, [&](const Motion& motion) { return !motion.property && motion.key == key; })
                : nullptr;
}

QEasingCurve bezier(QPointF first, QPointF second) {
    QEasingCurve curve(QEasingCurve::BezierSpline);
    curve.addCubicBezierSegment(first, second, {1, 1});
    return curve;
}

struct Curves {
    QEasingCurve byKind[3] = {bezier({0.42, 0}, {0.58, 1}), bezier({0.42, 0}, {1, 1}), bezier({0, 0}, {0.58, 1})};
};
PerApp<Curves> curves;

}  // namespace

void Animation::setEnabled(bool enabled) {
    blocks->isEnabled = enabled;
}

bool Animation::isEnabled() {
    return blocks->isEnabled;
}

bool Animation::isInBlock() {
    return blocks.exists() && blocks->current;
}

void Animation::without(const Callback<>& changes) {
    runInBlock(nullptr, changes);
}

double Animation::ease(Curve curve, double time) {
    if (curve == Curve::Linear || time <= 0 || time >= 1) return std::clamp(time, 0.0, 1.0);
    // The index is the order of the enum; Linear has no entry and has returned above.
    return curves->byKind[int(curve)].valueForProgress(time);
}

int View::State::currentBlock() {
    return blocks->number;
}

Look View::State::shown() const {
    Look result = look;
    for (const Ref<Motion>& motion : motions) motion->show(result, motion->progress);
    return result;
}

void View::State::willChange(Animated property) {
    const Ref<Motion> earlier =
        findMotion(view, [property](const Motion& motion) { return motion.property == property; });
    // A view made in this very block has no earlier picture to come from, so its values change
    // without a motion.
    Run* const block = Animation::isInBlock() && madeInBlock != currentBlock() ? blocks->current : nullptr;
    if (!block || block->isInstant()) {
        if (earlier) Run::cut(view, earlier);
        return;
    }
    if (earlier && earlier->run == block) return;

    Look start = look;
    if (earlier) {
        // Starts from what is seen now, not from the old goal: the earlier run is brought up to
        // the present without writing, then its motion is laid over the stored value. add() cuts
        // that motion afterwards.
        if (const Ref<Run> run = earlier->run.ref()) run->step(false);
        earlier->show(start, earlier->progress);
    }
    const auto motion = make<Motion>();
    motion->property = property;
    motion->show = showFrom(start, property);
    // A frame that changes its size is noticed when the view is placed.
    motion->changesContent =
        property != Animated::Frame && property != Animated::Alpha && property != Animated::Transform;
    block->add(view, motion);
}

void animate(double seconds, const Callback<>& changes, Animation::Completion completion) {
    animate(Timing{seconds}, changes, std::move(completion));
}

void animate(const Timing& timing, const Callback<>& changes, Animation::Completion completion) {
    const auto run = make<Run>(timing, std::move(completion));
    runInBlock(run.get(), changes);
    run->start();
}

bool hasAnimation(const Ref<View>& view, const QString& key) {
    return bool(motionWithKey(view, key));
}

void removeAnimation(const Ref<View>& view, const QString& key) {
    if (const Ref<Motion> motion = motionWithKey(view, key)) Run::cut(*view, motion);
}

void removeAnimations(const Ref<View>& view) {
    if (!view) return;
    // A copy, since cut() erases from the view's own list.
    for (const Ref<Motion>& motion : std::vector(view->state().motions)) Run::cut(*view, motion);
}

QRectF shownFrame(const Ref<View>& view) {
    Animator::showPresent();
    return view->state().shown().frame;
}
