#pragma once

#include "platform/json/json.h"

// Remembers the forum posts that were liked on this device. Any thread.
class ProductTracker {
public:
    static ProductTracker* sharedInstance();

    // By `PostId::key()`. Written in the background: a question asked right afterwards may still be answered with no.
    void markMediaDiggedGCD(const QString& postKey);
    bool isMediaDigged(const QString& postKey);

    // Screens tell which products were shown, opened or saved. The shop collects none of it, so nothing is kept.
    void markGCD(int productId, int trackType) {}
    void markBatchGCD(const Json& productIds, int trackType) {}
    void submitGCD() {}
};
