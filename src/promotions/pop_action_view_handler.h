#pragma once

class Json;

// The queue of the shop's pop-up events.
class PopActionViewHandler {
public:
    static void addEvents(const Json& events);
    static void setIndexPopEvent(const Json& event);
    // Shows the next one, unless something else is in front.
    static void invoke();
};
