/*
 * Lays a view over its host that takes the touches, and tells subclasses which part of it the
 * status bar and the keyboard leave free.
 */
#include "toolkit/overlays/touch_shield.h"

#include "platform/device/device.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/window/status_bar.h"

TouchShield::TouchShield() {
    setAutoresizing(FlexibleSize);
    dragCatcher_ = addRecognizer(make<Pan>());
    dragCatcher_->setTakesWheel(true);
    Keyboard::onChange().add(this, [this](const Keyboard::Change& change) {
        // The layout is forced inside the animation, so that the content moves along with the
        // keyboard.
        setNeedsLayout();
        animate(change.seconds, [this] { layoutIfNeeded(); });
    });
}

void TouchShield::cover(const Ref<View>& host) {
    setFrame(host->bounds());
    host->addSubview(this);
    setNeedsLayout();
}

QRectF TouchShield::uncoveredBounds() const {
    const double top = StatusBar::isHidden() ? 0 : Device::current().statusBarHeight();
    // Just the vertical extent matters. If nothing is left free, the whole bounds serve instead.
    const QRectF free = convertFrom(QRectF(0, top, 0, Keyboard::frame().top() - top));
    const QRectF room = bounds() & QRectF(0, free.top(), width(), free.height());
    return room.isEmpty() ? bounds() : room;
}

void TouchShield::setTakesDrags(bool takes) {
    dragCatcher_->setEnabled(takes);
}
