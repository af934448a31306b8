#pragma once

#include <QImage>

#include "platform/core/callback.h"
#include "platform/store/temporary_file.h"

// The customer's pictures and films; on the desktop, a file dialogue.
class Album {
public:
    enum class Kind { Photo, Film };

    struct Item {
        Kind kind;
        // A copy. Its path is empty when none could be made.
        Ref<TemporaryFile> file;
        // Upright. Null for a film and for a photo that cannot be read.
        QImage original;
        // Below 1 for a large photo: so many pixels of `original` stand for one of the file's.
        double scale = 1;
    };

    // In picking order; none when the customer cancelled or the permission is refused.
    static void pick(Kind kind, int most, const Callback<void(const QList<Item>&)>& completion);
    static void save(const QString& file, const Callback<void(bool saved)>& completion);

    // What the customer picks in the open dialogue, or else in the next one. No files: cancelled.
    static void feed(const QStringList& files);
};
