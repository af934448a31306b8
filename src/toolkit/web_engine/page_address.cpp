/*
 * Addresses are tested, compared and rewritten here, but not loaded. What goes out passes through
 * the cookies' rule first and the local proxy second, and two addresses are compared only after
 * both have done so.
 */
#include "toolkit/web_engine/page_address.h"

#include <QRegularExpression>

#include "platform/json/json.h"
#include "platform/net/cookies.h"
#include "platform/net/local_proxy.h"
#include "platform/store/settings.h"

bool isWebAddress(const QUrl& url) {
    return url.isValid() && (url.scheme() == u"http" || url.scheme() == u"https") && !url.host().isEmpty();
}

QUrl madeBy(const QUrl& url) {
    return url.scheme() == u"blob" ? QUrl(url.path(QUrl::FullyEncoded)) : url;
}

QUrl outgoing(const QUrl& url) {
    return LocalProxy::outgoing(Cookies::secured(url));
}

bool isSamePage(const QUrl& one, const QUrl& other) {
    // Ports and fragments do not count, but the query does.
    return outgoing(one).matches(outgoing(other), QUrl::RemoveFragment | QUrl::RemovePort);
}

// Of what QUrl has refused, only its error keeps the text.
QUrl withRefusedHostAsPath(const QUrl& url) {
    static const QRegularExpression refusedHost(R"re(^Invalid hostname.*?; source was "(.*)"; scheme = )re");
    if (url.isValid() || !Settings::get("device.pageSchemes").contains(url.scheme())) return url;
    const QString host = refusedHost.match(url.errorString()).captured(1);
    // Refused for another reason than its host, it stays as it is.
    if (host.isEmpty()) return url;
    // It has been decoded in part.
    const QString encoded = QUrl::toPercentEncoding(host, ",").replace("%25", "%");
    // Host "a b", path "/c" and query "x=1" give ":///a%20b/c?x=1" after the scheme.
    QString address = url.scheme() + ":///" + encoded + url.path(QUrl::FullyEncoded);
    if (url.hasQuery()) address += '?' + url.query(QUrl::FullyEncoded);
    return QUrl::fromEncoded(address.toUtf8());
}
