#pragma once

#include <QList>
#include <QNetworkCookie>

#include "platform/core/callback.h"

// The one store of cookies, for HTTP and web pages. Those with an expiry date outlive the run. Any thread.
// The domain ".shop.example" reaches that host and all below it, "api.shop.example" only that host.
class Cookies {
public:
    // Replaces the cookie of the same name, domain and path; an expired one only removes it.
    static void set(const QNetworkCookie& cookie);
    // For the path "/" of the address's host, which may begin with a dot. Without a lifetime it ends with the run.
    static void set(const QString& url, const QString& name, const QString& value, double lifetime = 0);
    // For the whole run, however long that is. A site may put another value in its place, but once that has expired, or
    // the site has deleted it, this one is back. Only remove() and clear() end it.
    static void keepStanding(const QString& url, const QString& name, const QString& value);
    // Takes the lines of a "Set-Cookie" header, except for cookies that this address may not set: those of other
    // domains and, over plain http, any that would stand in for a secure one.
    static void receive(const QString& url, const QByteArray& setCookie);

    // From now on plain http neither gets nor sets a cookie of these domains or the hosts below them.
    static void setHttpsOnly(const QStringList& domains);
    // With https in place of plain http there.
    static QUrl secured(const QUrl& url);
    // No for an address that setHttpsOnly() shuts out, nor for the newsletter's host.
    static bool travelTo(const QUrl& url);

    // Yes for a host of the shop. Only the shop may act in its customer's name.
    static bool areShops(const QString& host);

    // In order of setting.
    static QList<QNetworkCookie> all();
    static QList<QNetworkCookie> forUrl(const QString& url);

    static void remove(const QNetworkCookie& cookie);
    static void clear();

    // For the web engine, which holds copies. It runs on the main thread after each change.
    static void setOnChange(const Callback<>& onChange);
};
