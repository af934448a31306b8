#pragma once

#include "toolkit/view/pending_screen.h"

// The form for a question to the shop, which may be about one order.
class ContactUsViewController : public PendingScreen {
public:
    explicit ContactUsViewController(const Json& order = {});
};
