/*
 * Runs the build-resources program on a small source folder and checks what it makes or complains
 * about. Everything lives in a temporary directory, with source/ as input and built/ as output.
 * SetUp() writes a basic set of files, each test adds its own through write(), and build() then
 * starts the program and returns its complaint.
 */
#include <sqlite3.h>

#include <QDir>
#include <QProcess>
#include <QTemporaryDir>

#include "platform/store/resources.h"
#include "tests/support/printers.h"

namespace {

class BuildResources : public testing::Test {
protected:
    // Each text is the code of its language.
    void SetUp() override {
        write("config/hosts.json", "{}");
        write("data/categories.json", "[]");
    }

    // Leaving out one language gives a table that the build must refuse.
    static QByteArray textsFile(const char* key, const char* without = "") {
        Json texts;
        for (const char* code : {"en", "ru", "es", "it", "fr", "pt", "de", "ja", "nl", "ar", "tr"})
            texts.set(code, code);
        return Json{{key, texts.remove(without)}}.serialize(true);
    }

    // Makes the folders on the way and replaces a file that is already there.
    void write(const QString& name, const QByteArray& content) {
        QFile file(root.filePath("source/" + name));
        QDir().mkpath(QFileInfo(file).path());
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(content);
    }

    // The complaints of a failed build, else "".
    std::string build() {
        QProcess tool;
        tool.start(QFileInfo(Resources::folder()).path() + "/build-resources", {root.filePath("source"), built("")});
        // False when the program could not be started or did not end in time, so exitCode() is
        // read only after a finished run.
        if (!tool.waitForFinished()) return "did not run";
        return tool.exitCode() == 0 ? "" : "failed: " + tool.readAllStandardError().toStdString();
    }

    QString built(const QString& name) const { return root.filePath("built/" + name); }

    QTemporaryDir root;
};

TEST_F(BuildResources, MakesTablesAndDatabaseAndForgetsRemovedFiles) {
    write("texts/a.json", textsFile("A.ONE"));
    write("texts/b.json", textsFile("B.TWO"));
    write("data/schema.sql", "CREATE TABLE cart (id); CREATE TABLE history (id);");
    write("images/home/old.svg", "<svg/>");
    ASSERT_EQ(build(), "");
    // Pictures lose their subfolder: images/home/old.svg becomes images/old.svg.
    EXPECT_TRUE(QFile::exists(built("images/old.svg")));
    QFile::remove(root.filePath("source/images/home/old.svg"));
    ASSERT_EQ(build(), "");
    EXPECT_FALSE(QFile::exists(built("images/old.svg")));

    QFile table(built("texts/tr-TR.lproj.json"));
    ASSERT_TRUE(table.open(QFile::ReadOnly));
    EXPECT_EQ(Json::parse(table.readAll()), Json({{"A.ONE", "tr"}, {"B.TWO", "tr"}}));

    sqlite3* database = nullptr;
    sqlite3_open(qPrintable(built("data/base.sqlite")), &database);
    // history is made by the second statement of the schema, so this fails if only the first was
    // carried out.
    EXPECT_EQ(sqlite3_exec(database, "SELECT id FROM history", nullptr, nullptr, nullptr), SQLITE_OK);
    sqlite3_close(database);
}

TEST_F(BuildResources, AMistakeFailsTheBuildAndIsNamed) {
    // The doubled B is spliced together as text: one copy loses its closing brace, the other its
    // opening one, and a comma joins them. In hosts.json the comma is missing after the second
    // line, but is noticed on the third.
    const std::tuple<const char*, QByteArray, const char*> cases[] = {
        {"texts/b.json", textsFile("A.ONE"), "b.json: error: A.ONE is already in a.json"},
        {"texts/b.json", textsFile("B").chopped(1) + ',' + textsFile("B").mid(1), "B is already in b.json"},
        {"texts/b.json", textsFile("B", "ar"), "B has no text for \"ar\""},
        {"texts/b.json", textsFile("B").replace("\"ja\":", "\"jp\":"), "unknown language \"jp\""},
        {"config/hosts.json", "{\n\"a\": 1\n\"b\": 2}", "hosts.json:3: error"},
        {"data/schema.sql", "CREATE TABEL cart (id);", "schema.sql: error: near \"TABEL\""},
        {"images/cart/bin.svg", "<svg/>", "bin.svg is already images/"},
    };
    // Together with images/cart/bin.svg this would give two pictures of one name in the same
    // folder.
    write("images/home/bin.svg", "<svg/>");
    write("texts/a.json", textsFile("A.ONE"));
    for (const auto& [file, content, complaint] : cases) {
        write(file, content);
        EXPECT_THAT(build(), testing::HasSubstr(complaint));
        // A mistake left in place would also fail the cases after it.
        QFile::remove(root.filePath("source/") + file);
    }
}

}  // namespace
