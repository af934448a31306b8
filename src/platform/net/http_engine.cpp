#include "platform/net/http_engine.h"

#include <QNetworkAccessManager>
#include <QNetworkReply>

#include "platform/core/per_app.h"
#include "platform/core/visit.h"
#include "platform/net/cookies.h"
#include "platform/net/http_body.h"
#include "platform/net/http_transfer.h"
#include "platform/net/local_proxy.h"
#include "platform/net/network.h"
#include "platform/net/system_proxies.h"
#include "platform/net/web_address.h"
#include "platform/queues/clock.h"
#include "platform/queues/runtime.h"
#include "platform/queues/service_thread.h"

namespace {

using Failure = HttpReply::Failure;

// Servers close idle connections after five seconds or more, and a call that meets a closing one is lost.
constexpr double managerSeconds = 4;
// A load can go out again. It is spared the round trips of a new connection, most of the wait after a tap on a phone.
constexpr double mostSecondsOfRest = 60;
constexpr double mostSecondsOfSilence = 5;
constexpr int mostRedirects = 20;
constexpr qint64 mostBytesOfPiece = 64 << 10;
constexpr double mostSecondsOfHeaders = 30;
// Property of a picture's reply. Qt does not tell it of a call.
constexpr char wentOut[] = "wentOut";
// Properties of a reply in those lanes.
constexpr char isCall[] = "isCall";
constexpr char mayHaveRested[] = "mayHaveRested";
constexpr int mostTriesToGoOut = 5;

// One request on the wire. A redirect is a further hop of the same transfer.
struct Hop {
    Ref<HttpTransfer> transfer;
    HttpRequest request;
    int redirects = 0;
    // Afterwards its answer brings no cookie.
    Weak<Visit> visit = Visit::now();
    int tries = 1;
};

// The address of a picture may be another customer's writing, and must not act in this customer's name.
bool usesCookies(const HttpRequest& request) {
    return request.usesCookies && request.lane != HttpRequest::Lane::Pictures;
}

QByteArray cookieHeader(const HttpRequest& request) {
    if (!usesCookies(request)) return {};
    QByteArrayList pairs;
    if (const QString given = request.headers.value("Cookie"); !given.isEmpty()) pairs.append(given.toUtf8());
    for (const QNetworkCookie& cookie : Cookies::forUrl(request.url))
        pairs.append(cookie.toRawForm(QNetworkCookie::NameAndValueOnly));
    return pairs.join("; ");
}

// Many a shop answers whoever has no session, or an ended one, with a new and empty one. So what only looks replaces no
// cookie that has come since it went out: that may be the session with her cart or login.
QByteArray cookiesOf(const HttpRequest& request, const QNetworkReply& reply) {
    const QByteArray all = reply.rawHeader("Set-Cookie");
    if (request.method != "GET" || request.isChange) return all;
    QByteArrayList lines = all.split('\n');
    const QByteArray sent = "; " + reply.request().rawHeader("Cookie") + ';';
    for (const QNetworkCookie& cookie : Cookies::forUrl(request.url))
        if (!sent.contains("; " + cookie.toRawForm(QNetworkCookie::NameAndValueOnly) + ';'))
            lines.removeIf([&](const QByteArray& line) { return line.startsWith(cookie.name() + '='); });
    return lines.join('\n');
}

QByteArray oneLine(QByteArray text) {
    return text.replace('\r', ' ').replace('\n', ' ');
}

QNetworkRequest networkRequest(const HttpRequest& request, const QUrl& url) {
    QNetworkRequest result(url);
    for (const auto& [name, value] : request.headers.lines) result.setRawHeader(oneLine(name), oneLine(value));
    if (const QByteArray cookies = cookieHeader(request); !cookies.isEmpty())
        result.setRawHeader("Cookie", oneLine(cookies));
    result.setHeader(QNetworkRequest::ContentLengthHeader, request.body.size());
    result.setAttribute(QNetworkRequest::DoNotBufferUploadDataAttribute, true);
    result.setAttribute(QNetworkRequest::CookieLoadControlAttribute, QNetworkRequest::Manual);
    result.setAttribute(QNetworkRequest::CookieSaveControlAttribute, QNetworkRequest::Manual);
    // Servers end a connection after some hundred requests. Over HTTP/2 Qt then loses those under way, or lets them
    // hang.
    result.setAttribute(QNetworkRequest::Http2AllowedAttribute, false);
    result.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
    return result;
}

// No connection has come about, so nothing can have gone out. A connection that ended later is another matter.
bool neverConnected(const QNetworkReply& reply) {
    switch (reply.error()) {
        case QNetworkReply::ConnectionRefusedError:
        case QNetworkReply::HostNotFoundError:
        case QNetworkReply::ProxyConnectionRefusedError:
        case QNetworkReply::ProxyNotFoundError: return true;
        // Only the words tell a network that is not there from one that is lost during the transfer.
        case QNetworkReply::UnknownNetworkError:
            return QStringList{"Network unreachable", "Host unreachable"}.contains(reply.errorString());
        default: return false;
    }
}

Failure failureOf(const Hop& hop, const QNetworkReply& reply) {
    const bool isTimeOut =
        reply.error() == QNetworkReply::TimeoutError || reply.error() == QNetworkReply::ProxyTimeoutError;
    // Whoever has redirected it has got it.
    if (hop.redirects == 0 && neverConnected(reply)) return Failure::NoConnection;
    return isTimeOut ? Failure::TimeLimit : Failure::Other;
}

// When a connection breaks off, Qt fails not only the picture on it but all that wait for the same host.
bool hasOnlyWaited(const Hop& hop, const QNetworkReply& reply) {
    return hop.request.lane == HttpRequest::Lane::Pictures && reply.error() == QNetworkReply::RemoteHostClosedError &&
           !reply.property(wentOut).toBool();
}

// The server or a router had given up the connection, with a sign or without. Nothing has been read of an answer.
bool hasMetDeadConnection(const QNetworkReply& reply) {
    return reply.property(mayHaveRested).toBool() && !neverConnected(reply) &&
           !reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).isValid();
}

