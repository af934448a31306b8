#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <QSslKey>
#include <QSslServer>
#include <QSslSocket>

#include "platform/net/http.h"
#include "tests/platform/net/net_test.h"

namespace {

using Failure = HttpReply::Failure;

struct Identity {
    QSslCertificate certificate;
    QSslKey key;
};

QByteArray pemOf(const std::function<void(BIO*)>& write) {
    const std::unique_ptr<BIO, decltype(&BIO_free)> memory(BIO_new(BIO_s_mem()), BIO_free);
    write(memory.get());
    char* bytes = nullptr;
    const long size = BIO_get_mem_data(memory.get(), &bytes);
    return QByteArray(bytes, size);
}

// Certificates are judged by the machine's real date, not by our clock.
Identity selfSigned(const QByteArray& address = "127.0.0.1", long secondsLeft = 3600) {
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> owned(X509_new(), X509_free);
    X509* certificate = owned.get();
    X509_set_version(certificate, X509_VERSION_3);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -7200);
    X509_gmtime_adj(X509_getm_notAfter(certificate), secondsLeft);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uchar*>("test"), -1, -1, 0);
    X509_set_issuer_name(certificate, name);
    X509_EXTENSION* addresses = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:" + address);
    X509_add_ext(certificate, addresses, -1);
    X509_EXTENSION_free(addresses);
    X509_set_pubkey(certificate, key.get());
    X509_sign(certificate, key.get(), EVP_sha256());

    const auto writeKey = [&](BIO* out) { PEM_write_bio_PrivateKey(out, key.get(), {}, {}, 0, {}, {}); };
    return {QSslCertificate(pemOf([&](BIO* out) { PEM_write_bio_X509(out, certificate); })),
            QSslKey(pemOf(writeKey), QSsl::Ec)};
}

// Gives every request the same reply, while the main thread settles. It closes the connection instead when "/lost" is
// asked for.
class TlsServer {
public:
    TlsServer(const Identity& identity, const DemoReply& reply) {
        QSslConfiguration configuration;
        configuration.setLocalCertificate(identity.certificate);
        configuration.setPrivateKey(identity.key);
        configuration.setPeerVerifyMode(QSslSocket::VerifyNone);
        server_.setSslConfiguration(configuration);
        EXPECT_TRUE(server_.listen(QHostAddress::LocalHost));
        QObject::connect(&server_, &QTcpServer::pendingConnectionAvailable,
                         [this, reply] { serve(server_.nextPendingConnection(), reply); });
    }

    QString address() const { return QString("https://127.0.0.1:%1/").arg(server_.serverPort()); }

    QByteArray received;

private:
    void serve(QTcpSocket* socket, const DemoReply& reply) {
        QObject::connect(socket, &QTcpSocket::readyRead, [this, socket, reply] {
            const QByteArray request = socket->readAll();
            received += request;
            if (request.contains(" /lost "))
                socket->close();
            else if (received.endsWith("\r\n\r\n"))
                socket->write(reply.toHttp());
        });
    }

    QSslServer server_;
};

class HttpsTest : public NetTest {
protected:
    ~HttpsTest() override { QSslConfiguration::setDefaultConfiguration(usual_); }

    void trustOnly(const Identity& identity) {
        QSslConfiguration configuration = usual_;
        configuration.setCaCertificates({identity.certificate});
        QSslConfiguration::setDefaultConfiguration(configuration);
    }

    static HttpReply send(const HttpRequest& request) {
        const auto result = std::make_shared<HttpReply>();
        Http::send(request, [result](const HttpReply& reply) { *result = reply; });
        settle();
        return *result;
    }
    static HttpReply get(const QString& url) { return send(HttpRequest::get(url)); }

private:
    const QSslConfiguration usual_ = QSslConfiguration::defaultConfiguration();
};

TEST_F(HttpsTest, NothingIsSentToAServerWithABadCertificate) {
    const Identity good = selfSigned(), ofOtherHost = selfSigned("127.0.0.2"), expired = selfSigned("127.0.0.1", -60);
    const struct {
        const char* name;
        Identity shown, trusted;
        Failure failure;
    } cases[] = {
        {"good", good, good, Failure::None},
        {"unknown issuer", selfSigned(), good, Failure::Other},
        {"other host", ofOtherHost, ofOtherHost, Failure::Other},
        {"expired", expired, expired, Failure::Other},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        trustOnly(c.trusted);
        TlsServer server(c.shown, DemoReply::text("orders"));
        const HttpReply reply = get(server.address());
        EXPECT_EQ(reply.failure, c.failure) << qPrintable(reply.errorText);
        EXPECT_EQ(reply.body, reply.failed() ? "" : "orders");
        EXPECT_EQ(server.received.isEmpty(), reply.failed());
    }
}

TEST_F(HttpsTest, ACallGoesOutOnceWhenItsConnectionCloses) {
    const Identity identity = selfSigned();
    trustOnly(identity);
    TlsServer server(identity, DemoReply::text("warm"));
    const QString lost = server.address() + "lost";
    for (const HttpRequest& request :
         {HttpRequest::get(lost), HttpRequest::post(lost), HttpRequest::post(lost).addField("sum", "5")})
        for (const bool isFirst : {true, false}) {
            SCOPED_TRACE((request.method + (isFirst ? " on a new connection" : " on the one before")).toStdString());
            clock.advance(5);
            if (!isFirst) EXPECT_EQ(get(server.address()).body, "warm");
            EXPECT_EQ(send(request).failure, Failure::Other);
            EXPECT_EQ(std::exchange(server.received, {}).count(" /lost "), 1);
        }
}

TEST_F(HttpsTest, ARedirectMayEnterHttpsButNotLeaveIt) {
    const Identity identity = selfSigned();
    trustOnly(identity);
    TlsServer server(identity, DemoReply::redirect(api("/plain")));
    shop.redirect("/start", server.address());
    shop.replyText("/plain", "readable by all");

    const HttpReply reply = get(api("/start"));
    EXPECT_TRUE(server.received.startsWith("GET / "));
    EXPECT_EQ(reply.failure, Failure::Other);
    EXPECT_EQ(shop.requests("/plain").count(), 0);
}

}  // namespace
