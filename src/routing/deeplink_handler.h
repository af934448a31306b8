#pragma once

#include "platform/core/callback.h"
#include "routing/links/link.h"

// The way in for addresses of the app's own scheme and for links of the mobile site. One that comes before the app has
// started opens once the home screen has drawn. Main thread.
class DeeplinkHandler {
public:
    // From another app. No for any other scheme.
    static bool handleOpenURL(const QString& address, const QString& sourceApplication);
    // Opens the link, after the start if that is still under way. Always answers yes.
    static bool handleDeepLink(const Link& link);
    // Does not wait for the start.
    static void handleDeepLinkCore(const Link& link);

    // A link of the mobile site, or else a product from the device's search.
    static void handleMobileSiteUrls(const Link& link, bool isFromMobileUrl);
    // Follows a language such as "/de/" in the address. What no route takes opens as a web page.
    static void handelAbsUrl(const Link& link);

    // By the parameter "lang". `then` runs in any case: at once, or after the shop's answer.
    static void checkSetLanguage(const QString& address, const Callback<>& then);
    static void syncSetLanguageTo(const QString& key, const Callback<>& then);
};
