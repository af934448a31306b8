/*
 * Holds the settings as one JSON dictionary in memory and mirrors it in a file that is written
 * anew when its text changes. The static methods go through one DefaultsFile, whose mutex covers
 * both the change in memory and the write, so that the file cannot fall behind a later change.
 */
#include "platform/store/user_defaults.h"

#include <fcntl.h>
#include <unistd.h>

#include <QFile>

#include "platform/core/journal.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/store/folders.h"
#include "platform/store/whole_file.h"

namespace {

class DefaultsFile {
public:
    DefaultsFile() {
        if (!values_.isDict()) WholeFile::putAside(path_);
    }

    Json values() {
        const std::lock_guard lock(mutex_);
        return values_;
    }

    bool set(const QString& key, const Json& value) {
        const std::lock_guard lock(mutex_);
        const QByteArray text = values_.set(key, value).serialize();
        // Equal text costs no write. After a failed write onDisk_ still holds the former text, so
        // the next call tries again, even with the same value.
        if (text != onDisk_ && !WholeFile::write(path_, text)) return false;
        onDisk_ = text;
        return true;
    }

private:
    // The order of these members matters: onDisk_ is read from path_, and values_ is parsed from
    // onDisk_.
    const QString path_ = Folders::settings() + "/defaults.json";
    std::mutex mutex_;
    QByteArray onDisk_ = WholeFile::read(path_);
    Json values_ = Json::parse(onDisk_);
};

PerApp<DefaultsFile> file;

}  // namespace

Json UserDefaults::get(const QString& key) {
    const Json value = file->values()[key];
    // The device's languages are answered but not stored, so keys() does not list them.
    if (value.isAbsent() && key == "AppleLanguages") return QStringList(Device::current().languages);
    return value;
}

bool UserDefaults::set(const QString& key, const Json& value) {
    return file->set(key, value);
}

bool UserDefaults::remove(const QString& key) {
    return set(key, {});
}

// Each change is a new file, whose content is on the disk before it takes the name. The name belongs to the folder.
void UserDefaults::sync() {
    const int folder = open(QFile::encodeName(Folders::settings()), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0) return;
    fsync(folder);
    close(folder);
}

QStringList UserDefaults::keys() {
    return file->values().keys();
}
