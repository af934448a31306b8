#pragma once

#include "platform/core/callback.h"

// The pool of workers. A priority only orders what waits.
class GlobalQueue {
public:
    enum class Priority { High, Default, Low, Background };

    static void post(Callback<> job, Priority priority = Priority::Default);
};
