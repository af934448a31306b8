#pragma once

#include "platform/core/callback.h"
#include "platform/json/json.h"

// The shop and the app must not disagree about who she is. The shop may end a customer's session at any time, and its
// answer to a login may be lost. The app then asks the shop, and logs her in again, as it does at its start; where it
// cannot, she is a guest from now on and is offered the login. While the shop does not answer, it stays in doubt who
// she is: the app asks again as soon as the shop answers anything. Main thread, unless an operation says otherwise.
class SessionRenewal {
public:
    // Once she is renewed, what came back empty has to be asked for again. When her session has ended, it was a
    // guest's, and she has been told so and offered the login. Where the shop has not answered, or refuses her right
    // after a renewal, nobody knows whose it was.
    enum class Finding { AsBefore, Renewed, Ended, Unanswered };

    // The shop has refused something that only a logged-in customer gets.
    static bool isDue(const Json& reply);
    // For a request that was refused so. `session` is the user's session count when it was sent.
    static void renew(int session, const Callback<void(Finding)>& done);
    // Whether the shop takes her for whom the app shows: to a guest it answers an empty cart, order or address book.
    // Asks only where they can disagree. A customer's points and coupons are renewed with it.
    static void check(const Callback<void(Finding)>& done = {});
    // Says that her session has ended.
    static void offerLogin();

    // The shop may know a guest by now: the answer to her login was lost, or that to a payment which makes an account.
    static void lookForAccount(const Callback<>& done = {});
    // The app's start asks the shop by itself, and whoever needs to know waits for it.
    static void beginStart();
    static void endStart(bool hasAnswered);
    // The shop has answered something. Any thread.
    static void hearShop();
    // Once no renewal is under way: a logout must not be overtaken by one.
    static void afterwards(const Callback<>& job);
};
