/*
 * Steps the runs by the clock and blends their values. A started Run stays in a shared list until
 * it finishes, and one ticker steps the list while some run needs it. A step turns the passed time
 * into progress for each motion, which either writes a property or only tells its view of the
 * change. A finite run is ended by the main queue and not by its steps, an endless one when no
 * motion is left on a living view.
 */
#include "toolkit/motion/animator.h"

#include "platform/core/per_app.h"
#include "platform/queues/clock.h"
#include "toolkit/window/phone_screen.h"

namespace {

constexpr double secondsPerStep = 1.0 / 60;

struct Running {
    std::vector<Ref<Run>> runs;
    Timer ticker;
};
PerApp<Running> running;

void tick();

// An endless run that nobody sees lets the ticker stop; showPresent() can set it going again
// through here.
void keepTickerRight() {
    const bool isNeeded =
        std::any_of(running->runs.begin(), running->runs.end(), [](const Ref<Run>& run) { return run->needsSteps(); });
    if (!isNeeded)
        running->ticker.stop();
    else if (!running->ticker.isActive())
        running->ticker = MainQueue::every(secondsPerStep, [] { tick(); });
}

void stepAll(bool writes) {
    // A copy, as a write may start another run.
    for (const Ref<Run>& run : std::vector(running->runs)) run->step(writes);
    keepTickerRight();
}

void tick() {
    stepAll(true);
}

void noteChange(View& view, const Motion& motion) {
    motion.changesContent ? view.state().contentChanged() : view.state().placeChanged();
}

bool has(const View& view, const Ref<Motion>& motion) {
    const std::vector<Ref<Motion>>& motions = view.state().motions;
    return std::find(motions.begin(), motions.end(), motion) != motions.end();
}

void takeOff(View& view, const Ref<Motion>& motion) {
    noteChange(view, *motion);
    std::erase(view.state().motions, motion);
}

}  // namespace

void Animator::showPresent() {
    stepAll(false);
}

Run::Run(const Timing& timing, Animation::Completion completion, Callback<double(double)> shape)
    : timing_(timing), completion_(std::move(completion)), shape_(std::move(shape)) {
    // Without animations the run is instant but still passes through start() and finish(), so its
    // completion comes all the same.
    if (!Animation::isEnabled()) timing_.seconds = timing_.delay = 0;
    start_ = Clock::monotonic() + timing_.delay;
}

void Run::add(View& view, const Ref<Motion>& motion) {
    std::vector<Ref<Motion>>& motions = view.state().motions;
    // Motions of blocks have no key and match by property, the others have no property and match
    // by key. The loop needs a copy because cut() erases from the list.
    for (const Ref<Motion>& other : std::vector(motions))
        if (other->property == motion->property && other->key == motion->key) cut(view, other);
    motion->run = this;
    // Blocks come first: the other kinds build on what they show.
    motions.insert(motion->property ? motions.begin() : motions.end(), motion);
    // A finite run keeps the view alive until its completion. Whether the view had a parent is
    // noted for finish().
    parts_.push_back(
        {&view, timing_.endless ? nullptr : view.state().self.ref(), motion, view.state().parent != nullptr});
    noteChange(view, *motion);
}

void Run::startWith(const Ref<View>& view, const QString& key, const Ref<Motion>& motion) {
    motion->key = key;
    if (view) add(*view, motion);
    start();
}

void Run::start() {
    running->runs.push_back(this);
    // The goal is reached within the call, while the completion comes later from the queue.
    if (isInstant()) advance(1, true);
    // An endless block that changed nothing has nothing that could be removed.
    if (timing_.endless ? parts_.empty() : isInstant())
        MainQueue::post(this, &Run::finish);
    else if (!timing_.endless)
        MainQueue::after(timing_.delay + timing_.seconds, this, &Run::finish);
    keepTickerRight();
}

void Run::cut(View& view, const Ref<Motion>& motion) {
    // Off first, since endWhenAbandoned() looks at what is still on the view. A finite run goes on
    // to its end for its other motions and then reports false.
    takeOff(view, motion);
    const Ref<Run> run = motion->run.ref();
    // A motion that stays can outlive its run.
    if (!run) return;
    run->isCutShort_ = true;
    run->endWhenAbandoned();
}

// An endless run is over when its last motion was removed or its last view has gone.
void Run::endWhenAbandoned() {
    // With no parts left the end has already been posted, so later steps do not post it twice.
    if (!timing_.endless || parts_.empty()) return;
    std::erase_if(parts_, [](const Part& part) { return !part.view || !has(*part.view.ref(), part.motion); });
    if (!parts_.empty()) return;
    isCutShort_ = true;
    MainQueue::post(this, &Run::finish);
}

