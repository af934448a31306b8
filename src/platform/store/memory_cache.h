#pragma once

#include <QHash>
#include <mutex>
#include <optional>

#include "platform/core/json.h"

// Values by key for one run. Dates are seconds since 1970. Any thread.
class MemoryCache {
public:
    static MemoryCache& shared();

    Json get(const QString& key) const;
    bool has(const QString& key) const;
    QStringList keys() const;
    // When the value was set.
    std::optional<double> date(const QString& key) const;

    // An absent value removes the key.
    void set(const QString& key, const Json& value);
    void remove(const QString& key);
    void removeOlderThan(double date);
    void clear();

private:
    struct Entry {
        Json value;
        std::optional<double> date;
    };

    Entry find(const QString& key) const;

    mutable std::mutex mutex_;
    QHash<QString, Entry> entries_;
};
