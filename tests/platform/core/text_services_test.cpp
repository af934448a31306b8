/*
 * Checks the small value and text helpers by feeding them literal input and comparing the exact
 * result. Most tests walk a table of cases and print the failing input, so a new edge case is
 * usually one more row. The helpers are expected to answer bad input with a fallback, such as an
 * empty text, a false object or a given default. The tests share no state, so their order does not
 * matter.
 */
#include "platform/core/public_key.h"
#include "platform/core/ratio.h"
#include "platform/core/saturated.h"
#include "platform/text/charset.h"
#include "platform/text/first_language.h"
#include "platform/text/html.h"
#include "platform/text/html_tree.h"
#include "platform/text/links.h"
#include "platform/text/relative_time.h"
#include "platform/text/text_scanner.h"
#include "tests/support/printers.h"
#include "tests/support/rsa_owner.h"

namespace {

TEST(Charsets, InvalidBytesAreDroppedAndAnUnknownSetIsLatin1) {
    // Invalid bytes vanish without a mark: in the first row the FF and the cut-off C3 at the end
    // go, while C3 A9 stays as é. A U+FFFD that is validly encoded in the input is kept, and only
    // the byte order mark before it is dropped.
    const std::tuple<QByteArray, const char*, const char*> cases[] = {
        {"a\xFF\xC3\xA9\xC3", "utf8", "aé"}, {"\xEF\xBB\xBF\xEF\xBF\xBD", "UTF-8", "\uFFFD"},
        {"\xD6\xD0\xFF!", "gb18030", "中!"}, {"~{VP~}", "HZ-GB-2312", "中"},
        {"\xA4\xA4", "Big5-HKSCS", "中"},    {"\xFF\xFE\x2D\x4E", "UTF-16", "中"},
        {"\xE9", "../no such set", "é"},     {"\xE9", "", "é"},
    };
    for (const auto& [bytes, charset, text] : cases) EXPECT_EQ(decodeText(bytes, charset), text) << charset;
    // Big5 has no form for the emoji, so it is left out instead of becoming a question mark.
    EXPECT_EQ(encodeText("中😀!", "big5"), "\xA4\xA4!");
}

TEST(HtmlEntities, AreWrittenAndReadOneLevelDeep) {
    const QString text = "<a title=\"é\">'中😀' &amp;";
    EXPECT_EQ(Html::escape(text), "&lt;a title=&quot;é&quot;&gt;&apos;中😀&apos; &amp;amp;");
    // Characters with a named entity use the name; others use their decimal code point, so 中
    // (U+4E2D) becomes 20013 and the emoji one number, not two surrogates.
    EXPECT_EQ(Html::escapeAll("é中😀<"), "&eacute;&#20013;&#128512;&lt;");
    EXPECT_EQ(Html::unescape(Html::escapeAll(text)), text);
    // 55357 and 56832 are the two surrogate halves of the emoji and must be joined. The last 55357
    // has no partner and becomes U+FFFD.
    EXPECT_EQ(Html::unescape("<b>&#x4E2D;&#55357;&#56832;&#55357;"), "<b>中😀\uFFFD");
    // Whatever is not a complete, valid entity stays as typed: an unknown name, code 0, a number
    // beyond Unicode's end, and a name without its semicolon, as in a query string.
    const QString noEntities = "R&D &nosuch; &#0; &#99999999; a=1&copy=2";
    EXPECT_EQ(Html::unescape(noEntities), noEntities);
}

TEST(Links, AreFoundInOrderWithoutTheSentencesPunctuation) {
    // The first closing bracket after b belongs to the address because it has an opening one; the
    // second belongs to the sentence.
    const QString text =
        "See www.shop.example/a?b=1, (https://x.example/a_(b)) or ann.lee@mail.example. "
        "Size 3.5, file.txt; maker.com! http://y.example/a。";
    QStringList urls;
    for (const TextLink& link : findLinks(text)) {
        urls.append(link.url);
        EXPECT_TRUE(link.url.endsWith(text.mid(link.start, link.length)));
    }
    EXPECT_EQ(urls, QStringList({"http://www.shop.example/a?b=1", "https://x.example/a_(b)",
                                 "mailto:ann.lee@mail.example", "http://maker.com", "http://y.example/a"}));
    // 40,000 characters that look like the start of a host must neither give a link nor hide the
    // real one behind them.
    EXPECT_EQ(findLinks(QString("a.").repeated(20000) + " http://z.example").size(), 1);
}

TEST(Links, AWebAddressIsTheWholeText) {
    const std::pair<QString, bool> cases[] = {
        {"https://www.shop.example/a_b1.html", true},
        {"http://магазин.рф/", true},
        {"http://localhost", false},
        {"http://shop.example/a?b=1", false},
        {"http://shop.example\n", false},
        {"ftp://shop.example", false},
        {"http://shop." + QString(5000, 'a') + "?", false},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(isWebAddress(text), expected) << qPrintable(text.left(40));
}

TEST(HtmlTree, ReadsABrokenPageAsUtf8WhateverItDeclares) {
    // The second li implicitly closes the open p and the first li, which is why two items are
    // found.
    const QList<HtmlTree::Element> items =
        HtmlTree("<meta charset=gbk><ul><li class=row> <p>Лампа <b>2</b></p><p><img src=a.png><li>").find("//li");
    ASSERT_EQ(items.size(), 2);
    EXPECT_EQ(items[0].attribute("class"), "row");
    EXPECT_EQ(items[0].firstChild().text(), "Лампа 2");
    EXPECT_EQ(items[0].children("p").value(1).firstChild("img").attribute("src"), "a.png");

    // A missing element can be asked further without a check: its children are missing too and its
    // texts are empty.
    const HtmlTree::Element missing = items[1].firstChild("a");
    EXPECT_FALSE(missing);
    EXPECT_EQ(missing.firstChild().attribute("href") + missing.text() + missing.name(), "");
    EXPECT_TRUE(HtmlTree("").find("//li").isEmpty());
}

TEST(TextScanner, SkipsBeforeEachReadAndStaysWhereNothingIsFound) {
    TextScanner scanner(" one ,\n two; -3.5e1x  ");
    EXPECT_EQ(scanner.readUpTo(u","), "one ");
    // The scanner already stands at the comma, so nothing lies before it; the comma has to be read
    // on its own.
    EXPECT_EQ(scanner.readUpTo(u","), "");
    EXPECT_TRUE(scanner.read(u","));
    const qsizetype afterComma = scanner.position();
    // Case counts at first, so TWO does not match two, and a failed read must not move the
    // position.
    EXPECT_FALSE(scanner.readInt() || scanner.read(u"TWO"));
    EXPECT_EQ(scanner.position(), afterComma);
    EXPECT_EQ(scanner.readUpToAnyOf(u":;"), "two");
    EXPECT_EQ(scanner.readRun(u":;"), ";");
    // Reads -3.5e1 as a number and leaves the x for the next read.
    EXPECT_EQ(scanner.readFloat(), -35);
    scanner.setIgnoresCase(true);
    EXPECT_TRUE(scanner.read(u"X") && scanner.isAtEnd());
    scanner.setSkipped("");
    // Text that is never found lets the read run to the end, here over the two last blanks.
    EXPECT_EQ(scanner.readUpTo(u"never"), "  ");
}

TEST(RelativeTime, NamesTheLargestWholeUnitOfTheCalendar) {
    const QDateTime now({2017, 3, 15}, {12, 0}, Qt::UTC);
    // Units are rounded down, so 119 seconds are 1 minute. Months follow the calendar: 28 days
    // before 15 March is 15 February, a whole month, while 27 days are still days.
    const std::tuple<QDateTime, const char*, const char*> cases[] = {
        {now.addSecs(-1), "en-GB", "just now"},
        {now.addSecs(-59), "en", "59 seconds ago"},
        {now.addSecs(-119), "en", "1 minute ago"},
        {now.addSecs(2 * 3600), "en", "2 hours from now"},
        {now.addDays(-27), "en", "27 days ago"},
        {now.addDays(-28), "en", "1 month ago"},
        {now.addYears(-1).addSecs(1), "en", "11 months ago"},
        {now.addYears(-2), "unknown", "2 years ago"},
        {now.addDays(-1), "de-DE", "vor 1 Tag"},
        {now.addDays(-5), "ru", "5 дней назад"},
        {now.addDays(-5), "ar-AR", "قبل 5 أيام"},
        {now, "fr", "maintenant"},
    };
    for (const auto& [moment, language, text] : cases) EXPECT_EQ(relativeTime(moment, now, language), text);
}

TEST(FirstLanguage, FollowsTheScriptOfTheFirstWord) {
    const std::pair<const char*, const char*> cases[] = {{"2 lamps лампа", "en"}, {"лампа led", "ru"}, {"größe", "und"},
                                                         {"電気スタンド", "ja"},  {"مصباح", "ar"},     {"123", "und"}};
    for (const auto& [text, language] : cases) EXPECT_EQ(firstLanguage(text), language) << text;
}

TEST(Ratio, FallsBackForSizesThatAreNone) {
    // Sizes may come as text: "300" over 200 gives 1.5.
    EXPECT_EQ(ratio("300", 200, 1), 1.5);
    for (const Json& none : {Json(0), Json(), Json(""), Json(INFINITY), Json(NAN)}) {
        EXPECT_EQ(ratio(none, 200, 0.75), 0.75);
        EXPECT_EQ(ratio(300, none, 0.75), 0.75);
    }
}

TEST(SaturatedSum, StopsAtTheEndsOfItsType) {
    // INT_MAX plus INT_MIN is -1 and fits, so it must not be clamped although both numbers are
    // extremes.
    const int cases[][3] = {
        {5, -7, -2}, {INT_MAX - 1, 2, INT_MAX}, {INT_MIN, -1, INT_MIN}, {INT_MAX, INT_MIN, -1}, {-1, INT_MIN, INT_MIN}};
    for (const auto& [number, added, sum] : cases) EXPECT_EQ(saturatedSum(number, added), sum);
}

TEST(PublicKey, EncryptsOneBlockForTheOwnerOfEvenAnExpiredCertificate) {
    const RsaOwner owner(1024);
    const PublicKey key = PublicKey::fromCertificate(owner.certificate());
    ASSERT_EQ(key.blockSize(), 128);
    // PKCS #1 v1.5 padding takes at least 11 bytes of the 128-byte block, which leaves 117; one
    // more byte gives an empty result.
    const QByteArray longest(117, 's');
    EXPECT_EQ(owner.decrypt(key.encrypt(longest)), longest);
    // The padding is random, so the same text encrypts differently each time.
    EXPECT_NE(key.encrypt(longest), key.encrypt(longest));
    EXPECT_EQ(key.encrypt(longest + 's'), "");

    const PublicKey broken = PublicKey::fromCertificate(owner.certificate().chopped(9));
    EXPECT_FALSE(broken);
    EXPECT_EQ(broken.encrypt("secret"), "");
}

}  // namespace
