#pragma once

#include "platform/core/callback.h"
#include "platform/kits/google_sign_in_kit.h"

// The log-in with Google, and the start of analytics, messaging and the remote switches.
class GoogleHandler : public Counted, public GoogleSignInDelegate {
public:
    static GoogleHandler* instance();
    static void initOnStartup();

    // The completion runs once the customer is logged in. It replaces that of an earlier attempt.
    void login(const Callback<>& completion);

    void didSignIn(const KitAnswer& answer) override;
    void presentSignIn(const Ref<Counted>& screen) override;
    void dismissSignIn(const Ref<Counted>& screen) override;

private:
    Callback<> loginSuccess_;
};
