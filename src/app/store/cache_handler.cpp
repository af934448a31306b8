/*
 * Holds the database and the key-value caches that outlast a run, and moves brands and banners
 * between them and the session. Construction puts the shipped database in the documents folder if
 * there is none yet. dropTextsAndPrices and cleanOldData then remove what has gone stale, the
 * first by kind and the second by age.
 */
#include "app/store/cache_handler.h"

#include <QFileInfo>

#include "analytics/recommend_tracker.h"
#include "app/core/app_session.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "platform/queues/clock.h"
#include "platform/store/folders.h"
#include "platform/store/memory_cache.h"
#include "platform/store/resources.h"

namespace {

constexpr auto databaseName = "base.sqlite";
constexpr auto fileStoreName = "fileStore";
constexpr auto dayStoreName = "dayStore";
constexpr auto brandsKey = "brandsLocal";
constexpr auto warehouseBannersKey = "directHouseBanners";

// Answers its path, also when the copy fails: the statements then fail one by one.
QString installDatabase() {
    const QString path = Folders::documents() + '/' + databaseName;
    // The size is 0 for a missing file too, so an empty database counts as none.
    if (QFileInfo(path).size() > 0) return path;
    CrashHandler::log("database file not exist try to copy it");
    if (!Database::copyFirst(Resources::path(databaseName), path))
        CrashHandler::log("can't copy base.sqlite to the documents");
    return path;
}

void trim(const DiskCache& cache, int days) {
    const QDateTime cutOff = Clock::date().addDays(-days);
    IContext::debugLog("trim date in date:" + cutOff.toString(Qt::ISODate));
    cache.removeOlderThan(double(cutOff.toSecsSinceEpoch()));
}

AppSession& session() {
    return *IContext::getCtx()->session;
}

}  // namespace

// The order of the members matters: installDatabase has to put the file in place before
// mainDBQueue is given its path.
CacheHandler::CacheHandler()
    : fileStore(fileStoreName),
      dayStore(dayStoreName),
      dbPath(installDatabase()),
      mainDBQueue(dbPath, Resources::path(databaseName)) {}

void CacheHandler::saveBrandDatas(const Json& reply) const {
    save(brandsKey, reply);
}

void CacheHandler::saveWarehouseBanner() const {
    save(warehouseBannersKey, session().directHouseBanners);
}

void CacheHandler::loadWarehouseBanner() const {
    session().directHouseBanners = get(warehouseBannersKey);
}

void CacheHandler::restoreOnStartup() const {
    const Json saved = get(brandsKey);
    session().brands = (saved.isAbsent() ? Resources::json("brands") : saved)["result"];
}

void CacheHandler::dropTextsAndPrices() const {
    MemoryCache::shared().clear();
    dayStore.clear();
    DiskCache().remove(homeDataKey);
    for (const char* key : {snapUpsKey, warehouseBannersKey}) fileStore.remove(key);
    // The session's copy goes as well, or the next saveWarehouseBanner would write the old banners
    // back.
    session().directHouseBanners = {};
    RecommendTracker::sharedInstance()->cleanRecommends();
}

void CacheHandler::cleanOldData() const {
    trim(DiskCache(), 7);
    trim(dayStore, 1);
}

// AppUtils::cleanCache spares only the folders named here, so a further store in the caches folder
// has to be added or it is deleted with the rest.
bool CacheHandler::isStoreFolder(const QString& name) {
    return name == fileStoreName || name == dayStoreName || name == QFileInfo(DiskCache().folder()).fileName();
}
