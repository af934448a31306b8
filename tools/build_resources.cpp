// build-resources SOURCE TARGET: lays out the resources as the programs read them.
// Files are copied, the texts become one table a language, the schema becomes the first database.

#include <sqlite3.h>

#include <QDir>
#include <QDirIterator>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRegularExpression>
#include <cstdio>

namespace {

struct Language {
    QString code;
    QString table;
};

const QList<Language> languages = {{"en", "en"},    {"ru", "ru"}, {"es", "es"},   {"it", "it"},
                                   {"fr", "fr"},    {"pt", "pt"}, {"de", "de"},   {"ja", "ja"},
                                   {"nl", "nl-NL"}, {"ar", "ar"}, {"tr", "tr-TR"}};

class Builder {
public:
    Builder(const QString& source, const QString& target) : source_(source), target_(target) {}

    bool build() {
        target_.removeRecursively();
        for (const char* folder : {"config", "data", "images", "pages"}) copyFolder(folder);
        writeTextTables();
        makeDatabase();
        return !failed_;
    }

private:
    void copyFolder(const QString& folder) {
        for (QDirIterator files(source_.filePath(folder), QDir::Files); files.hasNext();) {
            const QString path = files.next();
            const QByteArray content = read(path);
            if (path.endsWith(".json")) parse(path, content);
            write(source_.relativeFilePath(path), content);
        }
    }

    void writeTextTables() {
        for (const QFileInfo& area : QDir(source_.filePath("texts")).entryInfoList({"*.json"}, QDir::Files))
            readTexts(area.filePath());
        for (const Language& language : languages)
            write("texts/" + language.table + ".lproj.json",
                  QJsonDocument(tables_[language.code]).toJson(QJsonDocument::Compact));
    }

    void readTexts(const QString& path) {
        const QByteArray content = read(path);
        const QJsonObject keys = parse(path, content).object();
        claimKeys(path, content);
        for (auto key = keys.begin(); key != keys.end(); ++key) addTexts(path, key.key(), key->toObject());
    }

    // Looks at the source, since parsing silently keeps one of two equal keys.
    void claimKeys(const QString& path, const QString& content) {
        static const QRegularExpression keyPattern(R"re("([^"\\]+)"\s*:\s*\{)re");
        for (const QRegularExpressionMatch& match : keyPattern.globalMatch(content)) {
            const QString key = match.captured(1);
            if (fileOfKey_.contains(key)) fail(path, key + " is already in " + fileOfKey_[key]);
            fileOfKey_[key] = QFileInfo(path).fileName();
        }
    }

    void addTexts(const QString& path, const QString& key, QJsonObject texts) {
        for (const Language& language : languages) {
            const QJsonValue text = texts.take(language.code);
            if (!text.isString()) fail(path, key + " has no text for \"" + language.code + '"');
            tables_[language.code].insert(key, text);
        }
        for (const QString& code : texts.keys()) fail(path, key + " has the unknown language \"" + code + '"');
    }

    void makeDatabase() {
        const QString schema = source_.filePath("data/schema.sql");
        if (!QFile::exists(schema)) return;
        target_.mkpath(target_.absoluteFilePath("data"));
        sqlite3* database = nullptr;
        const QByteArray statements = "PRAGMA synchronous = OFF;" + read(schema);
        if (sqlite3_open(qPrintable(target_.filePath("data/base.sqlite")), &database) != SQLITE_OK ||
            sqlite3_exec(database, statements, nullptr, nullptr, nullptr) != SQLITE_OK)
            fail(schema, sqlite3_errmsg(database));
        sqlite3_close(database);
    }

    QJsonDocument parse(const QString& path, const QByteArray& content) {
        QJsonParseError error;
        const QJsonDocument document = QJsonDocument::fromJson(content, &error);
        if (error.error != QJsonParseError::NoError)
            fail(path + ':' + QString::number(content.left(error.offset).count('\n') + 1), error.errorString());
        return document;
    }

    QByteArray read(const QString& path) {
        QFile file(path);
        if (file.open(QFile::ReadOnly)) return file.readAll();
        fail(path, file.errorString());
        return {};
    }

    void write(const QString& name, const QByteArray& content) {
        QFile file(target_.absoluteFilePath(name));
        target_.mkpath(QFileInfo(file).path());
        if (!file.open(QFile::WriteOnly) || file.write(content) != content.size() || !file.flush())
            fail(file.fileName(), file.errorString());
    }

    void fail(const QString& place, const QString& message) {
        std::fprintf(stderr, "%s: error: %s\n", qPrintable(place), qPrintable(message));
        failed_ = true;
    }

    QDir source_;
    QDir target_;
    QHash<QString, QJsonObject> tables_;
    QHash<QString, QString> fileOfKey_;
    bool failed_ = false;
};

}  // namespace

int main(int argc, char** argv) {
    if (argc == 3 && *argv[2]) return Builder(argv[1], argv[2]).build() ? 0 : 1;
    std::fputs("Usage: build-resources SOURCE TARGET\n", stderr);
    return 2;
}
