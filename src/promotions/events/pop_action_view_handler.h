#pragma once

class Json;

// The queue of the shop's pop-up events. Each has a rule for when it shows, a picture and a link. They come over the
// bare home screen only, and wait until it is seen again. Main thread.
class PopActionViewHandler {
public:
    // Shows the first, unless the home screen's event has just taken its turn.
    static void addEvents(const Json& events);
    // The home screen's event, which is a step of the start-up. The start-up goes on without it when it has to wait.
    static void setIndexPopEvent(const Json& event);
    // Shows the next one, unless it has to wait.
    static void invoke();
    // Those that wait were meant for the last customer.
    static void forget();
};
