#include "routing/route_handler.h"

#include <QUrl>

#include "platform/core/pending.h"
#include "routing/open_pending_screen.h"

bool RouteHandler::canHandelURL(const QUrl& url) {
    PENDING("RouteHandler::canHandelURL");
    if (url.scheme() != u"kelbrin") return false;
    openPendingScreen(url.host() == u"hotcoupons" ? "HotCouponsViewController"
                      : url.host() == u"preorder" ? "PreorderViewController"
                                                  : "WebViewController");
    return true;
}

bool RouteHandler::canHandelURL(const QUrl& url, const Ref<WebView>& webView) {
    return canHandelURL(url);
}

bool RouteHandler::canHandelURLByString(const QString& url) {
    PENDING("RouteHandler::canHandelURLByString");
    return canHandelURL(QUrl(url));
}
