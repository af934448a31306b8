#pragma once

#include <QString>
#include <optional>

class FileUtils {
public:
    // 0 when there is no such file.
    static qint64 getFileSize(const QString& path);

    // The path of a file directly in the documents folder; "" for anything but one plain file name.
    static QString documentPath(const QString& fileName);
    // No when it could not be written.
    static bool writeTextToDocument(const QString& text, const QString& fileName);
    static std::optional<QString> readTextFromDocument(const QString& fileName);
};
