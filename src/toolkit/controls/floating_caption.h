#pragma once

#include "toolkit/controls/control_look.h"

class TextInput;

// The small caption into which the placeholder of a field turns once the field has a text.
class FloatingCaption : public Label {
public:
    static constexpr double room = 14;

    FloatingCaption();

    // Called at each layout of the field. `place` is where it stands while it shows.
    void follow(const TextInput& input, QRectF place);

    QColor idleColor = ControlLook::quietInk;
    QColor editingColor = ControlLook::accent;
};
