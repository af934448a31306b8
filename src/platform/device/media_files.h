#pragma once

#include <QString>

// Names and copies for pictures and films, so that none ever replaces another. Any thread.
class MediaFiles {
public:
    static QString newPath(const QString& folder, const QString& ending);
    // The path of a writable copy, or an empty text.
    static QString copy(const QString& file, const QString& folder);
};
