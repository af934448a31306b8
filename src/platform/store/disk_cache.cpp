/*
 * Keeps each entry as one file in the cache's folder, with the file's modification time as the
 * entry's date and nothing but the folder's name held in memory.
 */
#include "platform/store/disk_cache.h"

#include <QCryptographicHash>
#include <QDir>
#include <QDirIterator>

#include "platform/queues/clock.h"
#include "platform/store/folders.h"
#include "platform/store/whole_file.h"

namespace {

// By some seconds each device's clock is put right now and then.
constexpr double usualCorrection = 60;

double dateOf(const QFileInfo& file) {
    return double(file.lastModified().toMSecsSinceEpoch()) / 1000;
}

}  // namespace

DiskCache::DiskCache(const QString& name) : name_(name) {}

Json DiskCache::get(const QString& key) const {
    return Json::parse(data(key));
}

QByteArray DiskCache::data(const QString& key) const {
    return WholeFile::read(path(key));
}

bool DiskCache::has(const QString& key) const {
    return QFile::exists(path(key));
}

qint64 DiskCache::size(const QString& key) const {
    return QFileInfo(path(key)).size();
}

std::optional<double> DiskCache::date(const QString& key) const {
    const QFileInfo file(path(key));
    // A file dated 1000 still counts when the clock says 950, since 1000 is not above 950 + 60; at
    // 930 the limit is 990 and there is no answer.
    if (!file.exists() || dateOf(file) > Clock::now() + usualCorrection) return {};
    return dateOf(file);
}

bool DiskCache::set(const QString& key, const Json& value) const {
    if (!value.isAbsent()) return setData(key, value.serialize());
    remove(key);
    // Success means that the file is gone, also when there was none before.
    return !has(key);
}

bool DiskCache::setData(const QString& key, const QByteArray& data) const {
    // The caches folder may be emptied at any time.
    QDir().mkpath(folder());
    return WholeFile::write(path(key), data, Clock::now());
}

void DiskCache::remove(const QString& key) const {
    QFile::remove(path(key));
}

void DiskCache::removeOlderThan(double date) const {
    // Takes the files directly in the folder, not those in subfolders; one dated exactly `date`
    // stays.
    for (QDirIterator files(folder(), QDir::Files); files.hasNext();)
        if (const QFileInfo file = files.nextFileInfo(); dateOf(file) < date) QFile::remove(file.filePath());
}

void DiskCache::clear() const {
    // A file's date lies below infinity, so the files go while the folder stays.
    removeOlderThan(INFINITY);
}

QString DiskCache::folder() const {
    return Folders::caches() + '/' + name_;
}

QString DiskCache::path(const QString& key) const {
    // The hash gives 64 hex digits for a key of any length, with slashes or without, so the name
    // fits a file; the key cannot be read back from it.
    return folder() + '/' + QCryptographicHash::hash(key.toUtf8(), QCryptographicHash::Sha256).toHex();
}
