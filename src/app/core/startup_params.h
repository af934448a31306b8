#pragma once

#include "platform/core/ref.h"

// How this run was started.
struct StartupParams : Counted {
    std::atomic<bool> isOpenByPush = false;
    std::atomic<bool> isDeepLinkOpenMode = false;
    // A quick action waits for the login, so the home screen does not draw its cached data.
    std::atomic<bool> isStartMustLogined = false;
    std::atomic<bool> isHasStartupDeepLink = false;
    std::atomic<bool> isStartupByColdPush = false;
};
