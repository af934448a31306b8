#pragma once

#include "platform/kits/kit_answer.h"

// Facebook: log-in, sharing, deferred links and app events.
class FacebookKit {
public:
    enum class ShareMode { Native, Automatic };

    static void launch();
    static bool openAddress(const QString& address, const QString& sourceApp);
    // Answers the address.
    static void fetchDeferredLink(const KitCompletion& completion);

    // Answers "permissions" (those granted) and "token".
    static void logIn(const QStringList& permissions, const Ref<Counted>& fromScreen, const KitCompletion& completion);
    static void logOut();
    static QString currentToken();
    // Answers the asked fields of the profile, such as "id,name,email".
    static void me(const QString& fields, const KitCompletion& completion);
    static QString pictureAddress(const QString& userId);

    // Answers "postId".
    static void shareLink(const QString& address, ShareMode mode, const Ref<Counted>& fromScreen,
                          const KitCompletion& completion = {});

    static void activate();
    static void logEvent(const QString& name, const Json& parameters = {}, const Json& valueToSum = {});
    static void logPurchase(double amount, const QString& currency, const Json& parameters);
};
