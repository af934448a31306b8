#pragma once

#include "platform/kits/kit_answer.h"

struct LaunchOptions;

// The deep-link and referral service.
class DeepLinkKit {
public:
    static void setDebug();
    // `onOpening` gets the link parameters of this opening of the app and of each later one that the service takes.
    static void start(const LaunchOptions& options, const KitCompletion& onOpening);
    static bool continueActivity(const QString& webAddress);
    static bool openAddress(const QString& address);

    // Answers the link.
    static void shortLink(const Json& parameters, const QString& channel, const QString& feature,
                          const KitCompletion& completion);
    static void actionDone(const QString& name, const Json& data);
    static void setIdentity(const QString& userId);

    // Answers the credits, which `credits()` tells from then on.
    static void loadRewards(const KitCompletion& completion);
    static int credits();
    static void redeem(int amount, const KitCompletion& completion);
};
