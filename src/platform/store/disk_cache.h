#pragma once

#include <optional>

#include "platform/json/json.h"

// Values by key in one folder of the caches folder. Caches of one name are the same cache.
// Dates are seconds since 1970. Any thread.
class DiskCache {
public:
    explicit DiskCache(const QString& name = "shared");

    Json get(const QString& key) const;
    // For entries that are no Json, such as pictures. Empty when there is none.
    QByteArray data(const QString& key) const;
    bool has(const QString& key) const;
    // In bytes; 0 when there is none.
    qint64 size(const QString& key) const;
    // When the entry was set. Nothing for one from the future: the device's clock was ahead then.
    std::optional<double> date(const QString& key) const;

    // No when the disk refused; the former entry is then still there. An absent value removes the key.
    bool set(const QString& key, const Json& value) const;
    bool setData(const QString& key, const QByteArray& data) const;
    void remove(const QString& key) const;
    void removeOlderThan(double date) const;
    void clear() const;

    QString folder() const;

private:
    QString path(const QString& key) const;

    QString name_;
};
