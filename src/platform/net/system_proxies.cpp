/*
 * Answers which proxy a call should take and, for the shop's host, passes the first answer on as
 * the application's proxy, where web pages find it. askAgain() has the engine start such a query
 * and waits for its end or for a timer.
 */
#include "platform/net/system_proxies.h"

#include <QNetworkProxy>
#include <QUrl>

#include "platform/net/http_engine.h"
#include "platform/queues/main_queue.h"
#include "platform/store/settings.h"

namespace {

constexpr double mostSecondsToAsk = 5;

struct Question : Counted {
    // Both the timer and the engine's answer lead here. The first takes `then` out before running
    // it, so the second finds it empty.
    void end() { std::exchange(then, {})(); }

    Callback<> then;
};

// Without a login the engine reads them itself, along with the hosts that they except.
bool isLeftToEngine(const QNetworkProxy& proxy) {
    // setApplicationProxy() switches the system configuration off, so after the first proxy passed
    // on, later answers for the shop are passed on too, even "no proxy".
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

void SystemProxies::askAgain(const Callback<>& then) {
    const auto question = make<Question>();
    question->then = then;
    MainQueue::after(mostSecondsToAsk, question.get(), &Question::end);
    HttpEngine::askForProxy([question] { question->end(); });
}

void SystemProxies::queryForShop() {
    queryProxy(QNetworkProxyQuery(QUrl("https://" + Settings::text("hosts.api"))));
}
