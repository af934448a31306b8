#pragma once

#include "platform/core/callback.h"
#include "platform/kits/vk_kit.h"

// The log-in with VK.
class VKHandler : public Counted, public VkDelegate {
public:
    static VKHandler* instance();

    // The completion runs once the customer is logged in. It replaces that of an earlier attempt.
    void login(const Callback<>& completion);

    void didAuthorize(const Json& account) override;
    void authorizationFailed() override;
    void needsCaptcha() override;
    void presentAuthorization(const Ref<Counted>& screen) override;

private:
    void loginWithVK(const Json& account);

    Callback<> loginSuccess_;
    bool hasStartedKit_ = false;
};
