#pragma once

#include "toolkit/view/pending_screen.h"

// Lets a customer whose account the shop has opened automatically give a real address.
class SetNewEmailViewController : public PendingScreen {
public:
    Callback<> setNewEmailSuccess;
};
