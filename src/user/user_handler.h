#pragma once

// The login with stored credentials, and the score that decides whether a customer is invited to rate the app.
class UserHandler {
public:
    static constexpr auto loginPath = "/index.php?com=login&t=loginV2";
    static constexpr auto thirdPartyLoginPath = "/index.php?com=login&t=thirdPartyLogin";

    // Any thread. With `sync` it returns once the customer is logged in and the observers have heard of it.
    static void autoLogin(bool sync);
    static void rateUserValue(int amount);
    // Fills `KQUser::userValues`, once a run; the two above do it by themselves. Main thread.
    static void loadUserValue();
};
