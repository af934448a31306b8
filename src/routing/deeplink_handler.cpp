#include "routing/deeplink_handler.h"

#include <QUrl>

#include "platform/core/pending.h"
#include "routing/route_handler.h"

bool DeeplinkHandler::handleOpenURL(const QUrl& url, const QString& sourceApplication) {
    return PENDING("DeeplinkHandler::handleOpenURL"), false;
}

void DeeplinkHandler::handleMobileSiteUrls(const QUrl& url, bool isFromMobileUrl) {
    PENDING("DeeplinkHandler::handleMobileSiteUrls");
    RouteHandler::openWebViewUrl(url.toString());
}

void DeeplinkHandler::handleDeepLinkCore(const QUrl& url) {
    PENDING("DeeplinkHandler::handleDeepLinkCore");
}

bool DeeplinkHandler::handleDeepLink(const QUrl& url) {
    return PENDING("DeeplinkHandler::handleDeepLink"), true;
}
