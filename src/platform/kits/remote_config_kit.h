#pragma once

#include "platform/kits/kit_answer.h"

// Switches that the shop sets from afar. Fetched values count once they are activated.
class RemoteConfigKit {
public:
    // Answers the values by key.
    static void fetch(double expiry, const KitCompletion& completion);
    static void activate();
    static QString text(const QString& key);
};
