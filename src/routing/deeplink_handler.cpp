#include "routing/deeplink_handler.h"

#include "platform/core/pending.h"

bool DeeplinkHandler::handleOpenURL(const QUrl& url, const QString& sourceApplication) {
    return PENDING("DeeplinkHandler::handleOpenURL"), false;
}

void DeeplinkHandler::handleMobileSiteUrls(const QUrl& url, bool isFromMobileUrl) {
    PENDING("DeeplinkHandler::handleMobileSiteUrls");
}

void DeeplinkHandler::handleDeepLinkCore(const QUrl& url) {
    PENDING("DeeplinkHandler::handleDeepLinkCore");
}
