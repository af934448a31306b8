#pragma once

#include "platform/kits/kit_answer.h"

class VkDelegate {
public:
    virtual ~VkDelegate() = default;

    // "userId", "email" and "token"; absent when the customer gave up.
    virtual void didAuthorize(const Json& account) {}
    virtual void authorizationFailed() {}
    virtual void needsCaptcha() {}
    virtual void presentAuthorization(const Ref<Counted>& screen) {}
};

// The log-in with a VK account. A script asks for a captcha with the answer {"captcha": true}.
class VkKit {
public:
    static void start(const Weak<VkDelegate>& delegate);
    // Absent unless the customer is logged in already.
    static Json account();
    static void authorize(const QStringList& scope);
    static void logOut();
    static bool openAddress(const QString& address, const QString& sourceApp);
};
