#pragma once

#include <QUrl>

#include "platform/json/json.h"

// An address of the web or of the app's own scheme, and whose word it is. It is kept as text, because QUrl takes the
// route in "kelbrin://search-red%20shoes" for a host name and refuses it.
class Link {
public:
    static constexpr QLatin1String appScheme{"kelbrin://"};

    // From outside: a push, a scanned code, another site's page, another customer's text. What is longer than any real
    // link counts as empty.
    Link(const QString& text);
    Link(const char* text) : Link(QString(text)) {}
    // From the app itself or a reply of the shop, such as a banner's: it may lead to any page of the shop.
    static Link ofShop(const QString& text);
    // Where this link leads, which stays the word of the same.
    Link leadingTo(const QString& text) const;
    // For a route with or without the scheme, such as "prod-1001".
    static QString ofRoute(const QString& route);

    QString text() const { return text_; }
    // It comes from ofShop(), wherever it leads.
    bool isShopsWord() const { return isShopsWord_; }
    bool isTooLong() const { return isTooLong_; }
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
    // It leads to the shop's domain, whoever says so.
    bool isShopPage() const { return isOn("domain"); }

    // Of an app link: "cate-12-3", and its parts between the dashes. Not decoded.
    QString route() const;
    QStringList parts() const { return route().split(u'-'); }

private:
    QString text_;
    QUrl url_;
    bool isTooLong_ = false;
    bool isShopsWord_ = false;
};
