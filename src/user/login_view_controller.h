#pragma once

#include "ui/view/pending_screen.h"

// The forms for logging in and signing up. How it was made decides where a successful login leads.
class LoginViewController : public PendingScreen {
public:
    // Back to where the customer came from.
    static Ref<LoginViewController> withAutoBack();

    bool isAutoBack() const { return isAutoBack_; }

private:
    bool isAutoBack_ = false;
};
