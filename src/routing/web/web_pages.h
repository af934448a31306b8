#pragma once

#include <QString>

#include "platform/core/callback.h"

class QUrl;

// What everything that shows a web page needs. Main thread, unless an operation says otherwise.
class WebPages {
public:
    // Whether its host is the shop's domain or lies below it, as `Link::isShopPage()` says of a link. Any thread.
    static bool isShopPage(const QUrl& url);
    // As `Cookies::secured()`, for an address that stays as it is written.
    static QString secured(const QString& address);
    // The root of the shop's site for phones.
    static QString mobileSite();
    // The page's HTML as it was sent, entities included; "" when it could not be had. A page of the shop that leads to
    // another site cannot.
    static void fetch(const QString& address, const Callback<void(const QString& html)>& completion);
    // To the visit statistics and, when there is an address, to the breadcrumbs.
    static void reportVisit(const QString& page, const QString& address = {});
};
