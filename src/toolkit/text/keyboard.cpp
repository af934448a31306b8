/*
 * Slides a window in and out at the bottom of the screen as the edited field changes. update()
 * takes the height from the current field, opens and fills the window if needed, tells the field
 * listeners, and only for a new frame starts a slide and announces it. When the latest slide ends,
 * finishSlide() posts the closing notification and, after hiding, lets go of the window.
 */
#include "toolkit/text/keyboard.h"

#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/text_input.h"
#include "toolkit/window/window.h"

namespace {

struct Shown {
    double height = 0;
    Ref<Window> window;
    // Tells the end of the latest slide from the end of one that was overtaken.
    int slideNumber = 0;
    Listeners<const Keyboard::Change&> listeners;
    Listeners<> fieldListeners;
};

PerApp<Shown> shown;

double heightFor(const Ref<TextInput>& input) {
    if (!input) return 0;
    return input->inputView() ? input->inputView()->height() : Device::current().screenKeyboardHeight;
}

void openWindow(QRectF frame) {
    // Starts one height below its place, so that the first slide brings it up.
    shown->window = make<Window>(frame.translated(0, frame.height()), Window::Kind::Keyboard);
    shown->window->setIdentifier("Keyboard");
    shown->window->setBackground(QColor(0xe9, 0xea, 0xee));
    shown->window->show();
}

void fillWindow(const Ref<View>& inputView) {
    const Ref<Window> window = shown->window;
    if (inputView && inputView->superview() == window) return;
    window->removeAllSubviews();
    if (inputView) window->addSubview(inputView)->setFrame({0, 0, window->width(), inputView->height()});
}

void finishSlide(int number) {
    // If a field gets the focus while slide 3 is still hiding the window, slide 4 begins, and the
    // end of 3 must not remove it.
    if (number != shown->slideNumber) return;
    if (Keyboard::isShowing()) return Notifications::post(Keyboard::didShow);
    shown->window->removeAllSubviews();
    std::exchange(shown->window, nullptr)->hide();
    Notifications::post(Keyboard::didHide);
}

void slideTo(QRectF frame) {
    // The hidden frame has no height. With a screen of 800 and a window of 300 the target becomes
    // 800 to 1100, so the window leaves at full size.
    if (frame.isEmpty()) frame.setHeight(shown->window->height());
    animate(
        Timing{.seconds = Keyboard::slideSeconds, .curve = Curve::EaseOut}, [&] { shown->window->setFrame(frame); },
        [number = ++shown->slideNumber] { finishSlide(number); });
}

}  // namespace

bool Keyboard::isShowing() {
    return shown->height > 0;
}

QRectF Keyboard::frame() {
    const QSizeF screen = Device::current().screenSize();
    return {0, screen.height() - shown->height, screen.width(), shown->height};
}

Listeners<const Keyboard::Change&>& Keyboard::onChange() {
    return shown->listeners;
}

Listeners<>& Keyboard::onFieldChange() {
    return shown->fieldListeners;
}

void Keyboard::update() {
    const Ref<TextInput> input = TextInput::current();
    const QRectF before = frame();
    shown->height = heightFor(input);
    const Change change{before, frame(), slideSeconds};
    if (isShowing()) {
        if (!shown->window) openWindow(change.after);
        fillWindow(input->inputView());
    }
    shown->fieldListeners();
    if (change.after == before) return;

    // Started before the notification, so that a slide set off by an observer gets the higher
    // number.
    slideTo(change.after);
    Notifications::post(isShowing() ? willShow : willHide);
    // An observer that has moved the focus has caused a newer change, which the listeners have heard already.
    if (frame() == change.after) shown->listeners(change);
}
