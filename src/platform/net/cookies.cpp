/*
 * Keeps the app's cookies in one store for each app and decides which of them an address may set
 * or get. Server cookies come in through receive(), which checks them before set(); forUrl() picks
 * those that fit a request. Changes go through Store::change(), which tidies the list, saves the
 * lasting cookies to the keychain and posts the change callback. Standing cookies are a second
 * list, from which missing ones are put back. travelTo() guards both directions, so an address
 * that may get no cookies cannot set them either.
 */
#include "platform/net/cookies.h"

#include <QNetworkCookieJar>

#include "platform/core/per_app.h"
#include "platform/core/shared.h"
#include "platform/json/json.h"
#include "platform/net/web_address.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "platform/store/keychain.h"
#include "platform/store/settings.h"

namespace {

constexpr char keychainService[] = "cookies";
constexpr char keychainAccount[] = "all";

bool hasExpired(const QNetworkCookie& cookie) {
    // A cookie that expires exactly now is already expired, so "Max-Age=0" takes effect at once.
    return !cookie.isSessionCookie() && cookie.expirationDate() <= Clock::date();
}

bool reachesHost(const QString& domain, const QString& host) {
    return domain.startsWith('.') ? ('.' + host).endsWith(domain) : host == domain;
}

bool reachesPath(const QString& cookiePath, const QString& path) {
    // Both sides end in a slash, so that "/shop" reaches "/shop" and "/shop/cart" but not
    // "/shopping".
    return (path + '/').startsWith(cookiePath.endsWith('/') ? cookiePath : cookiePath + '/');
}

bool reaches(const QNetworkCookie& cookie, const QUrl& url) {
    return reachesHost(cookie.domain(), url.host()) && reachesPath(cookie.path(), url.path()) &&
           (!cookie.isSecure() || url.scheme() == "https");
}

// QUrl rejects a host that begins with a dot.
QString hostInText(const QString& url) {
    static const QRegularExpression host("^(?:\\w+://)?([^/:?#]*)");
    return host.match(url).captured(1).toLower();
}

// Qt knows which domains a host may set cookies for, public suffixes included.
struct DomainRule : QNetworkCookieJar {
    using QNetworkCookieJar::validateCookie;
};

// Qt counts "Max-Age" from the system's time, not from our clock.
void takeMaxAge(const QByteArray& line, QNetworkCookie& cookie) {
    static const QRegularExpression maxAge(";\\s*max-age\\s*=\\s*(-?\\d{1,10})",
                                           QRegularExpression::CaseInsensitiveOption);
    // This replaces a date from "Expires", as Max-Age goes first. Zero or a negative number gives
    // a date that hasExpired() drops, which is how a server deletes a cookie.
    if (const auto match = maxAge.match(QString::fromLatin1(line)); match.hasMatch())
        cookie.setExpirationDate(Clock::date().addSecs(match.captured(1).toLongLong()));
}

Json toJson(const QNetworkCookie& cookie) {
    return {{"name", QString::fromLatin1(cookie.name())},
            {"value", QString::fromLatin1(cookie.value())},
            {"domain", cookie.domain()},
            {"path", cookie.path()},
            {"expires", cookie.expirationDate().toSecsSinceEpoch()},
            {"secure", cookie.isSecure()},
            {"httpOnly", cookie.isHttpOnly()},
            {"sameSite", int(cookie.sameSitePolicy())}};
}

QNetworkCookie fromJson(const Json& json) {
    QNetworkCookie cookie(json["name"].toText().toLatin1(), json["value"].toText().toLatin1());
    cookie.setDomain(json["domain"].toText());
    cookie.setPath(json["path"].toText());
    cookie.setExpirationDate(QDateTime::fromSecsSinceEpoch(json["expires"].toInt(), Qt::UTC));
    cookie.setSecure(json["secure"].toBool());
    cookie.setHttpOnly(json["httpOnly"].toBool());
    // Clamped to the range of the enum, so that a damaged entry cannot give a value outside it.
    cookie.setSameSitePolicy(QNetworkCookie::SameSite(std::clamp<qint64>(json["sameSite"].toInt(), 0, 3)));
    return cookie;
}

// The mutex guards both lists and the callback, so the store can be used from several threads.
// Only lasting cookies outlive the app's run; standing ones have to be set again in each.
class Store {
public:
    Store() {
        // Cookies that expired in the meantime are loaded too; the tidying in all() and change()
        // drops them before they are used.
        for (const Json& kept : Json::parse(Keychain::get(keychainService, keychainAccount).value_or(QString())))
            cookies_.append(fromJson(kept));
    }

