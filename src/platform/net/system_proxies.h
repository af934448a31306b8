#pragma once

#include <QNetworkProxyFactory>

#include "platform/core/callback.h"

// The proxies that the system names for the app's own calls. The web engine finds only some of them by itself, so its
// pages go by that of the last call to the shop. They could not ask here: the system may look for it in the net, and
// the main thread would wait.
class SystemProxies : public QNetworkProxyFactory {
public:
    QList<QNetworkProxy> queryProxy(const QNetworkProxyQuery& query) override;

    // Where web pages have to go by another one and no call has gone to the shop since. `then` runs on the main thread,
    // after some seconds also without an answer.
    static void askAgain(const Callback<>& then);
    // As a call to the shop does.
    void queryForShop();
};
