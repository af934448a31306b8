#include "toolkit/web_engine/web_cookies.h"

#include <QWebEngineProfile>
#include <QWebEngineUrlRequestInfo>

#include "platform/net/cookies.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "toolkit/web/web_guard.h"
#include "toolkit/web_engine/web_engine.h"

namespace {

using CookieList = QList<QNetworkCookie>;

constexpr auto markerHost = "marker.invalid";
constexpr double secondsToAskAnew = 10;

QUrl requested(const QUrl& url) {
    return url.adjusted(QUrl::RemoveFragment | QUrl::RemoveUserInfo);
}

// For certain: under "co.uk" and the like two sites can pass for one.
bool isOtherSite(const QUrl& one, const QUrl& other) {
    return one.host().section(u'.', -2) != other.host().section(u'.', -2);
}

bool hasName(const CookieList& cookies, const QNetworkCookie& wanted) {
    return std::ranges::any_of(cookies, [&](const QNetworkCookie& each) { return each.hasSameIdentifier(wanted); });
}

bool hasValue(const CookieList& cookies, const QNetworkCookie& wanted) {
    return std::ranges::any_of(cookies, [&](const QNetworkCookie& each) {
        return each.hasSameIdentifier(wanted) && each.value() == wanted.value();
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

WebCookies::WebCookies(QWebEngineProfile& profile) : engine_(*profile.cookieStore()) {
    connect(&engine_, &QWebEngineCookieStore::cookieAdded, this,
            [this](const QNetworkCookie& cookie) { engineChanged(cookie, true); });
    connect(&engine_, &QWebEngineCookieStore::cookieRemoved, this,
            [this](const QNetworkCookie& cookie) { engineChanged(cookie, false); });
    engine_.setCookieFilter([this](const QWebEngineCookieStore::FilterRequest& request) {
        // On a thread of its own it asks for a page's scripts. They get what is theirs, and no request is held up.
        return Cookies::travelTo(request.origin) && (!MainQueue::isCurrent() || !isWithheldFrom(request));
    });
    // A page that stays open during a login or a logout must not go on with the former session.
    Cookies::setOnChange([self = QPointer(this)] {
        if (self && !WebEngine::pages().isEmpty()) self->exchange();
    });
}

void WebCookies::exchange(Callback<> done) {
    waiting_.append(done);
    if (step_ == Step::Idle) begin();
}

WebCookies::~WebCookies() {
    engine_.setCookieFilter([](const QWebEngineCookieStore::FilterRequest&) { return false; });
}

void WebCookies::announce(const QWebEngineUrlRequestInfo& request, bool isWithheld) {
    noteNewest();
    const QUrl url = requested(request.requestUrl());
    const bool isPage = request.resourceType() == QWebEngineUrlRequestInfo::ResourceTypeMainFrame;
    const bool isFrameOfRoot =
        request.resourceType() == QWebEngineUrlRequestInfo::ResourceTypeSubFrame && url == url.resolved(QUrl("/"));
    // For a moment the engine may still name the former page.
    const bool isOfOtherSite =
        !isPage && isOtherSite(request.firstPartyUrl(), url) && isOtherSite(request.initiator(), url);
    newest_ = {url, Clock::monotonic(), isPage, isPage || isFrameOfRoot, isOfOtherSite, isWithheld};
}

void WebCookies::setWithheld(bool isWithheld, bool isForOwnDocument) {
    newest_.isWithheld = isWithheld;
    newest_.passesForPage |= isForOwnDocument;
}

bool WebCookies::cameWithout(const QUrl& page) const {
    return guestPages_.contains(requested(page));
}

void WebCookies::noteNewest() {
    const Request request = std::exchange(newest_, {});
    if (request.isWithheld) withheld_.insert(request.url);
    if (request.isPage && request.isWithheld) guestPages_.insert(request.url);
    if (request.isPage && !request.isWithheld) guestPages_.remove(request.url);
    if (request.isOfOtherSite) return;
    if (request.passesForPage) note(request, withheldPages_);
    if (!request.isPage) note(request, withheldFromOwn_);
}

void WebCookies::note(const Request& request, QHash<QUrl, double>& withheld) {
    if (request.isWithheld)
        withheld.insert(request.url, request.since);
    else if (request.since - withheld.value(request.url, request.since) > secondsToAskAnew)
        withheld.remove(request.url);
}

// The engine asks about a request's cookies only when it starts, and names its address alone. A page can delay that as
// long as it likes, behind pictures that never end. So another site's page never gets them again for such an address.
// The shop's own, and the customer, are kept from them only by what they have asked for themselves, until they ask
// anew: otherwise another site could ask for the address to which a payment returns, and it would come without login.
// What a frame of another site asks for passes for the wish of the shop's page around it, so pages are noted apart.
// The engine names a page as its own first party, and so it does with what a document asks for at its own address. For
// a frame it names only the root of the page's host, which may be just what the frame asks for. No other address of a
// frame is noted with the pages: nobody refuses one whose frame an advert removes at once.
bool WebCookies::isWithheldFrom(const QWebEngineCookieStore::FilterRequest& request) {
    noteNewest();
    const QUrl url = requested(request.origin);
    // Of a worker's socket no interceptor hears, and of a frame's as if the page around it had asked. So none makes a
    // call with them.
    if (url.scheme() == u"wss" || url.scheme() == u"ws")
        return WebGuard::answerTo({url, {request.firstPartyUrl}, WebRequest::Kind::Picture}) != WebAnswer::Yes;
    const bool isOfOtherSite = request.thirdParty || request.firstPartyUrl.isEmpty();
    if (isOfOtherSite) return withheld_.contains(url);
    return (requested(request.firstPartyUrl) == url ? withheldPages_ : withheldFromOwn_).contains(url);
}

// A cookie that is set again with its own value keeps its age, so it has to go first.
void WebCookies::renew(const QString& domain) {
    CookieList wanted = Cookies::all();
    wanted.removeIf([&](const QNetworkCookie& cookie) {
        return cookie.sameSitePolicy() != QNetworkCookie::SameSite::Default ||
               !(u'.' + cookie.domain()).endsWith(u'.' + domain);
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

void WebCookies::engineChanged(const QNetworkCookie& cookie, bool isAdded) {
    if (cookie.domain() == markerHost) {
        if (isAdded && cookie.value().toInt() == markers_) markerArrived();
        return;
    }
    held_.removeIf([&](const QNetworkCookie& each) { return each.hasSameIdentifier(cookie); });
    if (isAdded) held_.append(cookie);
    if (step_ == Step::Idle) exchange();
}

void WebCookies::takeFromPages() {
    const CookieList stored = Cookies::all();
    for (const QNetworkCookie& cookie : std::as_const(agreed_))
        if (!hasName(held_, cookie) && hasValue(stored, cookie)) Cookies::remove(cookie);
    for (const QNetworkCookie& cookie : std::as_const(held_))
        if (!agreed_.contains(cookie) && !hasValue(given_, cookie)) Cookies::set(byOurClock(cookie));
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
    engine_.setCookie(cookie, origin);
}
