/*
 * Guards one hash with one mutex, held for a single access at a time, so two calls in a row are
 * not one step.
 */
#include "platform/store/memory_cache.h"

#include "platform/core/per_app.h"

namespace {

PerApp<MemoryCache> sharedCache;

}  // namespace

MemoryCache& MemoryCache::shared() {
    return *sharedCache;
}

Json MemoryCache::get(const QString& key) const {
    const std::lock_guard lock(mutex_);
    return entries_.value(key);
}

bool MemoryCache::has(const QString& key) const {
    return !get(key).isAbsent();
}

QStringList MemoryCache::keys() const {
    const std::lock_guard lock(mutex_);
    return entries_.keys();
}

void MemoryCache::set(const QString& key, const Json& value) {
    // Before the lock, as remove() takes the same mutex, which a thread can't lock twice.
    if (value.isAbsent()) return remove(key);
    const std::lock_guard lock(mutex_);
    entries_[key] = value;
}

void MemoryCache::remove(const QString& key) {
    const std::lock_guard lock(mutex_);
    entries_.remove(key);
}

void MemoryCache::clear() {
    const std::lock_guard lock(mutex_);
    entries_.clear();
}
