#pragma once

#include <QPointF>

#include "platform/core/ref.h"

class View;

// One finger at one moment. The left mouse button and the wheel count as fingers.
class Touch {
public:
    enum class Phase { Began, Moved, Ended, Cancelled };

    // In the coordinates of a view; without one, on the screen.
    QPointF location(const Ref<View>& in = nullptr) const;
    QPointF startLocation(const Ref<View>& in = nullptr) const;
    // What the finger came down on.
    Ref<View> view() const;

    Phase phase = Phase::Began;
    // On the screen.
    QPointF point, startPoint;
    // By Clock::monotonic().
    double time = 0;
    // 2 for the second touch of a double tap.
    int tapCount = 1;
    bool isWheel = false;
    bool mayTap = true;
    Weak<View> hit;
};

// A point of the screen in the coordinates of a view; without a view it stays as it is.
QPointF fromScreen(QPointF point, const Ref<View>& view);
// A point of a view on the screen.
QPointF toScreen(QPointF point, const Ref<View>& view);
