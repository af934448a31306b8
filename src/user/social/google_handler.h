#pragma once

#include "platform/core/callback.h"

// The log-in with Google, and the start of analytics, messaging and the remote switches.
class GoogleHandler {
public:
    static GoogleHandler* instance();
    static void initOnStartup();

    void login(const Callback<>& completion);
};
