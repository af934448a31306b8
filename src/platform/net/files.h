#pragma once

#include "platform/net/http.h"

// Files from the net.
class Files {
public:
    // The name under which download() stores it; empty when the address names no plain file.
    static QString nameOf(const QString& url);
    // Stores the file in `folder` under the last path component of its address, whole or not at all.
    // One of the two callbacks comes, on the main thread.
    static HttpCall download(const QString& url, const QString& folder, Callback<void(const QString& path)> done,
                             Callback<void(const QString& error)> failed = {});
};
