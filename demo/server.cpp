/*
 * Runs an HTTP server on a thread of its own. The constructor starts that thread and makes the
 * Listener on it; listen then binds a port. Listener turns each request into a DemoRequest and
 * passes it to the handler with a DemoConnection, through which the answer is written, at once or
 * later. Without a handler of the caller's, requests for the configured hosts go to the demo shop
 * and others get a 502. Work from other threads reaches the listener through run, which waits, or
 * after, which does not.
 */
#include "demo/server.h"

#include <QAbstractHttpServer>
#include <QHttpServerRequest>
#include <QHttpServerResponder>
#include <QMetaEnum>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTimer>
#include <semaphore>

#include "demo/routes.h"
#include "platform/store/settings.h"

DemoConnection::DemoConnection(QTcpSocket* socket) : socket_(socket) {}

// Null when the socket is gone or no longer connected. The sending methods all ask here first, so
// an answer that comes after the client has left is dropped quietly.
QTcpSocket* DemoConnection::openSocket() const {
    auto* socket = static_cast<QTcpSocket*>(socket_.data());
    return socket && socket->state() == QAbstractSocket::ConnectedState ? socket : nullptr;
}

void DemoConnection::answer(const DemoReply& reply) const {
    if (QTcpSocket* socket = openSocket()) socket->write(reply.toHttp());
}

// Sends an answer that breaks off. With a body of 100 bytes, 51 are cut from the end; the added 1
// makes sure that something is missing even from a body of 0 or 1 bytes. disconnectFromHost still
// lets written bytes go out, unlike the abort in drop.
void DemoConnection::cutShort(const DemoReply& reply) const {
    if (QTcpSocket* socket = openSocket()) {
        socket->write(reply.toHttp().chopped(reply.body.size() / 2 + 1));
        socket->flush();
        socket->disconnectFromHost();
    }
}

void DemoConnection::drop() const {
    if (QTcpSocket* socket = openSocket()) socket->abort();
}

// Brings the differing handler signatures of the Qt versions together in one handle method.
// Returning true tells Qt that the request is taken, even if the handler answers later.
class DemoServer::Listener : public QAbstractHttpServer {
public:
    explicit Listener(Handler handler) : handler_(std::move(handler)) {
#if QT_VERSION >= QT_VERSION_CHECK(6, 11, 0)
        // By itself it closes a connection after 15 seconds, also while an answer waits.
        QHttpServerConfiguration configuration;
        configuration.setKeepAliveTimeout(std::chrono::hours(1));
        setConfiguration(configuration);
#endif
    }

private:
#if QT_VERSION >= QT_VERSION_CHECK(6, 8, 0)
    bool handleRequest(const QHttpServerRequest& request, QHttpServerResponder&) override {
        // Everybody asks from this machine, so a port is one connection. One that has closed meanwhile has none.
        const auto sockets = findChildren<QTcpSocket*>();
        const auto asking = std::ranges::find(sockets, request.remotePort(), &QTcpSocket::peerPort);
        handle(request, request.headers().toListOfPairs(), asking == sockets.end() ? nullptr : *asking);
        return true;
    }
    void missingHandler(const QHttpServerRequest&, QHttpServerResponder&) override {}
#else
    bool handleRequest(const QHttpServerRequest& request, QTcpSocket* socket) override {
        handle(request, request.headers(), socket);
        return true;
    }
    void missingHandler(const QHttpServerRequest&, QTcpSocket*) override {}
#endif

    void handle(const QHttpServerRequest& request, const QList<std::pair<QByteArray, QByteArray>>& headers,
                QTcpSocket* socket) {
        // The enum key is "Get" or "Connect"; toUpper below makes it "GET" or "CONNECT", the
        // spelling that serves compares with.
        const QString method = QMetaEnum::fromType<QHttpServerRequest::Method>().valueToKey(int(request.method()));
        // Small answers go out at once instead of waiting to be joined with more data.
        if (socket) socket->setSocketOption(QAbstractSocket::LowDelayOption, true);
        const bool isTunnel = request.method() == QHttpServerRequest::Method::Connect;
        // A CONNECT request names a host and port instead of a path, so its address is built from
        // the Host header.
        const QUrl url = isTunnel ? QUrl("https://" + request.value("Host")) : request.url();
        handler_(DemoRequest::read(method.toUpper(), url, {headers}, request.body()), DemoConnection(socket));
    }

    Handler handler_;
};

DemoServer::DemoServer(Handler handler) : shop_{.hosts = Settings::get("hosts")} {
    if (!handler)
        handler = [this](const DemoRequest& request, const DemoConnection& connection) {
            connection.answer(serves(request) ? route(request, shop_) : notServed());
        };
    // Newer versions of Qt give it timers, which stay on the thread on which it is made.
    std::binary_semaphore isMade(0);
    // Connected before the thread starts, or the signal could be missed. The lambda runs on the
    // new thread and uses this constructor's locals by reference, so the constructor must not
    // return before isMade is released.
    QObject::connect(&thread_, &QThread::started, [&] {
        listener_ = new Listener(std::move(handler));
        isMade.release();
    });
    thread_.setObjectName("demo shop");
    thread_.start();
    isMade.acquire();
    // The listener has to be deleted on its own thread, and deleteLater still takes effect when
    // that thread finishes. The connection needs listener_, which is set once isMade has been
    // acquired.
    QObject::connect(&thread_, &QThread::finished, listener_, &QObject::deleteLater);
}

DemoServer::~DemoServer() {
    // The thread must have ended before the members it uses are destroyed.
    thread_.quit();
    thread_.wait();
}

// The job writes error_ and port_ on the server's thread while the caller waits, so both can be
// read as soon as run returns. Port 0 lets the system pick a free port, and port_ then holds the
// real one.
bool DemoServer::listen(int port) {
    run([&] {
        auto socket = std::make_unique<QTcpServer>();
        if (!socket->listen(QHostAddress::LocalHost, port)) {
            error_ = socket->serverError() == QAbstractSocket::AddressInUseError
                         ? QString("Port %1 is in use. Choose another, or 0 for a free one.").arg(port)
                         : QString("Port %1 cannot be used: %2.").arg(port).arg(socket->errorString());
            return;
        }
        // Cleared so that an earlier failure does not make this success look like one.
        error_.clear();
        port_ = socket->serverPort();
        // Until here a failed attempt deletes its socket by itself; now the listener takes it
        // over.
        listener_->bind(socket.release());
    });
    return error_.isEmpty();
}

// Blocks until the job is done. Calling it from the server's own thread would deadlock, as that
// thread would wait for itself.
void DemoServer::run(const std::function<void()>& job) {
    QMetaObject::invokeMethod(listener_, job, Qt::BlockingQueuedConnection);
}

bool DemoServer::serves(const DemoRequest& request) const {
    if (request.method == "CONNECT") return false;
    const Json host = request.host();
    // A setting may hold one host or a list of them; equality covers the first and contains the
    // second.
    return std::ranges::any_of(shop_.hosts.entries(), [&](const Json::Entry& setting) {
        return setting.value == host || setting.value.contains(host);
    });
}

DemoReply DemoServer::notServed() {
    return DemoReply::text("The demo shop serves only its own hosts, over plain HTTP.", 502);
}

// Returns at once. The job runs later on the listener's thread, and not at all if the listener is
// destroyed first.
void DemoServer::after(int realMilliseconds, const std::function<void()>& job) {
    QTimer::singleShot(realMilliseconds, listener_, job);
}
