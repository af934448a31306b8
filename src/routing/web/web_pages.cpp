#include "routing/web/web_pages.h"

#include "analytics/secrets.h"
#include "analytics/statbox_tracker.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/net/http_util.h"
#include "platform/net/web_address.h"
#include "platform/store/settings.h"

bool WebPages::isShopPage(const QUrl& url) {
    return isOnDomain(url, Settings::text("hosts.domain"));
}

QString WebPages::secured(const QString& address) {
    const bool isShop = isShopPage(urlAsWritten(address));
    const bool isPlain = address.startsWith(u"http:", Qt::CaseInsensitive);
    return isShop && isPlain && !IContext::getCtx()->ENVS_DISABLE_ALL_HTTPS ? "https" + address.mid(4) : address;
}

QString WebPages::mobileSite() {
    return secured("http://" + Settings::text("hosts.mobileWeb") + '/');
}

void WebPages::fetch(const QString& address, const Callback<void(const QString&)>& completion) {
    HttpRequest request = HttpUtil::getRequest(secured(address));
    request.timeLimit = 30;
    Http::send(request, [completion, isOwn = isShopPage(urlAsWritten(address))](const HttpReply& reply) {
        const bool isElsewhere = isOwn && (!isShopPage(urlAsWritten(reply.url)) || secured(reply.url) != reply.url);
        const bool isMissing = reply.failed() || reply.status >= 400 || isElsewhere;
        completion(isMissing ? QString() : QString::fromUtf8(reply.body));
    });
}

void WebPages::reportVisit(const QString& page, const QString& address) {
    StatboxTracker::sharedIntance()->trackCall(page, "WebViewController");
    if (!address.isEmpty()) CrashHandler::logFormat("WEBView-URL:%@", withoutSecrets(address));
}
