#include "platform/device/only_copy.h"

#include <sys/file.h>

#include <QCryptographicHash>
#include <QDeadlineTimer>
#include <QLocalSocket>
#include <QThread>

#include "platform/core/journal.h"
#include "platform/store/folders.h"

namespace {

constexpr int answerMilliseconds = 10'000;
// For a copy that has its lock, but not yet its socket.
constexpr int startMilliseconds = 1000;

bool connectTo(const QString& name, QLocalSocket& socket, int patience) {
    for (const QDeadlineTimer end(patience);; QThread::msleep(10)) {
        socket.connectToServer(name);
        if (socket.waitForConnected()) return true;
        if (end.hasExpired()) return false;
    }
}

// Short enough for any folder.
QString nameOf(const QString& path) {
    return QCryptographicHash::hash(path.toUtf8(), QCryptographicHash::Sha256).toHex();
}

}  // namespace

OnlyCopy::OnlyCopy() : socket_(Folders::running() + "/socket"), lock_(Folders::running() + "/lock") {
    name_.setSocketOptions(QLocalServer::AbstractNamespaceOption);
    // The socket's folder keeps other users out. With access options of its own it needs room for a temporary folder,
    // which a full disk does not have.
    QObject::connect(&server_, &QLocalServer::newConnection, [this] { accept(); });
}

bool OnlyCopy::claim(int patienceMilliseconds) {
    for (const QDeadlineTimer end(patienceMilliseconds); isOtherRunning(); QThread::msleep(10))
        if (end.hasExpired()) return false;
    QLocalServer::removeServer(socket_);
    if (!server_.listen(socket_)) log("Later starts cannot reach this one: " + server_.errorString());
    return true;
}

// The lock is the system's, on the open file: it ends with its process, whatever the file holds.
bool OnlyCopy::isOtherRunning() {
    if (lock_.isOpen() || lock_.open(QFile::ReadWrite) || lock_.open(QFile::ReadOnly)) {
        if (flock(lock_.handle(), LOCK_EX | LOCK_NB) == 0) return false;
        if (errno == EWOULDBLOCK) return true;
    }
    // Of two starts at the same moment only one gets this name. It ends with its process, too.
    if (!name_.isListening() && !name_.listen(nameOf(socket_)) &&
        name_.serverError() == QAbstractSocket::AddressInUseError)
        return true;
    // A copy in another container has not taken it here, but answers.
    QLocalSocket socket;
    return connectTo(socket_, socket, 0);
}

bool OnlyCopy::handOver(const LaunchOptions& options) const {
    QLocalSocket socket;
    if (!connectTo(socket_, socket, startMilliseconds)) return false;
    socket.write(Json{{"address", options.address}, {"push", options.push}}.serialize() + '\n');
    return socket.waitForReadyRead(answerMilliseconds);
}

void OnlyCopy::accept() {
    while (QLocalSocket* socket = server_.nextPendingConnection()) {
        QObject::connect(socket, &QLocalSocket::disconnected, socket, &QObject::deleteLater);
        QObject::connect(socket, &QLocalSocket::readyRead, socket, [this, socket] {
            if (!onLaterStart || !socket->canReadLine()) return;
            const Json options = Json::parse(socket->readLine());
            socket->write("\n");
            socket->flush();
            onLaterStart({.push = options["push"], .address = options["address"].toText()});
        });
    }
}
