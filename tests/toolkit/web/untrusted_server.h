#pragma once

#include <openssl/ec.h>
#include <openssl/x509.h>

#include <QSslCertificate>
#include <QSslKey>
#include <QSslServer>

// Speaks https on this machine, with a certificate for the right name that it has signed itself.
class UntrustedServer {
public:
    UntrustedServer() {
        server_.setSslConfiguration(selfSigned());
        QObject::connect(&server_, &QSslServer::startedEncryptionHandshake, [this](QSslSocket* socket) {
            wasVisited = true;
            QObject::connect(socket, &QSslSocket::readyRead, [this, socket] {
                wasAsked = true;
                socket->write("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nHi");
            });
        });
        server_.listen(QHostAddress::LocalHost);
    }

    QString address() const { return QString("https://127.0.0.1:%1/pay").arg(server_.serverPort()); }

    bool wasVisited = false;
    bool wasAsked = false;

private:
    template <class T>
    static QByteArray der(int (*encode)(const T*, uchar**), const T* object) {
        QByteArray bytes(encode(object, nullptr), 0);
        auto* place = reinterpret_cast<uchar*>(bytes.data());
        encode(object, &place);
        return bytes;
    }

    static QSslConfiguration selfSigned() {
        const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
        const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
        X509_NAME* name = X509_get_subject_name(certificate.get());
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uchar*>("127.0.0.1"), -1, -1, 0);
        X509_set_issuer_name(certificate.get(), name);
        X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -3600);
        X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
        X509_set_pubkey(certificate.get(), key.get());
        X509_sign(certificate.get(), key.get(), EVP_sha256());

        QSslConfiguration configuration = QSslConfiguration::defaultConfiguration();
        configuration.setLocalCertificate(QSslCertificate(der(i2d_X509, certificate.get()), QSsl::Der));
        configuration.setPrivateKey(QSslKey(der(i2d_PrivateKey, key.get()), QSsl::Ec, QSsl::Der));
        configuration.setPeerVerifyMode(QSslSocket::VerifyNone);
        return configuration;
    }

    QSslServer server_;
};
