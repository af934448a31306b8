#pragma once

#include <QSslServer>

#include "tests/support/self_signed.h"

// Speaks https on this machine, with a certificate for the right name that it has signed itself.
class UntrustedServer {
public:
    UntrustedServer() {
        server_.setSslConfiguration(selfSigned({"127.0.0.1"}));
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
    QSslServer server_;
};
