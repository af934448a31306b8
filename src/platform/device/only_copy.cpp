#include "platform/device/only_copy.h"

#include <QLocalSocket>

#include "platform/core/journal.h"
#include "platform/store/folders.h"

namespace {

constexpr int patienceMilliseconds = 10'000;

}  // namespace

OnlyCopy::OnlyCopy() : socket_(Folders::running() + "/socket"), lock_(Folders::running() + "/lock") {
    // However long a copy runs, its lock ends only with its process.
    lock_.setStaleLockTime(0);
    server_.setSocketOptions(QLocalServer::UserAccessOption);
    QObject::connect(&server_, &QLocalServer::newConnection, [this] { accept(); });
}

bool OnlyCopy::claim() {
    if (!lock_.tryLock()) return false;
    QLocalServer::removeServer(socket_);
    if (!server_.listen(socket_)) log("Later starts cannot reach this one: " + server_.errorString());
    return true;
}

bool OnlyCopy::handOver(const LaunchOptions& options) const {
    QLocalSocket socket;
    socket.connectToServer(socket_);
    if (!socket.waitForConnected(patienceMilliseconds)) return false;
    socket.write(Json{{"address", options.address}, {"push", options.push}}.serialize() + '\n');
    return socket.waitForReadyRead(patienceMilliseconds);
}

void OnlyCopy::accept() {
    while (QLocalSocket* socket = server_.nextPendingConnection()) {
        QObject::connect(socket, &QLocalSocket::disconnected, socket, &QObject::deleteLater);
        QObject::connect(socket, &QLocalSocket::readyRead, socket, [this, socket] {
            if (!socket->canReadLine()) return;
            const Json options = Json::parse(socket->readLine());
            socket->write("\n");
            socket->flush();
            onLaterStart({.push = options["push"], .address = options["address"].toText()});
        });
    }
}