// An endless run needs steps only while somebody can see it.
bool Run::needsSteps() const {
    return std::any_of(parts_.begin(), parts_.end(), [this](const Part& part) {
        const Ref<View> view = part.view.ref();
        if (!view || !has(*view, part.motion)) return false;
        if (!timing_.endless || part.motion->write) return true;
        return PhoneScreen::native() && view->state().isSeen();
    });
}

void Run::step(bool writes) {
    endWhenAbandoned();
    const double passed = Clock::monotonic() - start_;
    // Nothing moves during the delay. Without a duration the goal comes from start() or finish().
    if (passed < 0 || timing_.seconds <= 0) return;
    // After 2.5 seconds of a 2 second run, an endless one is at 0.25 of its second round, a finite
    // one at 1.
    const double time =
        timing_.endless ? std::fmod(passed / timing_.seconds, 1) : std::min(passed / timing_.seconds, 1.0);
    advance(shape_ ? shape_(time) : Animation::ease(timing_.curve, time), writes);
}

void Run::advance(double progress, bool writes) {
    for (const Part& part : std::vector(parts_)) {
        const Ref<View> view = part.view.ref();
        Motion& motion = *part.motion;
        // A writing motion is passed over before its progress is noted, or the next tick would
        // take the value as already written.
        if (!view || !has(*view, part.motion) || (motion.write && !writes)) continue;
        if (std::exchange(motion.progress, progress) == progress) continue;
        if (motion.write)
            Animation::without([&] { motion.write(*view, progress); });
        else
            noteChange(*view, motion);
    }
}

void Run::finish() {
    // The last step may have fallen short of the end, so the goal is set here.
    if (!timing_.endless) advance(1, true);
    // The views live until the completion has run.
    const std::vector<Part> parts = std::exchange(parts_, {});
    for (const Part& part : parts) {
        if (!part.held) continue;
        // A view that was taken from its parent meanwhile makes the run count as cut short.
        if (part.hadParent && !part.held->state().parent) isCutShort_ = true;
        if (!part.motion->stays) takeOff(*part.held, part.motion);
    }
    std::erase(running->runs, this);
    keepTickerRight();
    // Comes last, when the list and the ticker are in order, as it may start new runs.
    completion_(!isCutShort_);
}

double blend(double from, double to, double progress) {
    // Gives the goal itself at 1, as the sum could miss it by rounding. Progress above 1 goes past
    // it: 0 to 100 at 1.1 is 110.
    return progress == 1 ? to : from + (to - from) * progress;
}

QPointF blend(QPointF from, QPointF to, double progress) {
    return {blend(from.x(), to.x(), progress), blend(from.y(), to.y(), progress)};
}

QRectF blend(QRectF from, QRectF to, double progress) {
    // A spring passes its goal, but no size gets below nothing by that.
    const auto length = [progress](double a, double b) {
        // A width going from 10 to 0 would be -1 at 1.1 and is held at 0.
        return std::max(blend(a, b, progress), std::min({a, b, 0.0}));
    };
    return {blend(from.topLeft(), to.topLeft(), progress),
            QSizeF(length(from.width(), to.width()), length(from.height(), to.height()))};
}

QColor blend(QColor from, QColor to, double progress) {
    if (progress == 1) return to;
    // Weighted by alpha, so that the way from clear to a colour does not lead through grey.
    const double fromAlpha = from.isValid() ? from.alphaF() : 0, toAlpha = to.isValid() ? to.alphaF() : 0;
    const double alpha = blend(fromAlpha, toAlpha, progress);
    if (alpha <= 0) return Qt::transparent;
    const auto unit = [](double value) { return float(std::clamp(value, 0.0, 1.0)); };
    // Halfway from clear to white this is 0.5 / 0.5, so full white at alpha 0.5.
    const auto channel = [&](double a, double b) { return unit(blend(a * fromAlpha, b * toAlpha, progress) / alpha); };
    return QColor::fromRgbF(channel(from.redF(), to.redF()), channel(from.greenF(), to.greenF()),
                            channel(from.blueF(), to.blueF()), unit(alpha));
}

Transform blend(const Transform& from, const Transform& to, double progress) {
    Transform result;
    for (const auto part : {&Transform::scaleX, &Transform::scaleY, &Transform::angle, &Transform::angleX,
                            &Transform::angleY, &Transform::shiftX, &Transform::shiftY})
        result.*part = blend(from.*part, to.*part, progress);
    return result;
}

// Paths that are built differently cannot be blended: the goal stands at once.
QPainterPath blend(const QPainterPath& from, const QPainterPath& to, double progress) {
    QPainterPath result = to;
    if (from.elementCount() != to.elementCount()) return result;
    for (int i = 0; i < to.elementCount(); ++i) {
        const QPointF point = blend(QPointF(from.elementAt(i)), QPointF(to.elementAt(i)), progress);
        result.setElementPositionAt(i, point.x(), point.y());
    }
    return result;
}
