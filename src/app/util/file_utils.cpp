/*
 * Reads and writes UTF-8 texts directly in the documents folder. Both ways get their path from
 * documentPath(), whose empty answer means a refused name.
 */
#include "app/util/file_utils.h"

#include <QFileInfo>

#include "app/core/i_context.h"
#include "platform/store/folders.h"
#include "platform/store/whole_file.h"

qint64 FileUtils::getFileSize(const QString& path) {
    return QFileInfo(path).size();
}

QString FileUtils::documentPath(const QString& fileName) {
    // A slash or a dot name could lead to another folder.
    if (fileName.isEmpty() || fileName == "." || fileName == ".." || fileName.contains('/')) return "";
    return Folders::documents() + '/' + fileName;
}

bool FileUtils::writeTextToDocument(const QString& text, const QString& fileName) {
    const QString path = documentPath(fileName);
    return !path.isEmpty() && WholeFile::write(path, text.toUtf8());
}

std::optional<QString> FileUtils::readTextFromDocument(const QString& fileName) {
    const QString path = documentPath(fileName);
    IContext::debugLog("get content from file:" + path);
    // A refused name ends here too, since its empty path is no file.
    if (!QFileInfo(path).isFile()) return std::nullopt;
    return QString::fromUtf8(WholeFile::read(path));
}
