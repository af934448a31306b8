#include "platform/store/whole_file.h"

#include <QFile>
#include <QSaveFile>

#include "platform/core/journal.h"

namespace {

bool fill(QSaveFile& file, const QByteArray& bytes, std::optional<double> date) {
    // commit() alone does not notice when the buffered rest finds no room, and would keep the cut file.
    if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size() || !file.flush()) return false;
    if (!date) return true;
    const QDateTime changed = QDateTime::fromMSecsSinceEpoch(std::llround(*date * 1000), Qt::UTC);
    return file.setFileTime(changed, QFileDevice::FileModificationTime);
}

}  // namespace

QByteArray WholeFile::read(const QString& path) {
    QFile file(path);
    return !path.isEmpty() && file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

bool WholeFile::write(const QString& path, const QByteArray& bytes, std::optional<double> date) {
    QSaveFile file(path);
    if (fill(file, bytes, date) && file.commit()) return true;
    // The file itself gives no reason for a write that was cut short.
    const QString reason = qt_error_string();
    log("Could not write " + path + ": " + reason);
    return false;
}

void WholeFile::putAside(const QString& path) {
    if (!QFile::exists(path)) return;
    const QString aside = path + ".damaged";
    QFile::remove(aside);
    if (QFile::rename(path, aside)) log("A damaged file was moved to " + aside);
}
