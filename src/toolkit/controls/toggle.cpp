#include "toolkit/controls/toggle.h"

#include <QPainter>

#include "toolkit/controls/control_look.h"
#include "toolkit/touch/touch.h"

Toggle::Toggle(QRectF frame, QColor tint) : View(frame), tint_(tint) {}

void Toggle::setOn(bool on, bool animated) {
    isOn_ = on;
    const auto step = [this, from = shown_](double part) {
        shown_ = std::lerp(from, isOn_ ? 1.0 : 0.0, part);
        setNeedsDisplay();
    };
    change_.run(animated ? ControlLook::changeSeconds : 0, Curve::EaseOut, {this, step});
}

void Toggle::setOnAndTell(bool on) {
    const Ref<Toggle> self = this;
    setOn(on, true);
    onChange(on);
}

void Toggle::setTint(QColor tint) {
    tint_ = tint;
    setNeedsDisplay();
}

void Toggle::setEnabled(bool enabled) {
    enabled_ = enabled;
    setNeedsDisplay();
}

void Toggle::touchesEnded(const Touch& touch) {
    constexpr double slip = 20;
    if (enabled_ && bounds().adjusted(-slip, -slip, slip, slip).contains(touch.location(this))) setOnAndTell(!isOn_);
}

void Toggle::draw(QPainter& painter) {
    painter.setRenderHint(QPainter::Antialiasing);
    if (!enabled_) painter.setOpacity(painter.opacity() * ControlLook::disabledAlpha);
    drawAt(painter, shown_);
}