HttpReply readReply(const Hop& hop, QNetworkReply& reply) {
    const int status = reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    const QNetworkReply::NetworkError error = reply.error();
    // Qt reports every status from 400 up as an error too, with a code from 200 up.
    const bool isWhole = error == QNetworkReply::NoError || (status >= 400 && error >= 200);
    if (status == 0 || !isWhole) return HttpReply::ofFailure(failureOf(hop, reply), reply.errorString());
    return {.status = status, .headers = {reply.rawHeaderPairs()}, .body = reply.readAll()};
}

bool isRedirect(const HttpReply& reply) {
    return QList{301, 302, 303, 307, 308}.contains(reply.status) && !reply.headers.value("Location").isEmpty();
}

HttpRequest redirected(HttpRequest request, const HttpReply& reply) {
    const QUrl from = urlAsWritten(request.url);
    const QUrl to = from.resolved(urlAsWritten(reply.headers.value("Location")));
    request.url = to.toString(QUrl::FullyEncoded);
    if (request.lane == HttpRequest::Lane::Loads) request.lane = HttpRequest::Lane::Calls;
    if (reply.status < 307) {
        request.isChange |= request.method != "GET";
        request.method = "GET";
        request.body.clear();
        request.headers.remove("Content-Type");
    }
    if (to.host() != from.host()) {
        request.headers.remove("Authorization");
        request.headers.remove("Cookie");
    }
    return request;
}

// A connection may have died while the device slept. Only the calendar goes on meanwhile, and it may be set back.
class Moment {
public:
    double secondsAgo() const { return std::max(Clock::monotonic() - time_, std::abs(Clock::now() - date_)); }

private:
    double time_ = Clock::monotonic();
    double date_ = Clock::now();
};

