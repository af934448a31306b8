#include "platform/store/folders.h"

#include <QDir>
#include <QStandardPaths>

#include "platform/core/shared.h"

namespace {

Shared<QString>& chosenRoot() {
    static Shared<QString> root;
    return root;
}

QString folder(QStandardPaths::StandardLocation place, const QString& name) {
    const QString root = chosenRoot();
    // With a home of "/", "$HOME/data" begins with two slashes: an address takes what follows those for a host.
    const QString upper = QDir::cleanPath(root.isEmpty() ? QStandardPaths::writableLocation(place) : root);
    const QString path = upper + '/' + name;
    QDir().mkpath(path);
    // Whoever may write to the upper one could put a folder of his own in the place of this one.
    for (const QString& each : {upper, path})
        QFile::setPermissions(each, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    return path;
}

}  // namespace

QString Folders::documents() {
    return folder(QStandardPaths::AppDataLocation, "documents");
}

QString Folders::caches() {
    return folder(QStandardPaths::CacheLocation, "caches");
}

QString Folders::temporary() {
    return folder(QStandardPaths::CacheLocation, "temporary");
}

QString Folders::settings() {
    return folder(QStandardPaths::AppDataLocation, "settings");
}

QString Folders::running() {
    return folder(QStandardPaths::AppDataLocation, "running");
}

void Folders::clear() {
    for (const QString& path : {documents(), caches(), temporary(), settings()}) QDir(path).removeRecursively();
}

void Folders::clearTemporary() {
    QDir(temporary()).removeRecursively();
}

void Folders::setRoot(const QString& root) {
    chosenRoot() = root;
}
