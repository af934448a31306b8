#pragma once

#include "ui/view/label.h"

class TextInput;

// The small caption into which the placeholder of a field turns once the field has a text.
class FloatingCaption : public Label {
public:
    static constexpr double room = 14;

    FloatingCaption();

    // Called at each layout of the field. `place` is where it stands while it shows.
    void follow(const TextInput& input, QRectF place);

    QColor idleColor{0x8e, 0x8e, 0x93};
    QColor editingColor{0x00, 0x7a, 0xff};
};
