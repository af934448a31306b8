#pragma once

#include <memory>

#include "platform/core/callback.h"
#include "platform/store/sql.h"

class ServiceThread;

// One SQLite file with a thread of its own. Blocks run there one at a time while their caller waits; a block called
// inside a block runs at once. Notifications posted in a block are delivered after it, on the caller's thread.
class Database {
public:
    // When the file cannot be opened, every statement fails and says why. A damaged one is put aside, and a copy of
    // `first` takes its place.
    explicit Database(const QString& path, const QString& first = {});
    ~Database();

    // Copies the first database to `path` unless there is a file already. Answers whether one is there afterwards.
    static bool copyFirst(const QString& source, const QString& path);

    void run(Callback<void(Sql&)> block);
    // All or nothing: undone, with its notifications, when one of its statements fails or the block calls
    // sql.rollBack(). Answers whether it holds.
    bool transaction(Callback<void(Sql&)> block);

private:
    std::unique_ptr<Sql> sql_;
    std::unique_ptr<ServiceThread> thread_;
};
