#include "toolkit/web_engine/web_cookies.h"

#include <QLibraryInfo>
#include <QVersionNumber>
#include <QWebEngineProfile>

#include "platform/net/cookies.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "toolkit/web_engine/web_engine.h"

namespace {

using CookieList = QList<QNetworkCookie>;

constexpr auto markerHost = "marker.invalid";

bool hasName(const CookieList& cookies, const QNetworkCookie& wanted) {
    return std::ranges::any_of(cookies, [&](const QNetworkCookie& each) { return each.hasSameIdentifier(wanted); });
}

bool hasValue(const CookieList& cookies, const QNetworkCookie& wanted) {
    return std::ranges::any_of(cookies, [&](const QNetworkCookie& each) {
        return each.hasSameIdentifier(wanted) && each.value() == wanted.value();
    });
}

// Whether the shop has let its former value travel in other sites' frames.
bool isForFrames(const CookieList& cookies, const QNetworkCookie& wanted) {
    return std::ranges::any_of(cookies, [&](const QNetworkCookie& each) {
        return each.hasSameIdentifier(wanted) && each.sameSitePolicy() == QNetworkCookie::SameSite::None;
    });
}

QDateTime longAgo() {
    return QDateTime::fromSecsSinceEpoch(1, Qt::UTC);
}

// The engine counts by the system's time.
QNetworkCookie byOurClock(QNetworkCookie cookie) {
    if (!cookie.isSessionCookie())
        cookie.setExpirationDate(
            Clock::date().addSecs(QDateTime::currentDateTimeUtc().secsTo(cookie.expirationDate())));
    return cookie;
}

}  // namespace

WebCookies::WebCookies(QWebEngineProfile& profile, bool isForPayments)
    : engine_(*profile.cookieStore()), isForPayments_(isForPayments) {
    connect(&engine_, &QWebEngineCookieStore::cookieAdded, this,
            [this](const QNetworkCookie& cookie) { engineChanged(cookie, true); });
    connect(&engine_, &QWebEngineCookieStore::cookieRemoved, this,
            [this](const QNetworkCookie& cookie) { engineChanged(cookie, false); });
    // Qt 6.11 names a page by the address that was asked for first, also where we have sent that over https ourselves.
    // Where it has led to another site, only the engine's own rule for "SameSite" cookies still keeps hers back.
    const bool namesFirstAddress = QLibraryInfo::version() >= QVersionNumber(6, 11);
    engine_.setCookieFilter([=](const QWebEngineCookieStore::FilterRequest& request) {
        if (isForPayments) return Cookies::travelTo(request.origin);
        // Other sites' pages do without the shop's, also those that it has just set for them.
        const bool isOfOtherSite = request.thirdParty || request.firstPartyUrl.isEmpty();
        const QUrl page = namesFirstAddress ? Cookies::secured(request.firstPartyUrl) : request.firstPartyUrl;
        return Cookies::travelTo(request.origin) && Cookies::travelTo(page) &&
               !(isOfOtherSite && Cookies::areShops(request.origin.host()));
    });
}

void WebCookies::exchange(Callback<> done) {
    waiting_.append(done);
    if (step_ == Step::Idle) begin();
}

WebCookies::~WebCookies() {
    engine_.setCookieFilter([](const QWebEngineCookieStore::FilterRequest&) { return false; });
}

// A cookie that is set again with its own value keeps its age, so it has to go first.
void WebCookies::renew() {
    CookieList wanted = Cookies::all();
    wanted.removeIf([](const QNetworkCookie& cookie) {
        return cookie.sameSitePolicy() != QNetworkCookie::SameSite::Default || !Cookies::areShops(cookie.domain());
    });
    for (const QNetworkCookie& cookie : std::as_const(held_)) {
        if (!hasValue(wanted, cookie)) continue;
        send(cookie, longAgo());
        send(cookie, cookie.expirationDate());
    }
    exchange();
}

