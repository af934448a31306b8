/*
 * Lists the shipped files by name and answers each lookup from that list, not from a path put
 * together from the name asked for. The readers of data, text and JSON all go through path(), and
 * image() looks up several names there. Replacing or hiding a file changes the list alone, so the
 * shipped files stay as they are.
 */
#include "platform/store/resources.h"

#include <QCoreApplication>
#include <QDirIterator>
#include <QTemporaryDir>

#include "platform/core/per_app.h"
#include "platform/core/shared.h"
#include "platform/device/device.h"
#include "platform/store/whole_file.h"

namespace {

using Paths = QHash<QString, QString>;

// Names are only ever looked up in this list, so none can lead out of the folders. The settings are not in it:
// a link from outside may name a resource to show.
Paths shippedFiles() {
    Paths paths;
    // All four folders share one space of names: of two files with the same name, the one from the
    // later folder counts.
    for (const char* kind : {"data", "images", "pages", "texts"})
        for (QDirIterator files(Resources::folder() + '/' + kind, QDir::Files); files.hasNext();) {
            const QFileInfo file = files.nextFileInfo();
            paths.insert(file.fileName(), file.filePath());
        }
    return paths;
}

struct Catalog {
    Shared<Paths> paths{shippedFiles()};
};

PerApp<Catalog> catalog;
PerApp<QTemporaryDir> replacements;

}  // namespace

bool Resources::exists(const QString& name, const QString& type) {
    return !path(name, type).isEmpty();
}

QString Resources::path(const QString& name, const QString& type) {
    return catalog->paths.get().value(type.isEmpty() ? name : name + '.' + type);
}

QByteArray Resources::data(const QString& name, const QString& type) {
    return WholeFile::read(path(name, type));
}

QString Resources::text(const QString& name, const QString& type) {
    return QString::fromUtf8(data(name, type));
}

Json Resources::json(const QString& name, const QString& type) {
    return Json::parse(data(name, type));
}

Resources::ImageFile Resources::image(const QString& name) {
    static const QRegularExpression parts(R"(\A(.*?)(@2x)?(?:\.(png|jpe?g|gif|svg))?\z)");
    const QRegularExpressionMatch match = parts.match(name);
    const QString stem = match.captured(1);
    const QString type = match.hasCaptured(3) ? match.captured(3) : "png";

    const ImageFile single{path(stem, type), 1};
    const ImageFile twin{path(stem + "@2x", type), 2};
    // With both bitmaps there, a scale of 2 takes the twin and a scale of 1 the single one, unless
    // the name itself asks for "@2x".
    if (twin && (!single || match.hasCaptured(2) || Device::current().drawingScale() > 1.5)) return twin;
    return single ? single : ImageFile{path(stem, "svg"), 1};
}

Json Resources::strings(const QString& language) {
    return json(language);
}

QString Resources::folder() {
    // The settings are read before the application object exists.
    const QString program = qApp ? QCoreApplication::applicationFilePath() : QFile::symLinkTarget("/proc/self/exe");
    return QFileInfo(program).path() + "/resources";
}

void Resources::replace(const QString& fileName, const QByteArray& content) {
    const QString file = replacements->filePath(fileName);
    // Written first, so that the list doesn't name a file that isn't there yet.
    if (!WholeFile::write(file, content)) qFatal("Cannot write %s", qPrintable(file));
    catalog->paths.change([&](Paths& paths) { paths.insert(fileName, file); });
}

void Resources::hide(const QString& fileName) {
    catalog->paths.change([&](Paths& paths) { paths.remove(fileName); });
}
