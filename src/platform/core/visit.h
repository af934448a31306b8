#pragma once

#include "platform/core/ref.h"

// The time in which one person uses the app. It ends when she logs out and when somebody else logs in, not when the
// shop ends her session. As the owner of a callback, or held weakly, it keeps from the next person what was meant for
// the last. Any thread.
class Visit : public Counted {
public:
    static Ref<Visit> now();
    static void beginNext();
};
