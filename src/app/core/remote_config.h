#pragma once

#include "platform/core/ref.h"
#include "platform/core/shared.h"

// The switches that the shop sets from afar, with their values until the first fetch.
struct RemoteConfig : Counted {
    std::atomic<bool> remoteConfigIsShowShipMethod = false;
    std::atomic<bool> remoteConfigIsPushViewedContent = false;
    std::atomic<bool> remoteConfigIsCheckGainPoints = false;
    std::atomic<bool> remoteConfigIsUseProdLargeImgs = true;
    Shared<QString> remoteConfigLargeProdNameKeys;
};
