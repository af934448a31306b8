#pragma once

#include <QHash>
#include <optional>

#include "platform/core/json.h"
#include "platform/core/shared.h"

// Values by key for one run. Dates are seconds since 1970. Any thread.
class MemoryCache {
public:
    static MemoryCache& shared();

    Json get(const QString& key) const;
    bool has(const QString& key) const;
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
        double date = 0;
    };
    using Entries = QHash<QString, Entry>;

    Shared<Entries> entries_;
};