void WebCookies::begin() {
    busy_ = Busy("web cookies");
    served_ = std::exchange(waiting_, {});
    step_ = Step::Collecting;
    sendMarker();
}

void WebCookies::sendMarker() {
    QNetworkCookie marker("marker", QByteArray::number(++markers_));
    marker.setDomain(markerHost);
    send(marker);
}

void WebCookies::markerArrived() {
    takeFromPages();
    if (std::exchange(step_, Step::Giving) == Step::Collecting && giveToPages()) return sendMarker();
    for (const Callback<>& done : std::exchange(served_, {})) MainQueue::post(done);
    if (!waiting_.isEmpty()) return begin();
    step_ = Step::Idle;
    busy_.release();
}

// What a page of the shop has set may say that it is for other sites, too. It is set anew without, unless a script can
// have changed it meanwhile.
void WebCookies::engineChanged(const QNetworkCookie& cookie, bool isAdded) {
    if (cookie.domain() == markerHost) {
        if (isAdded && cookie.value().toInt() == markers_) markerArrived();
        return;
    }
    held_.removeIf([&](const QNetworkCookie& each) { return each.hasSameIdentifier(cookie); });
    if (isAdded) held_.append(cookie);
    if (isAdded && !isForPayments_ && !sent_.removeOne(cookie.name() + '=' + cookie.value()) &&
        Cookies::areShops(cookie.domain()) && (cookie.isHttpOnly() || hasValue(Cookies::all(), cookie)))
        send(cookie);
    if (step_ == Step::Idle) exchange();
}

void WebCookies::takeFromPages() {
    const CookieList stored = Cookies::all();
    for (QNetworkCookie cookie : std::as_const(agreed_)) {
        if (hasName(held_, cookie) || !hasValue(stored, cookie)) continue;
        cookie.setExpirationDate(longAgo());
        Cookies::set(cookie);
    }
    for (const QNetworkCookie& cookie : std::as_const(held_)) {
        if (agreed_.contains(cookie) || hasValue(given_, cookie)) continue;
        QNetworkCookie taken = byOurClock(cookie);
        // The engine does not say so, and a bank may lead back to the shop in a frame.
        if (isForFrames(stored, cookie)) taken.setSameSitePolicy(QNetworkCookie::SameSite::None);
        Cookies::set(taken);
    }
    agreed_ = held_;
    given_.clear();
}

bool WebCookies::giveToPages() {
    const CookieList stored = Cookies::all();
    // Deleting would go by the name alone, and take those of other domains and paths along.
    const auto withdrawn = agreed_.removeIf([&](const QNetworkCookie& cookie) { return !hasName(stored, cookie); });
    for (const QNetworkCookie& cookie : std::as_const(held_))
        if (!hasName(stored, cookie)) send(cookie, longAgo());
    for (const QNetworkCookie& cookie : stored) {
        if (hasValue(held_, cookie)) continue;
        given_.append(cookie);
        send(cookie);
    }
    return withdrawn > 0 || !given_.isEmpty();
}

// The store decides when a cookie ends, so the engine is told no date.
void WebCookies::send(QNetworkCookie cookie, const QDateTime& expiry) {
    const bool reachesBelow = cookie.domain().startsWith('.');
    const QUrl origin((cookie.isSecure() ? "https://" : "http://") + cookie.domain().mid(reachesBelow ? 1 : 0));
    // With any domain at all the engine would hand it to the hosts below too.
    if (!reachesBelow) cookie.setDomain({});
    cookie.setExpirationDate(expiry);
    if (!isForPayments_ && Cookies::areShops(origin.host()) &&
        cookie.sameSitePolicy() != QNetworkCookie::SameSite::Strict)
        cookie.setSameSitePolicy(QNetworkCookie::SameSite::Lax);
    if (!isForPayments_ && expiry.isNull()) sent_.append(cookie.name() + '=' + cookie.value());
    engine_.setCookie(cookie, origin);
}