// Lives on the network thread.
class Carrier : public QObject {
public:
    using QObject::QObject;

    void send(const Hop& hop);
    void abort(const HttpTransfer* transfer) {
        if (QNetworkReply* reply = replies_.value(transfer)) reply->abort();
    }
    void leaveSilentConnection(const HttpTransfer* transfer);
    void askForProxy() const {
        if (usesSystemProxies_) SystemProxies().queryForShop();
    }

private:
    struct Lane {
        bool isFresh() const {
            return manager && since.secondsAgo() < managerSeconds && network == Network::interfaces();
        }

        QNetworkAccessManager* manager = nullptr;
        Moment since;
        Moment lastUse;
        // Of this device: connections from an address that it has lost are dead without a sign.
        QList<Network::Interface> network;
    };

    QNetworkAccessManager& managerOf(HttpRequest::Lane lane);
    bool mayHaveSurvived(const Lane& lane) const;
    bool isCallUnderWay(const QString& host);
    void deleteWhenUnused(QNetworkAccessManager* manager);
    void reportProgress(const Hop& hop, QNetworkReply* reply);
    void handOnBody(const Hop& hop, QNetworkReply* reply);
    void limitHeaders(const Hop& hop, QNetworkReply* reply);
    void arrived(const Hop& hop, QNetworkReply* reply);
    void followRedirect(const Hop& hop, const QUrl& from, const HttpReply& reply);

    // Not where the demo shop or a test leads all traffic its own way.
    const bool usesSystemProxies_ = QNetworkProxyFactory::usesSystemConfiguration();
    std::map<HttpRequest::Lane, Lane> lanes_;
    // Where a router has forgotten a resting connection without a sign. It would do so again.
    std::optional<QList<Network::Interface>> forgetfulNetwork_;
    QHash<const HttpTransfer*, QNetworkReply*> replies_;
};

void Carrier::send(const Hop& hop) {
    const QUrl url = LocalProxy::outgoing(urlAsWritten(hop.request.url));
    if (!hop.transfer->beginHop(hop.request.url)) return;
    if (url.host().isEmpty() || (url.scheme() != "http" && url.scheme() != "https")) {
        hop.transfer->finish(HttpReply::ofFailure(Failure::Other, "Not a web address"));
        return;
    }

    HttpRequest::Lane lane = hop.request.lane;
    // What she looks at must not overtake what she has just changed, which may wait for a new connection.
    if (lane == HttpRequest::Lane::Loads && isCallUnderWay(url.host())) lane = HttpRequest::Lane::Calls;
    QNetworkAccessManager& manager = managerOf(lane);
    const QNetworkRequest request = networkRequest(hop.request, url);
    QNetworkReply* reply = nullptr;
    if (hop.request.lane == HttpRequest::Lane::Pictures) {
        // Without cookies a second try does no harm, and only so does Qt tell when the request has gone out.
        reply = manager.get(request);
        connect(reply, &QNetworkReply::requestSent, reply, [reply] { reply->setProperty(wentOut, true); });
    } else {
        auto* body = new OneWayBody(hop.request.body);
        reply = manager.sendCustomRequest(request, hop.request.method, body);
        body->setParent(reply);
    }
    if (lane == HttpRequest::Lane::Loads && !lanes_[lane].isFresh()) {
        reply->setProperty(mayHaveRested, true);
        MainQueue::after(mostSecondsOfSilence, hop.transfer.get(),
                         [transfer = hop.transfer.get()] { HttpEngine::leaveSilentConnection(transfer); });
    }
    reply->setProperty(isCall, lane == HttpRequest::Lane::Calls);
    replies_.insert(hop.transfer.get(), reply);
    reportProgress(hop, reply);
    if (hop.request.takeBody) {
        connect(reply, &QNetworkReply::readyRead, this, [=, this] { handOnBody(hop, reply); });
        limitHeaders(hop, reply);
    }
    connect(reply, &QNetworkReply::finished, this, [this, hop, reply] { arrived(hop, reply); });
}

