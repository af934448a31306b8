#pragma once

#include <QString>

class QUrl;

// Opens addresses of the app's own scheme and links of the mobile site.
class DeeplinkHandler {
public:
    static bool handleOpenURL(const QUrl& url, const QString& sourceApplication);
    // At once when the app has started, else once the home screen has drawn. Always yes.
    static bool handleDeepLink(const QUrl& url);
    static void handleMobileSiteUrls(const QUrl& url, bool isFromMobileUrl);
    static void handleDeepLinkCore(const QUrl& url);
};
