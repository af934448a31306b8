#pragma once

class Json;

// The queue of the shop's pop-up events. Each has a rule for when it shows, a picture and a link. Main thread.
class PopActionViewHandler {
public:
    // Shows the first, unless the home screen's event has just taken its turn.
    static void addEvents(const Json& events);
    // The home screen's event, which is a step of the start-up. It is dropped when another pop-up is in its way.
    static void setIndexPopEvent(const Json& event);
    // Shows the next one, unless something else is in front.
    static void invoke();
};