QNetworkAccessManager& Carrier::managerOf(HttpRequest::Lane which) {
    Lane& lane = lanes_[which];
    if (!lane.isFresh() && !(which == HttpRequest::Lane::Loads && mayHaveSurvived(lane))) {
        QNetworkAccessManager* old = lane.manager;
        if (which == HttpRequest::Lane::Loads) {
            // Loads go on with the connections of calls, once those are too old for a call.
            managerOf(HttpRequest::Lane::Calls);
            lane = lanes_[HttpRequest::Lane::Calls];
        } else {
            lane = {.manager = new QNetworkAccessManager(this), .network = Network::interfaces()};
            if (usesSystemProxies_) lane.manager->setProxyFactory(new SystemProxies);
        }
        if (old) deleteWhenUnused(old);
    }
    lane.lastUse = {};
    return *lane.manager;
}

bool Carrier::mayHaveSurvived(const Lane& lane) const {
    return lane.manager && lane.lastUse.secondsAgo() < mostSecondsOfRest && lane.network == Network::interfaces() &&
           lane.network != forgetfulNetwork_;
}

bool Carrier::isCallUnderWay(const QString& host) {
    return std::ranges::any_of(replies_, [&](const QNetworkReply* reply) {
        return reply->property(isCall).toBool() && reply->request().url().host() == host;
    });
}

void Carrier::leaveSilentConnection(const HttpTransfer* transfer) {
    QNetworkReply* reply = replies_.value(transfer);
    if (!reply || !hasMetDeadConnection(*reply)) return;
    const Lane& loads = lanes_[HttpRequest::Lane::Loads];
    if (reply->manager() == loads.manager) forgetfulNetwork_ = loads.network;
    reply->abort();
}

void Carrier::deleteWhenUnused(QNetworkAccessManager* manager) {
    if (std::ranges::any_of(lanes_, [=](const auto& lane) { return lane.second.manager == manager; })) return;
    if (std::ranges::none_of(replies_, [manager](QNetworkReply* reply) { return reply->manager() == manager; }))
        manager->deleteLater();
}

void Carrier::reportProgress(const Hop& hop, QNetworkReply* reply) {
    if (const qint64 size = hop.request.body.size(); size > 0 && hop.request.onProgress)
        connect(reply, &QNetworkReply::uploadProgress, this, [hop, size](qint64 sent) {
            if (sent > 0) hop.transfer->report([=] { hop.request.onProgress(double(sent) / size); });
        });
    if (hop.request.onDownload)
        connect(reply, &QNetworkReply::downloadProgress, this, [hop](qint64 received, qint64 expected) {
            if (received > 0) hop.transfer->report([=] { hop.request.onDownload(received, expected); });
        });
}

void Carrier::handOnBody(const Hop& hop, QNetworkReply* reply) {
    const bool isSuccess = reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt() / 100 == 2;
    for (QByteArray piece; !hop.transfer->isFinished() && !(piece = reply->read(mostBytesOfPiece)).isEmpty();) {
        if (!isSuccess || hop.request.takeBody(piece)) continue;
        hop.transfer->finish(HttpReply::ofFailure(Failure::Other, "The body was refused"));
        // Later, since Qt may be about to report a failure of its own from inside read().
        QMetaObject::invokeMethod(reply, &QNetworkReply::abort, Qt::QueuedConnection);
    }
}

