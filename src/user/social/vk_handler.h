#pragma once

#include "platform/core/callback.h"

// The log-in with VK.
class VKHandler {
public:
    static VKHandler* instance();

    void login(const Callback<>& completion);
};
