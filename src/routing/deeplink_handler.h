#pragma once

#include <QString>

class QUrl;

// Opens addresses of the app's own scheme and links of the mobile site.
class DeeplinkHandler {
public:
    static bool handleOpenURL(const QUrl& url, const QString& sourceApplication);
    static void handleMobileSiteUrls(const QUrl& url, bool isFromMobileUrl);
    static void handleDeepLinkCore(const QUrl& url);
};
