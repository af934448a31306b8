/*
 * Does nothing on systems below 10.0; from there on it passes the details from the search ads kit
 * to StatboxTracker unchanged.
 */
#include "analytics/iad_handler.h"

#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "platform/device/device.h"
#include "platform/kits/search_ads_kit.h"

void iADHandler::initIADData() {
    if (!Device::current().isSystemAtLeast("10.0")) return;
    IContext::debugLog("iOS 10 call exists");
    SearchAdsKit::ask([](const Json& details) { StatboxTracker::sharedIntance()->postAppleSearchADParams(details); });
}
