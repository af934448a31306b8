#pragma once

#include <QPointF>

#include "platform/core/listeners.h"

class View;

// Where all input enters the view tree, from the native window and from tests alike. Points are on the screen.
class Touches {
public:
    // What a finger would come down on, searched from the topmost window down.
    static Ref<View> hitTest(QPointF point);

    static void press(QPointF point);
    static void move(QPointF point);
    static void release(QPointF point);
    static void cancel();
    static bool isFingerDown();

    // Moves what scrolls under the pointer as a finger would that travels `by`. The finger lifts when the wheel rests.
    static void wheel(QPointF point, QPointF by);
    // One step of two fingers; `factor` is the change of their distance since the last step.
    static void pinch(QPointF middle, double factor);
    static void endPinch();

    // A tap on the status bar.
    static Listeners<>& onStatusBarTap();
};
