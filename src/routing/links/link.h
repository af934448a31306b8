#pragma once

#include <QUrl>

#include "platform/json/json.h"

// An address from outside, of the web or of the app's own scheme. It is kept as text, because QUrl takes the route in
// "kelbrin://search-red%20shoes" for a host name and refuses it.
class Link {
public:
    static constexpr QLatin1String appScheme{"kelbrin://"};

    // What is longer than any real link counts as empty.
    explicit Link(const QString& text);
    // For a route with or without the scheme, such as "prod-1001".
    static QString ofRoute(const QString& route);

    QString text() const { return text_; }
    // For logs and statistics: without the codes that reset a password or confirm an address.
    Link reportable() const;
    bool isApp() const { return text_.startsWith(appScheme, Qt::CaseInsensitive); }
    // With http, https or no scheme at all.
    bool isWeb() const { return !url_.isEmpty(); }

    // Not decoded; the name ignores case.
    QString parameter(const QString& name) const;
    // Decoded.
    Json query() const;

    // Of a web link; for others they are empty or no.
    QString webAddress() const;
    QString path() const { return url_.path(); }
    // The host is the one that the settings name so, or lies below it.
    bool isOn(const QString& hostSetting) const;
    bool isShopPage() const { return isOn("domain"); }

    // Of an app link: "cate-12-3", and its parts between the dashes. Not decoded.
    QString route() const;
    QStringList parts() const { return route().split(u'-'); }

private:
    QString text_;
    QUrl url_;
};
