/*
 * Reads, sets and removes cookies in the store behind Cookies. Work on one site selects by
 * address, after turning http into https; the rest walks through the whole store. Log lines carry
 * cookie names with a domain or address at most, and no values.
 */
#include "app/net/cookie_utils.h"

#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "platform/net/cookies.h"
#include "platform/store/settings.h"

namespace {

// About 30.44 days, a twelfth of a year.
constexpr int secondsOfAMonth = 2'629'743;

QString nameOf(const QNetworkCookie& cookie) {
    return QString::fromUtf8(cookie.name());
}

// Also those that plain http would not be given.
QList<QNetworkCookie> cookiesOfSite(const QString& url) {
    return Cookies::forUrl(url.startsWith(u"http:") ? "https:" + url.mid(5) : url);
}

}  // namespace

void CookieUtils::setCookie(const QString& url, const QString& name, const QString& value) {
    Cookies::set(url, name, value, secondsOfAMonth);
}

Json CookieUtils::getCookies() {
    Json values = Json::dict();
    for (const QNetworkCookie& cookie : Cookies::all()) {
        const QString value = QString::fromUtf8(cookie.value());
        // A dictionary holds one value for a name, even if cookies of several domains share it.
        if (TextUtil::isNotEmpty(nameOf(cookie)) && TextUtil::isNotEmpty(value)) values.set(nameOf(cookie), value);
    }
    return values;
}

QString CookieUtils::getCookieValues(const QStringList& readableNames) {
    QStringList lines;
    for (const QNetworkCookie& cookie : Cookies::all()) {
        const QString name = nameOf(cookie);
        const QString value = QUrl::fromPercentEncoding(cookie.value());
        lines.append(name + '=' + (readableNames.contains(name) ? value : Json(Secret(value)).toText()));
    }
    return lines.join(";\n");
}

void CookieUtils::deleteCookieWithName(const QString& name, const QString& url) {
    // The list is a copy, so removing cookies inside the loop does not disturb it.
    for (const QNetworkCookie& cookie : cookiesOfSite(url)) {
        IContext::debugLog(nameOf(cookie));
        // The loop goes on after a match, since cookies of one name can exist for several paths or
        // domains.
        if (nameOf(cookie) == name) Cookies::remove(cookie);
    }
}

void CookieUtils::clearAllSiteCookies(const QString& url) {
    for (const QNetworkCookie& cookie : cookiesOfSite(url)) {
        log("cookie delete for url: " + url + ' ' + nameOf(cookie));
        Cookies::remove(cookie);
    }
}

void CookieUtils::clearCookiesOfOtherSites() {
    for (const QNetworkCookie& cookie : Cookies::all())
        if (!Cookies::areShops(cookie.domain())) Cookies::remove(cookie);
}

void CookieUtils::printCookieValues() {
    const QString rule(91, '-');
    log(rule);
    for (const QNetworkCookie& cookie : Cookies::all()) log(nameOf(cookie) + ", " + cookie.domain());
    log(rule);
}

void CookieUtils::followHttpsSwitch(bool isHttpsOn) {
    // The domains are read at the moment of the call, so a later change of these settings needs
    // another call.
    Cookies::setHttpsOnly(isHttpsOn ? QStringList{Settings::text("hosts.domain"), Settings::text("hosts.imageDomain")}
                                    : QStringList());
}
