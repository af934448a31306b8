// build-resources SOURCE TARGET: lays out the resources as the programs read them.
// Files are copied, the texts become one table a language, the categories two trees a language and a table of
// pictures, the schema becomes the first database.

#include <sqlite3.h>

#include <QDir>
#include <QDirIterator>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRegularExpression>
#include <cstdio>

namespace {

struct Language {
    QString code;
    QString table;
    QString key;
};

const QList<Language> languages = {{"en", "en", "en-GB"}, {"ru", "ru", "ru-RU"},   {"es", "es", "es-ES"},
                                   {"it", "it", "it-IT"}, {"fr", "fr", "fr-FR"},   {"pt", "pt", "pt-BR"},
                                   {"de", "de", "de-DE"}, {"ja", "ja", "jp-JP"},   {"nl", "nl-NL", "nl-NL"},
                                   {"ar", "ar", "ar-AR"}, {"tr", "tr-TR", "tr-TR"}};

constexpr auto categoriesFile = "data/categories.json";

// The smart categories are those that have a picture.
enum class Tree { Whole, Smart };

QString picturePath(const QJsonValue& category, const QString& folder = "icon") {
    return category["picture"].isString() ? folder + '/' + category["picture"].toString() + ".png" : QString();
}

class Builder {
public:
    Builder(const QString& source, const QString& target) : source_(source), target_(target) {}

    bool build() {
        target_.removeRecursively();
        hosts_ = readJson("config/hosts.json").object();
        for (const char* folder : {"config", "data", "images", "pages"}) copyFolder(folder);
        writeTextTables();
        writeCategories();
        makeDatabase();
        return !failed_;
    }

private:
    // The programs ask for a file by its bare name, so the folders below `folder` are laid out as one.
    void copyFolder(const QString& folder) {
        QHash<QString, QString> pathOfName;
        for (QDirIterator files(source_.filePath(folder), QDir::Files, QDirIterator::Subdirectories);
             files.hasNext();) {
            const QString path = files.next();
            const QString name = files.fileName();
            if (pathOfName.contains(name)) fail(path, name + " is already " + pathOfName[name]);
            pathOfName[name] = source_.relativeFilePath(path);
            QByteArray content = read(path);
            if (path.endsWith(".json")) {
                content = withHosts(content);
                parse(path, content);
            }
            write(folder + '/' + name, content);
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
        const QJsonObject keys = parse(path, withHosts(content)).object();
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

    void writeCategories() {
        const QJsonArray roots = readJson(categoriesFile).array();
        for (const Language& language : languages) {
            writeReply("data/cate_filter_" + language.key + ".json", records(roots, language, Tree::Whole));
            writeReply("data/Cate-" + language.key + ".json", records(roots, language, Tree::Smart));
        }
        QJsonObject pictures;
        collectPictures(roots, pictures);
        write("data/cateImgs.json", withHosts(QJsonDocument(pictures).toJson(QJsonDocument::Compact)));
    }

    QJsonArray records(const QJsonArray& categories, const Language& language, Tree tree, bool isTop = true) {
        QJsonArray result;
        for (const QJsonValue& category : categories) {
            const QString id = QString::number(category["id"].toInt());
            const QJsonValue name = category["name"][language.code];
            if (!name.isString()) fail(source_.filePath(categoriesFile), id + " has no name for " + language.code);
            QJsonObject record{{"i", id}, {"n", name}};
            if (tree == Tree::Smart) {
                if (picturePath(category).isEmpty()) continue;
                record["m"] = picturePath(category, isTop ? "tile" : "icon");
            }
            if (category["children"].isArray())
                record["c"] = records(category["children"].toArray(), language, tree, false);
            result.append(record);
        }
        return result;
    }

    static void collectPictures(const QJsonArray& categories, QJsonObject& pictures) {
        for (const QJsonValue& category : categories) {
            if (const QString path = picturePath(category); !path.isEmpty())
                pictures[QString::number(category["id"].toInt())] = "https://${images}/thumb/grid/" + path;
            collectPictures(category["children"].toArray(), pictures);
        }
    }

    void writeReply(const QString& name, const QJsonArray& result) {
        write(name, QJsonDocument(QJsonObject{{"code", "00"}, {"result", result}}).toJson(QJsonDocument::Compact));
    }

    // "${images}" stands for that host of the settings.
    QByteArray withHosts(QByteArray content) const {
        for (const QString& key : hosts_.keys())
            content.replace("${" + key.toUtf8() + '}', hosts_[key].toString().toUtf8());
        return content;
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

    QJsonDocument readJson(const QString& name) { return parse(source_.filePath(name), read(source_.filePath(name))); }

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
    QJsonObject hosts_;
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
