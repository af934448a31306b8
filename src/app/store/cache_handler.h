#pragma once

#include "platform/store/database.h"
#include "platform/store/disk_cache.h"

// Where the app keeps things between runs: the database and two caches. The stores serve any thread.
class CacheHandler : public Counted {
public:
    CacheHandler();

    // The file store.
    Json get(const QString& key) const { return fileStore.get(key); }
    Json getVal(const QString& key) const { return get(key); }
    void save(const QString& key, const Json& value) const { fileStore.set(key, value); }

    void saveBrandDatas(const Json& reply) const;
    // Between the session and the file store.
    void saveWarehouseBanner() const;
    void loadWarehouseBanner() const;
    // Gives the session its brands: the saved ones, else those shipped.
    void restoreOnStartup() const;

    // All that is kept in one language or currency. It goes at a change of either.
    void dropTextsAndPrices() const;
    // Keeps a week of the shared cache and a day of the day store.
    void cleanOldData() const;
    // Whether a folder of the caches folder is one of the key-value caches.
    static bool isStoreFolder(const QString& name);

    // In the shared cache and in the file store.
    static constexpr auto homeDataKey = "indexData", snapUpsKey = "rudiroContent";

    // Kept until overwritten.
    const DiskCache fileStore;
    const DiskCache dayStore;
    const QString dbPath;
    Database mainDBQueue;
};
