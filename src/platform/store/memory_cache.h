#pragma once

#include <QHash>
#include <mutex>

#include "platform/json/json.h"

// Values by key for one run. Any thread.
class MemoryCache {
public:
    static MemoryCache& shared();

    Json get(const QString& key) const;
    bool has(const QString& key) const;
    QStringList keys() const;

    // An absent value removes the key.
    void set(const QString& key, const Json& value);
    void remove(const QString& key);
    void clear();

private:
    mutable std::mutex mutex_;
    QHash<QString, Json> entries_;
};