    QList<QNetworkCookie> all() {
        const std::lock_guard lock(mutex_);
        // Expiry is checked on reading as well, since time passes without any change.
        tidy();
        return cookies_;
    }

    template <class F>
    void change(F function) {
        // The mutex is held while the function runs and is not recursive, so the function must not
        // call all() or change(): that would lock up.
        const std::lock_guard lock(mutex_);
        function(cookies_);
        // Tidied before saving, so that no expired cookie is written.
        tidy();
        save();
        // Posted, not called, since the callback may read the store and the mutex is still held
        // here.
        if (onChange_) MainQueue::post(onChange_);
    }

    // To be changed only within change().
    QList<QNetworkCookie> standing;

    void setOnChange(const Callback<>& onChange) {
        const std::lock_guard lock(mutex_);
        onChange_ = onChange;
    }

private:
    void tidy() {
        // Expired cookies go first, so that a standing cookie can take the place of one. If a
        // server replaces a standing cookie with a lasting one, the server's value holds until it
        // expires; then the standing value returns.
        cookies_.removeIf(hasExpired);
        for (const QNetworkCookie& own : std::as_const(standing))
            if (std::ranges::none_of(cookies_, [&](const QNetworkCookie& each) { return each.hasSameIdentifier(own); }))
                cookies_.append(own);
    }
    void save() const {
        Json lasting = Json::list();
        for (const QNetworkCookie& cookie : cookies_)
            if (!cookie.isSessionCookie()) lasting.append(toJson(cookie));
        // With nothing left to keep, the entry is removed, so that old cookies do not come back at
        // the next start.
        if (lasting.count() > 0)
            Keychain::set(keychainService, keychainAccount, QString::fromUtf8(lasting.serialize()));
        else
            Keychain::remove(keychainService, keychainAccount);
    }

    std::mutex mutex_;
    QList<QNetworkCookie> cookies_;
    Callback<> onChange_;
};

PerApp<Store> store;
PerApp<Shared<QStringList>> httpsOnlyDomains;

bool isHttpsOnly(const QString& host) {
    // Until a list has been set, no host is held to https.
    return httpsOnlyDomains.exists() && std::ranges::any_of(httpsOnlyDomains->get(), [&](const QString& domain) {
               return isOnDomain(host, domain);
           });
}

bool overlaps(const QNetworkCookie& one, const QNetworkCookie& other) {
    const auto dotted = [](const QString& domain) { return domain.startsWith('.') ? domain : '.' + domain; };
    const QString a = dotted(one.domain()), b = dotted(other.domain());
    return one.name() == other.name() && (a.endsWith(b) || b.endsWith(a));
}

bool wouldReplaceSecureOne(const QNetworkCookie& cookie) {
    return std::ranges::any_of(store->all(),
                               [&](const QNetworkCookie& kept) { return kept.isSecure() && overlaps(kept, cookie); });
}

void removeFrom(QList<QNetworkCookie>& cookies, const QNetworkCookie& cookie) {
    // Qt compares name, domain and path here, so a cookie of the same name on another path stays.
    cookies.removeIf([&](const QNetworkCookie& kept) { return kept.hasSameIdentifier(cookie); });
}

void replaceIn(QList<QNetworkCookie>& cookies, const QNetworkCookie& cookie) {
    removeFrom(cookies, cookie);
    cookies.append(cookie);
}

QNetworkCookie cookieOfHost(const QString& url, const QString& name, const QString& value) {
    QNetworkCookie cookie(name.toUtf8(), value.toUtf8());
    // Without a leading dot in the address the cookie is for that host alone; with one it also
    // reaches the hosts below it.
    cookie.setDomain(hostInText(url));
    cookie.setPath("/");
    return cookie;
}

}  // namespace

