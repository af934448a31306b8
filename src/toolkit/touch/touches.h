#pragma once

#include <QPointF>

#include "platform/core/listeners.h"

class View;

// Where all input enters the view tree, from the native window and from tests alike. Points are on the screen.
class Touches {
public:
    // What a finger would come down on, searched from the topmost window down.
    static Ref<View> hitTest(QPointF point);

    // One that may not tap still scrolls or swipes back.
    static void press(QPointF point, bool mayTap = true);
    static void move(QPointF point);
    static void release(QPointF point);
    static void cancel();
    // The view that has the finger: nothing once it has lifted or a recogniser has won it.
    static Ref<View> touchedView();

    // Moves what scrolls under the pointer as a finger would that travels `by`. The finger lifts when the wheel rests.
    // Answers no when nothing there scrolls that way.
    static bool wheel(QPointF point, QPointF by);
    // One step of two fingers; `factor` is the change of their distance since the last step.
    static void pinch(QPointF middle, double factor);
    static void endPinch();

    // A tap on the status bar.
    static Listeners<>& onStatusBarTap();
};
