/*
 * Animates by writing the property itself at each step. spring() and basic() read the present
 * value as the start, bind it with the goal into a writer and give that to a Run. They differ in
 * how time becomes progress: by a damped swing or by a curve. The start is read at the call, even
 * when a delay follows.
 */
#include "toolkit/motion/animator.h"

namespace {

using Writer = Callback<void(View&, double progress)>;

// Of the way, what a spring may still swing when its time is over.
constexpr double restingSwing = 0.001;

template <class T>
Writer writer(T from, T to, void (View::*set)(T)) {
    return [=](View& view, double progress) { (view.*set)(blend(from, to, progress)); };
}

Writer scaleWriter(const Transform& start, QSizeF to) {
    // Reads the transform anew at each step and replaces only its scales, so an angle or a shift
    // set meanwhile is kept.
    return [=](View& view, double progress) {
        Transform transform = view.transform();
        transform.scaleX = blend(start.scaleX, to.width(), progress);
        transform.scaleY = blend(start.scaleY, to.height(), progress);
        view.setTransform(transform);
    };
}

Writer writerFor(const View& view, Animated property, const AnimatedValue& to) {
    switch (property) {
        case Animated::Frame: return writer(view.frame(), to.rect, &View::setFrame);
        case Animated::Alpha: return writer(view.alpha(), to.number, &View::setAlpha);
        case Animated::Background: return writer(view.background(), to.color, &View::setBackground);
        case Animated::CornerRadius: return writer(view.cornerRadius(), to.number, &View::setCornerRadius);
        case Animated::BorderWidth: return writer(view.borderWidth(), to.number, &View::setBorderWidth);
        case Animated::BorderColor: return writer(view.borderColor(), to.color, &View::setBorderColor);
        case Animated::Scale: return scaleWriter(view.transform(), to.size);
        case Animated::TextColor:
            return [from = view.state().textColor(), to](View& label, double progress) {
                label.state().setTextColor(blend(from, to.color, progress));
            };
        case Animated::Transform:
        case Animated::Offset: break;
    }
    qFatal("Only a block animates a transform or an offset");
}

void startWriting(const Ref<Run>& run, const Ref<View>& view, const QString& key, Animated property,
                  const AnimatedValue& to) {
    const auto motion = make<Motion>();
    if (view) motion->write = writerFor(*view, property, to);
    run->startWith(view, key, motion);
}

// A damped swing from 0 to 1 over a time from 0 to 1.
Callback<double(double)> swing(const Spring& spring, double seconds) {
    // The clamp keeps the damping above 0 and below 1, as both it and the frequency are divisors.
    // Bounciness 4 gives about 0.775.
    const double damping = std::clamp(0.88 - spring.bounciness / 38, 0.05, 0.99);
    // Lets the swing die down to a thousandth at time 1, where the exact goal takes over.
    const double decay = -std::log(restingSwing);
    const double frequency = decay / damping * std::sqrt(1 - damping * damping);
    // Chosen so that the slope at time 0 is velocity times seconds: the velocity counts real
    // seconds, while the swing runs from 0 to 1.
    const double push = (decay - spring.velocity * seconds) / frequency;
    return [=](double time) {
        if (time >= 1) return 1.0;
        return 1 - std::exp(-decay * time) * (std::cos(frequency * time) + push * std::sin(frequency * time));
    };
}

}  // namespace

void spring(const Ref<View>& view, const QString& key, Animated property, const AnimatedValue& to, Spring spring,
            Animation::Completion completion) {
    // Speed 4 takes 0.7 seconds; from 32 on the time is 0 and the goal is written at once.
    const double seconds = std::max(0.8 - spring.speed / 40, 0.0);
    startWriting(make<Run>(Timing{seconds}, std::move(completion), swing(spring, seconds)), view, key, property, to);
}

void basic(const Ref<View>& view, const QString& key, Animated property, const AnimatedValue& to, const Timing& timing,
           Animation::Completion completion) {
    startWriting(make<Run>(timing, std::move(completion)), view, key, property, to);
}
