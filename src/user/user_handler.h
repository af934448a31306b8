#pragma once

#include "platform/core/callback.h"
#include "platform/json/json.h"

class KQUser;

// The login with stored credentials, and the score that decides whether a customer is invited to rate the app.
class UserHandler {
public:
    static constexpr auto loginPath = "/index.php?com=login&t=loginV2";
    static constexpr auto thirdPartyLoginPath = "/index.php?com=login&t=thirdPartyLogin";

    // The shop's fields for a login with an e-mail address; absent without the shop's key.
    static Json loginFields(const QString& mail, const QString& password);
    // And not of another customer who has used this device.
    static bool isStoredLoginOf(const KQUser& user);
    // Any thread. With `sync` it returns once the customer is logged in and the observers have heard of it, and says
    // whether the shop has answered, or had not to be asked.
    static bool autoLogin(bool sync);
    // The same in the middle of a run, for the customer who is logged in. Gets the shop's reply, after the observers
    // have heard of a success, or an absent one when nobody but she can make this login. Main thread.
    static void logInAgain(const Callback<void(const Json& reply)>& done);
    // The shop's reply names a customer. Nothing once somebody has logged in or out since `session`. Main thread.
    static void takeLogin(const Json& reply, int session);
    // Her address, level, points and coupons as the account's summary has them. Main thread.
    static void takeSummary(const Json& summary);
    // Tries the password of a change whose answer was lost, and keeps whichever holds. A login that the shop refuses
    // does so by itself. Gets an absent reply where there is none. Any thread.
    static void tryUnconfirmedPassword(bool sync, const Callback<void(const Json& reply)>& done);
    static void rateUserValue(int amount);
    // Fills `KQUser::userValues`, once a run; the two above do it by themselves. Main thread.
    static void loadUserValue();
};
