/*
 * Sends the application's Qt traffic through an HTTP proxy on this machine, and rewrites some
 * addresses while it is on.
 */
#include "platform/net/local_proxy.h"

#include <QNetworkProxy>
#include <atomic>

#include "platform/core/journal.h"

namespace {

constexpr auto portVariable = "KELBRIN_DEMO_PORT";
constexpr auto loopback = "127.0.0.1";

// Qt cannot tell it from a proxy on this machine that is set for the whole system.
std::atomic<bool> isLeading = false;

}  // namespace

// Port 0 switches it off and sets NoProxy.
void LocalProxy::use(int port) {
    isLeading = port != 0;
    QNetworkProxy::setApplicationProxy(port ? QNetworkProxy(QNetworkProxy::HttpProxy, loopback, port)
                                            : QNetworkProxy(QNetworkProxy::NoProxy));
}

void LocalProxy::useFromEnvironment() {
    const QString text = qEnvironmentVariable(portVariable);
    // toUShort() gives 0 for text that is no number and for one above 65535, so "70000" is logged,
    // as is "0".
    if (const quint16 port = text.toUShort())
        use(port);
    else if (!text.isEmpty())
        log(QString("%1 is not a port number: %2").arg(portVariable, text));
}

bool LocalProxy::isOn() {
    return isLeading;
}

QUrl LocalProxy::outgoing(const QUrl& url) {
    QUrl result = url;
    if (url.scheme() == "https" && url.host().endsWith(".example") && isOn()) result.setScheme("http");
    return result;
}
