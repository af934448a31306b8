#include <QDirIterator>

#include "toolkit/screens/screen_registry.h"

namespace {

// These are only compared with, or reported as, the name of a screen that is open.
const QStringList neverMadeByName = {"AdyenViewController",         "BannerWebViewController",
                                     "BoletoViewController",        "DirectPaypalECViewController",
                                     "IdealViewController",         "ProdDescWebViewController",
                                     "ProdDetailNewViewController", "SofortViewController",
                                     "WebMoneyViewController",      "WebViewController",
                                     "YandexViewController"};

// The first group of each match in the files of a folder, with the file.
QList<std::pair<QString, QString>> found(const QString& folder, const QStringList& files, const QString& pattern) {
    const QRegularExpression wanted(pattern, QRegularExpression::MultilineOption);
    QList<std::pair<QString, QString>> all;
    for (QDirIterator sources(folder, files, QDir::Files, QDirIterator::Subdirectories); sources.hasNext();) {
        QFile source(sources.next());
        EXPECT_TRUE(source.open(QFile::ReadOnly));
        for (const QRegularExpressionMatch& match : wanted.globalMatch(QString(source.readAll())))
            all.append({match.captured(1), source.fileName()});
    }
    EXPECT_FALSE(all.isEmpty()) << "Run the tests from the project's root.";
    return all;
}

TEST(Names, EachScreenThatTheCodeNamesCanBeMade) {
    for (const auto& [name, file] : found("src", {"*.cpp", "*.h"}, R"re("([A-Z]\w+ViewController)")re"))
        EXPECT_TRUE(isScreenName(name) || neverMadeByName.contains(name))
            << qPrintable(file + " names " + name + ", which no SCREEN() registers");
}

// All folders are linked together, and the linker silently takes the inline members of one for both.
TEST(Names, NoTwoClassesShareOne) {
    QHash<QString, QString> fileOfName;
    for (const char* folder : {"src", "demo"}) {
        for (const auto& [name, file] :
             found(folder, {"*.h"}, R"(^(?:class|struct) (\w+)(?: final)?(?: :[^;]*?)? \{)")) {
            EXPECT_EQ(fileOfName.value(name), "") << qPrintable(name + " is also in " + file);
            fileOfName[name] = file;
        }
    }
}

}  // namespace
