#pragma once

#include "platform/core/callback.h"
#include "platform/json/json.h"

// The shop may end a customer's session at any time. The app then logs her in again, as it does at its start; where it
// cannot, she is a guest from now on and is offered the login. Main thread.
class SessionRenewal {
public:
    // The shop has refused something that only a logged-in customer gets.
    static bool isDue(const Json& reply);
    // For a request that was refused so. `session` is the user's session count when it was sent. `done` hears whether
    // she is logged in now; one login serves all who ask for it meanwhile.
    static void renew(int session, const Callback<void(bool isLoggedIn)>& done);
    // Asks the shop whether it still knows her: to a guest it answers an empty cart, order or address book. `done`
    // hears whether she had to be logged in anew, so that what came back empty has to be asked for again.
    static void check(const Callback<void(bool isRenewed)>& done = {});
    // For a guest whose payment may have made her an account, though the answer was lost: asks the shop who she is.
    static void lookForAccount();
    // Once no renewal is under way: a logout must not be overtaken by one.
    static void afterwards(const Callback<>& job);
};
