/*
 * Holds the rules for addresses that are shared by what shows web pages, and fetches a page as
 * text under them. A request goes out in its secured form, and its reply is judged by the address
 * it finally came from.
 */
#include "routing/web/web_pages.h"

#include "analytics/secrets.h"
#include "analytics/statbox_tracker.h"
#include "app/core/crash_handler.h"
#include "app/net/http_util.h"
#include "platform/net/cookies.h"
#include "platform/net/web_address.h"
#include "platform/store/settings.h"

bool WebPages::isShopPage(const QUrl& url) {
    return isOnDomain(url, Settings::text("hosts.domain"));
}

QString WebPages::secured(const QString& address) {
    const QUrl url = urlAsWritten(address);
    return Cookies::secured(url) == url ? address : "https" + address.mid(4);
}

QString WebPages::mobileSite() {
    return secured("http://" + Settings::text("hosts.mobileWeb") + '/');
}

void WebPages::fetch(const QString& address, const Callback<void(const QString&)>& completion) {
    HttpRequest request = HttpUtil::getRequest(secured(address));
    request.timeLimit = 30;
    Http::send(request, [completion, isOwn = isShopPage(urlAsWritten(address))](const HttpReply& reply) {
        // A reply from the shop that still came over an address secured() would change counts as
        // elsewhere, too.
        const bool isElsewhere = isOwn && (!isShopPage(urlAsWritten(reply.url)) || secured(reply.url) != reply.url);
        const bool isMissing = reply.failed() || reply.status >= 400 || isElsewhere;
        completion(isMissing ? QString() : QString::fromUtf8(reply.body));
    });
}

void WebPages::reportVisit(const QString& page, const QString& address) {
    StatboxTracker::sharedIntance()->trackCall(page, "WebViewController");
    if (!address.isEmpty()) CrashHandler::logFormat("WEBView-URL:%@", withoutSecrets(address));
}
