#include "platform/store/memory_cache.h"

#include "platform/core/clock.h"
#include "platform/core/per_app.h"

namespace {

PerApp<MemoryCache> sharedCache;

}  // namespace

MemoryCache& MemoryCache::shared() {
    return *sharedCache;
}

Json MemoryCache::get(const QString& key) const {
    return find(key).value;
}

bool MemoryCache::has(const QString& key) const {
    return date(key).has_value();
}

QStringList MemoryCache::keys() const {
    const std::lock_guard lock(mutex_);
    return entries_.keys();
}

std::optional<double> MemoryCache::date(const QString& key) const {
    return find(key).date;
}

void MemoryCache::set(const QString& key, const Json& value) {
    if (value.isAbsent()) return remove(key);
    const std::lock_guard lock(mutex_);
    entries_[key] = {value, Clock::now()};
}

void MemoryCache::remove(const QString& key) {
    const std::lock_guard lock(mutex_);
    entries_.remove(key);
}

void MemoryCache::removeOlderThan(double date) {
    const std::lock_guard lock(mutex_);
    entries_.removeIf([date](QHash<QString, Entry>::iterator entry) { return entry->date < date; });
}

void MemoryCache::clear() {
    const std::lock_guard lock(mutex_);
    entries_.clear();
}

MemoryCache::Entry MemoryCache::find(const QString& key) const {
    const std::lock_guard lock(mutex_);
    return entries_.value(key);
}
