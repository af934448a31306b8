#include "platform/net/system_proxies.h"

#include <QNetworkProxy>
#include <QUrl>

#include "platform/store/settings.h"

namespace {

// Without a login the engine reads them itself, along with the hosts that they except.
bool isLeftToEngine(const QNetworkProxy& proxy) {
    if (!QNetworkProxyFactory::usesSystemConfiguration()) return false;
    const bool isFromEnvironment = qEnvironmentVariableIsSet("https_proxy") || qEnvironmentVariableIsSet("HTTPS_PROXY");
    return proxy.type() == QNetworkProxy::NoProxy ||
           (proxy.type() == QNetworkProxy::HttpProxy && proxy.user().isEmpty() && isFromEnvironment);
}

}  // namespace

QList<QNetworkProxy> SystemProxies::queryProxy(const QNetworkProxyQuery& query) {
    const QList<QNetworkProxy> proxies = systemProxyForQuery(query);
    if (query.url().host() == Settings::text("hosts.api") && !isLeftToEngine(proxies.value(0)))
        QNetworkProxy::setApplicationProxy(proxies.value(0));
    return proxies;
}
