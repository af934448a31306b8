#pragma once

#include "platform/core/callback.h"
#include "platform/kits/vk_kit.h"

// The log-in with VK.
class VKHandler : public Counted, public VkDelegate {
public:
    static VKHandler* instance();

    // The completion runs once the customer is logged in. It replaces that of an earlier attempt.
    void login(const Callback<>& completion);
    // Otherwise the next login would take this account without a question.
    void signOut();

    void didAuthorize(const Json& account) override;
    void authorizationFailed() override;
    void needsCaptcha() override;
    void presentAuthorization(const Ref<Counted>& screen) override;

private:
    // Only then does the service know of a login in an earlier run.
    void startKit();
    void loginWithVK(const Json& account);

    Callback<> loginSuccess_;
    bool hasStartedKit_ = false;
};
