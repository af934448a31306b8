#pragma once

#include "platform/kits/kit_answer.h"

class GoogleSignInDelegate {
public:
    virtual ~GoogleSignInDelegate() = default;

    // Answers "userId", "idToken", "name", "givenName", "familyName", "email" and "picture" (96 pixels, or absent).
    virtual void didSignIn(const KitAnswer& answer) {}
    virtual void presentSignIn(const Ref<Counted>& screen) {}
    virtual void dismissSignIn(const Ref<Counted>& screen) {}
};

// The log-in with a Google account.
class GoogleSignInKit {
public:
    static void signIn(const Weak<GoogleSignInDelegate>& delegate);
    static bool openAddress(const QString& address, const QString& sourceApp);
};
