/*
 * Checks the text tables of the app against its code and against each other. Keys are collected
 * from the sources by keysIn(), whose pattern has a test of its own, and are then looked up in the
 * table of each language. The last test compares the format marks of the translations with those
 * of the English text.
 */
#include <QDirIterator>

#include "platform/store/resources.h"
#include "platform/text/format.h"
#include "tests/support/platform_test.h"

namespace {

const QStringList languages = {"en", "ru", "es", "it", "fr", "pt", "de", "ja", "nl-NL", "ar", "tr-TR"};

// Literals in src/ that look like text keys and are none.
const QStringList otherLiterals = {};

// What is handed to the text table, and every upper-case dotted literal: keys also travel in tables and variables.
QStringList keysIn(const QString& code) {
    // The branch reset (?| lets both alternatives capture as group 1. After a call the literal
    // must be followed by a comma or a bracket, so "STATUS." + id is left out. Elsewhere it must
    // be upper-case parts joined by dots: "POST" has no dot, and the hyphen breaks "KDB-V2.0".
    static const QRegularExpression key(
        R"re((?|(?:KQLanguage::get\w*|LangableText\w*)\(\s*"([^"]+)"\s*[,)]|"([A-Z][A-Z0-9_]+(?:\.[A-Z0-9_]+)+)"))re");
    QStringList keys;
    for (const QRegularExpressionMatch& match : key.globalMatch(code))
        if (!otherLiterals.contains(match.captured(1))) keys.append(match.captured(1));
    return keys;
}

using Texts = PlatformTest;

TEST_F(Texts, TheSearchForKeysFindsThemWhereverTheyStand) {
    EXPECT_EQ(keysIn(R"(KQLanguage::getColon("SKIP"); show({"CART.EMPTY", "POST", "KDB-V2.0", "notify.cart"});
                        KQLanguage::get("STATUS." + id);)"),
              QStringList({"SKIP", "CART.EMPTY"}));
}

TEST_F(Texts, EveryKeyInTheCodeIsInEveryLanguage) {
    ASSERT_TRUE(QFile::exists("src/main.cpp")) << "Run the tests from the project's root.";
    // One file is kept for a key, the last one read that names it.
    QMap<QString, QString> fileOfKey;
    for (QDirIterator sources("src", {"*.cpp", "*.h"}, QDir::Files, QDirIterator::Subdirectories); sources.hasNext();) {
        QFile source(sources.next());
        ASSERT_TRUE(source.open(QFile::ReadOnly));
        for (const QString& key : keysIn(source.readAll())) fileOfKey[key] = source.fileName();
    }

    QMap<QString, QStringList> lacking;
    for (const QString& language : languages) {
        const Json table = Resources::strings(language + ".lproj");
        ASSERT_TRUE(table.isDict()) << qPrintable(language);
        for (const QString& key : fileOfKey.keys())
            if (!table.has(key)) lacking[key].append(language);
    }
    // Gathered by key, so a key absent from several tables gives one failure that lists them.
    for (const auto& [key, missing] : lacking.asKeyValueRange())
        ADD_FAILURE() << qPrintable(fileOfKey[key] + " asks for " + key + ", which is not in " + missing.join(' '));
}

TEST_F(Texts, TranslationsHaveTheMarksOfTheEnglishText) {
    const Json english = Resources::strings("en.lproj");
    for (const QString& language : languages)
        for (const auto& [key, text] : Resources::strings(language + ".lproj").entries())
            EXPECT_EQ(formatMarks(text.toText()), formatMarks(english[key].toText()))
                << qPrintable(key + ' ' + language);
}

}  // namespace
