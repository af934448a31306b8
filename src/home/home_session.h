#pragma once

#include "platform/core/callback.h"

class IContext;
class KelbViewController;

// Logs the customer out, for whoever asks, and does what follows a login or a logout.
class HomeSession : public Counted {
public:
    explicit HomeSession(KelbViewController& home);

    void doLogout(const Callback<>& done);
    // While what is sent still goes out in her name.
    Callback<> onLeaving;
    Callback<> onLoggedOut;

private:
    void onNotifyForceLogout();
    void beginNextVisit(bool hasEndedSession);
    void forget(bool hasEndedSession);
    void onNotifyUserLogined();
    void onNotifyUserLogouted();
    void onNotifyUserLoginedByHand();
    void onNotifyCustomerChange();
    void drawFloatEvent();

    IContext* const ctx;
    const Weak<KelbViewController> home_;
    // In this run.
    bool hasCustomerBeenHere_;
};
