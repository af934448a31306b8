#pragma once

#include "platform/core/ref.h"

// The notifications that the customer has switched off. Each is "1" in the user default of its own name.
struct PushConfig : Counted {
    PushConfig();

    bool isNoCartAlert;
    bool isNoEDMAlert;
    bool isNoOrderAlert;
    bool isNoCommunAlert;
    bool isNoWishAlert;
};