// Qt collects headers without end, and tells nobody before the last.
void Carrier::limitHeaders(const Hop& hop, QNetworkReply* reply) {
    const auto limit = std::make_shared<Timer>();
    connect(reply, &QNetworkReply::requestSent, this, [=] {
        limit->cancel();
        *limit = MainQueue::after(mostSecondsOfHeaders, hop.transfer.get(),
                                  [transfer = hop.transfer.get()] { transfer->giveUp(Failure::TimeLimit); });
    });
    connect(reply, &QNetworkReply::metaDataChanged, this, [=] { limit->cancel(); });
}

void Carrier::arrived(const Hop& hop, QNetworkReply* networkReply) {
    networkReply->deleteLater();
    replies_.remove(hop.transfer.get());
    deleteWhenUnused(networkReply->manager());
    if (hop.request.takeBody) handOnBody(hop, networkReply);
    if (hop.transfer->isFinished()) return;
    if (hasMetDeadConnection(*networkReply)) {
        Hop again = hop;
        again.request.lane = HttpRequest::Lane::Calls;
        return send(again);
    }
    if (hasOnlyWaited(hop, *networkReply) && hop.tries < mostTriesToGoOut) {
        Hop again = hop;
        ++again.tries;
        return send(again);
    }

    if (usesCookies(hop.request) && hop.visit) Cookies::receive(hop.request.url, cookiesOf(hop.request, *networkReply));
    HttpReply reply = readReply(hop, *networkReply);
    if (hop.request.followsRedirects && isRedirect(reply))
        return followRedirect(hop, networkReply->request().url(), reply);
    // As text first, which mends broken bytes.
    if (hop.request.expectsJson) reply.json = Json::parse(QString::fromUtf8(reply.body));
    hop.transfer->finish(reply);
}

void Carrier::followRedirect(const Hop& hop, const QUrl& from, const HttpReply& reply) {
    const Hop next{hop.transfer, redirected(hop.request, reply), hop.redirects + 1, hop.visit};
    if (next.redirects > mostRedirects)
        hop.transfer->finish(HttpReply::ofFailure(Failure::Other, "Too many redirects"));
    else if (from.scheme() == "https" && urlAsWritten(next.request.url).scheme() != "https")
        hop.transfer->finish(HttpReply::ofFailure(Failure::Other, "A redirect leaves https"));
    else
        send(next);
}

class NetworkThread {
public:
    NetworkThread() {
        thread_.post([this] { carrier_ = new Carrier(thread_.context()); });
        // Afterwards the thread is idle, and touches none of the services that go before it does.
        Runtime::onClose([this] {
            HttpTransfer::giveUpAll();
            thread_.wait({});
        });
    }

    void send(const Hop& hop) {
        thread_.post([this, hop] { carrier_->send(hop); });
    }
    void abort(const Ref<HttpTransfer>& transfer) {
        thread_.post([this, transfer] { carrier_->abort(transfer.get()); });
    }
    void leaveSilentConnection(const Ref<HttpTransfer>& transfer) {
        thread_.post([this, transfer] { carrier_->leaveSilentConnection(transfer.get()); });
    }
    void askForProxy(const Callback<>& then) {
        thread_.post([this, then] {
            carrier_->askForProxy();
            MainQueue::post(then);
        });
    }

private:
    Carrier* carrier_ = nullptr;
    ServiceThread thread_{"network"};
};

PerApp<NetworkThread> networkThread;

}  // namespace

void HttpEngine::start(const Ref<HttpTransfer>& transfer, HttpRequest request) {
    if (Runtime::isClosing()) {
        transfer->giveUp(Failure::Cancelled);
        return;
    }
    encodeFields(request);
    networkThread->send({transfer, request});
}

void HttpEngine::abort(const Ref<HttpTransfer>& transfer) {
    if (networkThread.exists()) networkThread->abort(transfer);
}

void HttpEngine::leaveSilentConnection(const Ref<HttpTransfer>& transfer) {
    if (networkThread.exists()) networkThread->leaveSilentConnection(transfer);
}

void HttpEngine::askForProxy(const Callback<>& then) {
    networkThread->askForProxy(then);
}
