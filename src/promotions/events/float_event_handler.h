#pragma once

#include "platform/core/ref.h"

class Json;
class View;
class ViewController;

// The floating icon of a running event.
class FloatEventHandler {
public:
    // Takes the place of the screen's former icon, as a step of the start-up; without an event that one just goes.
    // "edge" is "left" or "right"; "top" or else "bottom" is the distance from that end of the screen, in points.
    static void processStartupEvent(const Json& event, const Ref<ViewController>& screen);
    // For a screen that has drawn its content anew, over the icon.
    static void keepInFront(View& page);
};
