#pragma once

#include "platform/core/callback.h"

// What the customer has allowed the app. A question is asked once; its answer outlives the run. Scripts answer
// "permission.push", ".camera" and so on; without one all is allowed but pushes, which a desktop cannot deliver.
class Permission {
public:
    enum class Kind { Push, Camera, Album, Speech, Position };
    enum class State { NotAsked, Allowed, Refused };

    static State state(Kind kind);
    static bool isAllowed(Kind kind) { return state(kind) == State::Allowed; }
    static void ask(Kind kind, const Callback<void(bool allowed)>& completion);
    // What the customer does in the system's settings.
    static void set(Kind kind, bool allowed);
};
