/*
 * Makes paths with random names and copies files to them.
 */
#include "platform/device/media_files.h"

#include <QDir>
#include <QUuid>

QString MediaFiles::newPath(const QString& folder, const QString& ending) {
    return QDir(folder).filePath(QUuid::createUuid().toString(QUuid::Id128) + "." + ending);
}

QString MediaFiles::copy(const QString& file, const QString& folder) {
    const QString path = newPath(folder, QFileInfo(file).suffix());
    if (!QDir().mkpath(folder) || !QFile::copy(file, path)) return {};
    // `QFile::copy` carries the permissions over, so the copy of a read-only file would be
    // read-only too.
    QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner);
    return path;
}