void Cookies::set(const QNetworkCookie& cookie) {
    store->change([&](QList<QNetworkCookie>& cookies) { replaceIn(cookies, cookie); });
}

void Cookies::set(const QString& url, const QString& name, const QString& value, double lifetime) {
    QNetworkCookie cookie = cookieOfHost(url, name, value);
    // Zero or less leaves a session cookie, which is never saved. Fractions are dropped: 90.7
    // gives 90 seconds.
    if (lifetime > 0) cookie.setExpirationDate(Clock::date().addSecs(qint64(lifetime)));
    set(cookie);
}

void Cookies::keepStanding(const QString& url, const QString& name, const QString& value) {
    const QNetworkCookie cookie = cookieOfHost(url, name, value);
    store->change([&](QList<QNetworkCookie>& cookies) {
        // The current cookie is replaced too, as tidy() adds a standing one only where none with
        // its identifier exists.
        replaceIn(cookies, cookie);
        replaceIn(store->standing, cookie);
    });
}

void Cookies::receive(const QString& url, const QByteArray& setCookie) {
    const QUrl from = urlAsWritten(url);
    if (!travelTo(from)) return;
    // The lines are taken one by one, so that takeMaxAge() reads the attribute of the right
    // cookie.
    for (const QByteArray& line : setCookie.split('\n')) {
        for (QNetworkCookie cookie : QNetworkCookie::parseCookies(line)) {
            // Fills in a missing domain and path from the address; the checks below need both.
            cookie.normalize(from);
            cookie.setDomain(cookie.domain().toLower());
            takeMaxAge(line, cookie);
            // An address without https may neither replace a secure cookie nor set one of the same
            // name beside it on an overlapping domain.
            if (from.scheme() != u"https" && wouldReplaceSecureOne(cookie)) continue;
            // An expired cookie is set like any other: it replaces the kept one and is then tidied
            // away, which deletes both.
            if (DomainRule().validateCookie(cookie, from)) set(cookie);
        }
    }
}

void Cookies::setHttpsOnly(const QStringList& domains) {
    *httpsOnlyDomains = domains;
}

QUrl Cookies::secured(const QUrl& url) {
    QUrl safe = url;
    // Only plain http to a listed domain changes; any other address comes back as given.
    if (url.scheme() == u"http" && isHttpsOnly(url.host())) safe.setScheme("https");
    return safe;
}

bool Cookies::travelTo(const QUrl& url) {
    // Others lead there, to whatever address they like, and nothing there needs a login.
    if (isOnDomain(url, Settings::text("hosts.news"))) return false;
    // A host held to https gets cookies over https or wss only; other hosts get them over any
    // scheme.
    return url.scheme() == u"https" || url.scheme() == u"wss" || !isHttpsOnly(url.host());
}

bool Cookies::areShops(const QString& host) {
    return std::ranges::any_of(QStringList{"hosts.domain", "hosts.imageDomain"},
                               [&](const QString& name) { return isOnDomain(host, Settings::text(name)); });
}

QList<QNetworkCookie> Cookies::all() {
    return store->all();
}

QList<QNetworkCookie> Cookies::forUrl(const QString& url) {
    const QUrl to = urlAsWritten(url);
    // An address that cookies may not travel to starts from an empty list and so gets none.
    QList<QNetworkCookie> cookies = travelTo(to) ? all() : QList<QNetworkCookie>();
    cookies.removeIf([&](const QNetworkCookie& cookie) { return !reaches(cookie, to); });
    return cookies;
}

void Cookies::remove(const QNetworkCookie& cookie) {
    store->change([&](QList<QNetworkCookie>& cookies) {
        removeFrom(cookies, cookie);
        // It must leave this list in the same change, or tidy() would put it straight back.
        removeFrom(store->standing, cookie);
    });
}

void Cookies::clear() {
    store->change([](QList<QNetworkCookie>& cookies) {
        cookies.clear();
        // Without this, the standing cookies would return before change() ends.
        store->standing.clear();
    });
}

void Cookies::setOnChange(const Callback<>& onChange) {
    store->setOnChange(onChange);
}
