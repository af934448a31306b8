#pragma once

#include "platform/core/callback.h"

// Work whose end is told on the main thread.
class GCDUtils {
public:
    // Calls `done` once, from any thread.
    using Job = Callback<void(Callback<> done)>;

    // The work runs on a worker.
    static void wait(const Callback<>& work, const Callback<>& finish);
    // Both jobs start at once, on this thread.
    static void wait(const Job& first, const Job& second, const Callback<>& finish);

    // For developers: fetches the home data twice and logs the replies.
    static void test1();
};
