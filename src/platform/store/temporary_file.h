#pragma once

#include "platform/core/ref.h"

// A file that the app has made for a while, such as its copy of a film: deleted with its last holder. Any thread.
class TemporaryFile : public Counted {
public:
    // Empty when the file could not be made.
    explicit TemporaryFile(const QString& path) : path(path) {}
    ~TemporaryFile() override;

    const QString path;
};
