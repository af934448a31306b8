#pragma once

#include <QRectF>

#include "platform/core/listeners.h"

class View;

// What covers the bottom of the screen while a field is edited: its input view, or the device's screen keyboard.
class Keyboard {
public:
    struct Change {
        QRectF before;
        QRectF after;
        double seconds = 0;
    };

    // Notifications. While one is delivered, frame() is already the new frame.
    static constexpr const char* willShow = "KeyboardWillShow";
    static constexpr const char* didShow = "KeyboardDidShow";
    static constexpr const char* willHide = "KeyboardWillHide";
    static constexpr const char* didHide = "KeyboardDidHide";
    static constexpr double slideSeconds = 0.25;

    static bool isShowing();
    // On the screen. When nothing shows it has no height and lies at the bottom.
    static QRectF frame();
    static Listeners<const Change&>& onChange();
    // Editing has begun, ended or moved to another field, also when the frame stays as it was.
    static Listeners<>& onFieldChange();

private:
    friend class TextInput;

    // Shows what the field that is being edited needs, or nothing.
    static void update();
};
