#pragma once

#include <QByteArray>
#include <QString>
#include <optional>

// Files that are read and written in one piece. Any thread.
class WholeFile {
public:
    // Empty when it is missing or cannot be read.
    static QByteArray read(const QString& path);
    // All or nothing: when the disk refuses, the former file stays, the reason is logged and the answer is no.
    // `date` (seconds since 1970) becomes the time of its last change.
    static bool write(const QString& path, const QByteArray& bytes, std::optional<double> date = {});
    // Renames a damaged file, which the next write would destroy: something of it may still be rescued by hand.
    static void putAside(const QString& path);
};
