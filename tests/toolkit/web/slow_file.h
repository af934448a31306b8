#pragma once

#include <QTcpServer>
#include <QTcpSocket>

// A server of one file, which stops in the middle until it is told to finish.
class SlowFile {
public:
    SlowFile() {
        QObject::connect(&server_, &QTcpServer::newConnection, [this] {
            // The engine may open more of them than it uses.
            QTcpSocket* socket = server_.nextPendingConnection();
            QObject::connect(socket, &QTcpSocket::readyRead, [this, socket] {
                socket_ = socket;
                socket_->readAll();
                socket_->write("HTTP/1.1 200 OK\r\nContent-Type: application/zip\r\nContent-Length: 4\r\n\r\nPK");
            });
        });
        server_.listen(QHostAddress::LocalHost);
    }

    QString address() const { return QString("http://127.0.0.1:%1/slip.zip").arg(server_.serverPort()); }
    void finish() { socket_->write("PK"); }

private:
    QTcpServer server_;
    QTcpSocket* socket_ = nullptr;
};
