/*
 * Reads each .cpp and .h file below src as text and checks that the quoted literals ending in
 * ViewController are names the screen registry knows or stand in the list of exceptions.
 */
#include <QDirIterator>

#include "toolkit/view/screen_registry.h"

namespace {

// These are only compared with, or reported as, the name of a screen that is open.
const QStringList neverMadeByName = {"AdyenViewController",         "BannerWebViewController",
                                     "BoletoViewController",        "DirectPaypalECViewController",
                                     "IdealViewController",         "ProdDescWebViewController",
                                     "ProdDetailNewViewController", "SofortViewController",
                                     "WebMoneyViewController",      "WebViewController",
                                     "YandexViewController"};

TEST(ScreenNames, EachOneInTheCodeCanBeMade) {
    // Something has to stand before the ending, so a plain "ViewController" is not taken.
    static const QRegularExpression name(R"re("([A-Z]\w+ViewController)")re");
    int found = 0;
    for (QDirIterator sources("src", {"*.cpp", "*.h"}, QDir::Files, QDirIterator::Subdirectories); sources.hasNext();) {
        QFile source(sources.next());
        ASSERT_TRUE(source.open(QFile::ReadOnly));
        for (const QRegularExpressionMatch& match : name.globalMatch(QString(source.readAll()))) {
            ++found;
            // Only expected, not asserted, so the search goes on and one run can report several
            // names.
            EXPECT_TRUE(isScreenName(match.captured(1)) || neverMadeByName.contains(match.captured(1)))
                << qPrintable(source.fileName() + " names " + match.captured() + ", which no SCREEN() registers");
        }
    }
    // A search in a missing folder yields no files, and the loop would then pass without a single
    // check.
    EXPECT_GT(found, 0) << "Run the tests from the project's root.";
}

}  // namespace
