/*
 * Removes the file when the object dies; a path without a file passes silently.
 */
#include "platform/store/temporary_file.h"

#include <QFile>

#include "platform/core/journal.h"

TemporaryFile::~TemporaryFile() {
    if (QFile::exists(path) && !QFile::remove(path)) log("A temporary file could not be deleted: " + path);
}
