/*
 * Animates a view's frame, transparency, corners, border, colours and scale by handing target
 * values to spring(), basic() or keyframes(). Effects with two steps start the way back from the
 * completion of the first step or after a pause on the main queue. The colour flashes take a Flash
 * before they touch the colour, return to the colour it kept, and end it once that is back.
 */
#include "platform/queues/main_queue.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/label.h"
#include "ui/style/flash.h"

namespace {

// Between the two steps of a press or a flash.
constexpr double pauseSeconds = 0.3;

Animation::Completion whenOver(const Callback<>& finish) {
    return [finish] { finish(); };
}

}  // namespace

// Differs from popBounce() just in the name the spring runs under.
void View::popFrame(QRectF frame, Callback<> finish) {
    spring(this, "popFrame", Animated::Frame, frame, {}, whenOver(finish));
}

void View::popBounce(QRectF frame, Callback<> finish) {
    spring(this, "popBounce", Animated::Frame, frame, {}, whenOver(finish));
}

// The view becomes transparent but stays in its parent; removing it is up to the finish callback.
void View::popAlphaHide(Callback<> finish) {
    basic(this, "alphaHide", Animated::Alpha, 0.0, {0.4}, whenOver(finish));
}

void View::popAlphaShow() {
    basic(this, "alphaShow", Animated::Alpha, 1.0);
}

void View::popCorner(double radius) {
    spring(this, "popCorner", Animated::CornerRadius, radius);
}

void View::popBorderWidth(double width) {
    spring(this, "popBorderWidth", Animated::BorderWidth, width);
}

void View::popBorderColor(QColor color) {
    spring(this, "popBorderColor", Animated::BorderColor, color);
}

void View::popBackgroundColor(QColor color, double seconds) {
    // The Flash is made here, with the callback, and so before the animation below changes the
    // background. The colour goes out and back in the given seconds each, so 0.2 makes 0.4 in all.
    const auto fadeBack = [this, seconds, flash = Flash::ofBackground(*this)] {
        const auto end = [this, flash] { flash->end(*this); };
        basic(this, "backgroundBack", Animated::Background, flash->before(), {seconds}, {this, end});
    };
    basic(this, "backgroundFlash", Animated::Background, color, {seconds}, {this, fadeBack});
}

void View::popAniClickDown(const Ref<View>& view) {
    if (!view) return;
    basic(view, "scaleAnimation", Animated::Scale, 0.95, {0.1});
    // Counted from the start of the press: shrinking takes 0.1 seconds, so the view rests at 95
    // percent for about 0.2 before it springs back.
    MainQueue::after(pauseSeconds, view.get(), [pressed = view.get()] {
        spring(pressed, "propertyNamed", Animated::Scale, 1.0, {.bounciness = 20, .velocity = 2});
    });
}

void View::tinyBackgroundColor() {
    // Must be set up before the grey is applied below, or the Flash would keep the grey as the
    // colour to return to.
    MainQueue::after(pauseSeconds, this, [this, flash = Flash::ofBackground(*this)] {
        setBackground(flash->before());
        flash->end(*this);
    });
    setBackground({0xf7, 0xf7, 0xf7});
}

void View::shakeXWithOffset(double offset, double breakFactor, double seconds, int maxShakes) {
    QList<QPointF> points;
    // Each round swings left and then right, ever weaker. An offset of 10 with a factor of 0.5
    // gives -10 and +5, then -2.5 and +1.25. A factor of 1 or more does not fade, and then just
    // maxShakes ends the loop.
    for (int shake = 0; shake < std::max(maxShakes, 1) && offset > 0.01; ++shake) {
        points << center() - QPointF(offset, 0) << center() + QPointF(offset * breakFactor, 0);
        offset *= breakFactor * breakFactor;
    }
    keyframes(this, "position", Keyframes::position(points, seconds));
}

void Label::popTextColor(QColor color, Callback<> complete) {
    constexpr double seconds = 0.2;
    const auto fadeBack = [this, complete, flash = Flash::ofText(*this)] {
        const auto end = [this, complete, flash] {
            // The flash is ended before the caller is told, so a flash that the caller starts at
            // once does not overlap with this one.
            flash->end(*this);
            complete();
        };
        basic(this, "textColorBack", Animated::TextColor, flash->before(), {.seconds = seconds, .curve = Curve::Linear},
              {this, end});
    };
    basic(this, "textColorFlash", Animated::TextColor, color, {seconds}, {this, fadeBack});
}

// The second flash waits until the first is over, so it finds the original colour again. In all it
// takes 0.4, 0.3 and 0.4 seconds.
void Label::popTextColorTwice(QColor color) {
    const auto again = [this, color] { popTextColor(color); };
    popTextColor(color, {this, [this, again] { MainQueue::after(pauseSeconds, this, again); }});
}
