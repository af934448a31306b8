#pragma once

#include <span>

class KQUser;

// A kind of push that the customer can switch off. The shop holds the choice for each device; the app notes what it
// has last heard, for a start whose home data do not tell it.
struct PushChoice {
    // Promotions, cart reminders, order updates.
    static std::span<const PushChoice> all();

    // Yes until a no is noted.
    bool isNotedOn() const;
    void note(bool isOn) const;
    // Notes a choice that the shop holds, and makes the user's tags and the promotion topic follow it.
    void adopt(bool isOn) const;

    // As the shop calls it.
    const char* name;
    const char* textKey;
    const char* optionKey;
    bool KQUser::*switchOfUser;
};
