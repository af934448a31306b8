/*
 * Runs a small proxy on a thread of its own, through which the app's requests reach the test's
 * shop. Plain http is passed on unchanged; for a CONNECT request the proxy answers, takes up the
 * encryption itself and speaks plain http with the shop behind it. leadTo() makes one front for
 * the whole program and, for each test, only points it to that test's shop.
 */
#include "tests/support/https_front.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QNetworkProxy>
#include <QSslCertificate>
#include <QSslKey>
#include <QSslSocket>
#include <QTcpServer>

#include "platform/net/local_proxy.h"
#include "platform/store/settings.h"
#include "tests/support/self_signed.h"
#include "tests/support/test_shop.h"

namespace {

QStringList allHosts() {
    QStringList hosts;
    for (const auto& [name, value] : Settings::get("hosts").entries())
        hosts += value.isList() ? value.toTexts() : QStringList{value.toText()};
    return hosts;
}

// One direction only, so a connection needs two calls. A side that hangs up takes the other with
// it, after what is still waiting has been written.
void passOn(QTcpSocket* from, QTcpSocket* to) {
    QObject::connect(from, &QTcpSocket::readyRead, to, [from, to] { to->write(from->readAll()); });
    QObject::connect(from, &QTcpSocket::disconnected, to, &QTcpSocket::disconnectFromHost);
}

}  // namespace

class HttpsFront::Server : public QTcpServer {
public:
    explicit Server(const QSslConfiguration& certificate) : certificate_(certificate) {}

    // Atomic because the test's thread sets it while the server's thread reads it for each new
    // connection.
    std::atomic<int> shopPort = 0;

private:
    void incomingConnection(qintptr descriptor) override {
        auto* client = new QSslSocket(this);
        client->setSslConfiguration(certificate_);
        client->setSocketDescriptor(descriptor);
        connect(client, &QSslSocket::disconnected, client, &QObject::deleteLater);
        connect(client, &QSslSocket::readyRead, client, [this, client] { begin(*client); });
    }

    // Plain http goes to the shop as it is, for https the client first asks for a tunnel.
    void begin(QSslSocket& client) {
        // peek() leaves the bytes in the socket, so an incomplete head is simply looked at again
        // when more arrives.
        if (!client.peek(8192).contains("\r\n\r\n")) return;
        // Must come before passOn(), whose own readyRead connection this would cut as well.
        disconnect(&client, &QSslSocket::readyRead, nullptr, nullptr);
        auto* shop = new QTcpSocket(&client);
        shop->connectToHost(QHostAddress::LocalHost, shopPort);
        passOn(&client, shop);
        passOn(shop, &client);
        // These bytes have already been announced, so passOn() would not send them until more
        // came; they are written by hand.
        if (!client.peek(8).startsWith("CONNECT ")) return void(shop->write(client.readAll()));
        client.readAll();
        // The client awaits this answer in plain text before it begins its handshake.
        client.write("HTTP/1.1 200 OK\r\n\r\n");
        client.startServerEncryption();
    }

    const QSslConfiguration certificate_;
};

HttpsFront::HttpsFront() : certificate_(selfSigned(allHosts())), server_(new Server(certificate_)) {
    server_->moveToThread(&thread_);
    QObject::connect(&thread_, &QThread::finished, server_, &QObject::deleteLater);
    thread_.start();
    const auto listen = [this] { server_->listen(QHostAddress::LocalHost); };
    // A server has to listen on the thread it lives on. The call blocks, so the port is known on
    // the next line.
    QMetaObject::invokeMethod(server_, listen, Qt::BlockingQueuedConnection);
    port_ = server_->serverPort();

    const QSslCertificate certificate = certificate_.localCertificate();
    QSslConfiguration trusting = QSslConfiguration::defaultConfiguration();
    trusting.addCaCertificate(certificate);
    QSslConfiguration::setDefaultConfiguration(trusting);
    const QByteArray key = QCryptographicHash::hash(certificate.publicKey().toDer(), QCryptographicHash::Sha256);
    qputenv("QTWEBENGINE_CHROMIUM_FLAGS", "--ignore-certificate-errors-spki-list=" + key.toBase64());
}

HttpsFront::~HttpsFront() {
    thread_.quit();
    thread_.wait();
}

void HttpsFront::leadTo(TestShop& shop) {
    static HttpsFront* front = nullptr;
    if (!front) {
        front = new HttpsFront;
        // Runs when the application object is destroyed, and ends the thread there.
        qAddPostRoutine([] { delete std::exchange(front, nullptr); });
    }
    front->server_->shopPort = shop.port();
    shop.nameHttps();
    // A demo shop's port would switch https off.
    LocalProxy::use(0);
    QNetworkProxy::setApplicationProxy(QNetworkProxy(QNetworkProxy::HttpProxy, "localhost", front->port_));
}
