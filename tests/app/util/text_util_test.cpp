/*
 * Pins down the text helpers for trimming, cutting, addresses, escapes, prices, dates, validation
 * and colours. For a helper without state, a row of input and expected text is enough. Others
 * depend on the app's language, the https flag or the clock and its zone, which the test sets
 * before it asks. Rows with nearly the same input show where similar helpers differ.
 */
#include "app/util/text_util.h"

#include <QTimeZone>

#include "app/core/i_context.h"
#include "app/util/kelb_color.h"
#include "app/util/kelb_string.h"
#include "platform/queues/clock.h"
#include "platform/text/text_scanner.h"
#include "tests/support/platform_test.h"
#include "tests/support/text_cases.h"
#include "user/language/language_handler.h"

namespace {

using TextUtilities = PlatformTest;

TEST_F(TextUtilities, TrimAndRemoveCharacters) {
    // The helpers differ in what they leave. trim turns the inner line ending into a plain
    // newline, replaceQuanJiaoSpace drops outer blanks but keeps the final newline, and
    // removeAllSpaces keeps the blank between words while tab and newline go. foundSpecChars works
    // on UTF-8 bytes, so é comes out as two characters.
    expectTexts({
        {TextUtil::trim(" a\r\nb \n"), "a\nb"},
        {TextUtil::trim(12), "12"},
        {TextUtil::trimHead("\n a "), "a "},
        {TextUtil::replaceQuanJiaoSpace("\ta\u3000b\u2006\tc\n "), "a b  c\n"},
        {TextUtil::killNewlineStringJoinSpace("\na \r\n\u3000 b  "), " a b "},
        {TextUtil::killAllSpaceString(" 【a】 [b].\nc,"), "abc,"},
        {TextUtil::skipEnglish(R"(Lamp 2 "ж"\=.)"), "ж=."},
        {TextUtil::skipEnglishOnly("Lamp (2) ж"), "2ж"},
        {TextUtil::killJsonNotVaildString(R"(a"b'-\ 5%)"), "ab 5%"},
        {TextUtil::killDateVaildString("on 2017-03-15_12:00"), "on "},
        {TextUtil::foundSpecChars("a-1 é"), "- Ã©"},
        {KelbString::trimStupidBackendLineCode(" a\r\n\tb "), "a\tb"},
        {KelbString::removeAllSpaces(" a b\t\nc "), "a bc"},
    });
}

TEST_F(TextUtilities, PickPartsOutOfTextsAndAddresses) {
    // The base help, without a closing slash, is taken as a folder, while a.html is replaced. With
    // no closing mark getDataBetweenFromString returns the rest, with no opening one nothing.
    // intercept needs the whole key, so pid is not taken for id, but it ignores case. A text
    // without the separator is returned whole by both cutting helpers.
    expectTexts({
        {TextUtil::getAbsUrl("b.html", "http://shop.example/help"), "http://shop.example/help/b.html"},
        {TextUtil::getAbsUrl("b.html", "http://shop.example/help/a.html"), "http://shop.example/help/b.html"},
        {TextUtil::getAbsUrl("b.html", "http://shop.example"), "http://shop.example/b.html"},
        {TextUtil::getAbsUrl("../../b.html", "http://shop.example/help/"), "http://shop.example/b.html"},
        {TextUtil::getAbsUrl("//img.example/a.png", "https://shop.example/"), "https://img.example/a.png"},
        {TextUtil::scanWrapStringByString("a[ b ]c]", "[", "]"), "b "},
        {TextUtil::getDataBetweenFromString("id=7", "id=", "&"), "7"},
        {TextUtil::getDataBetweenFromString("id=7", "no=", "&"), ""},
        {TextUtil::parseCharset("text/html; Charset=gbk; x=1"), "gbk"},
        {TextUtil::parseCharset("charset=gbk"), ""},
        {TextUtil::getURLProductID("/lamp-2-P--431.html?c=5"), "431"},
        {TextUtil::getURLCateID("/lamp-p-431.html"), ""},
        {TextUtil::scanLastSplitInt(QUrl("http://a.example/x-5-77.html?b-9")), "77"},
        {TextUtil::scanLastSplitInt(QUrl("http://a-5.example/a-b-0.html")), ""},
        {KelbString::cutCharIfHas("a.b.c", "."), "a"},
        {KelbString::cutCharAfterIfHas("a.b.c", "."), "b.c"},
        {KelbString::cutCharIfHas("abc", ".") + KelbString::cutCharAfterIfHas("abc", "."), "abcabc"},
        {KelbString::intercept("x.html?pid=5&ID=12&b=2", "id"), "12"},
        {KelbString::intercept("a=1", "b"), ""},
        {KelbString::clippingCharacter("/Lamps-C-98.HTML", "-c-"), "98"},
        {KelbString::matchingForDomainName("HTTPS://m.my-shop.com/a/b"), "HTTPS://m.my-shop.com/"},
        {KelbString::matchingForDomainName("see http://shop.com/"), ""},
    });
    // Matches do not overlap: aa fits aaaa at three places but is counted twice.
    EXPECT_EQ(TextUtil::countWord("aaaa", "aa"), 2);
    EXPECT_EQ(KelbString::scanIntAfter("qty: 7 pcs", "qty:"), 7);
    EXPECT_EQ(KelbString::scanIntAfter("7 pcs", "qty:"), 0);

    TextScanner scanner("a;;");
    EXPECT_TRUE(TextUtil::isCanScanToString(scanner, ";"));
    // The scanner now stands where a separator follows at once, so there is no text to pass over
    // and the answer is no.
    EXPECT_FALSE(TextUtil::isCanScanToString(scanner, ";"));
}

TEST_F(TextUtilities, EscapeAndEncode) {
    // One address with the characters on which the four helpers disagree: plus, parentheses, bar
    // and the escaped ampersand. The %20 in it must not be encoded a second time.
    const QString url = "http://a.example/é (1)+|%20?a=1&amp;b=[2]";
    // The long base64 row has 91 bytes: 90 of them fill one line of 120 characters, and the last
    // makes the group after the two newlines. Decoding skips blanks and line breaks, stops at the
    // padding and drops a final group of two characters that has none.
    expectTexts({
        {TextUtil::fixUrlEncode(url), "https://a.example/%C3%A9%20(1)+|%20?a=1&b=[2]"},
        {TextUtil::fixUrlEncodeNoPlus(url), "https://a.example/%C3%A9%20(1)%2B|%20?a=1&b=[2]"},
        {TextUtil::fixUrlEncode4ImageUrl(url), "https://a.example/%C3%A9%20%281%29+|%20?a=1&b=[2]"},
        {TextUtil::fixUrlEncode2(url), "https://a.example/%C3%A9%20(1)+%7C%20?a=1&amp;b=[2]"},
        {TextUtil::fixUrlEncode("  ") + TextUtil::fixUrlEncode2("  "), ""},
        {KelbString::imgUrl(" ").section('/', 3), "images/logo.png"},
        {TextUtil::fixXmlSpeChar("& &amp; &lt;"), "&amp; &amp; &amp;lt;"},
        {TextUtil::escapeUnicodeString("\"é\\😀"), R"(\"\u00E9\\\uD83D\uDE00)"},
        {TextUtil::unicodeToStr(R"(\u00e9\uD83D\uDE00\u12)"), R"(é😀\u12)"},
        {TextUtil::cleanInvalidChars("a\xFF\xC3\xA9", "utf8"), "aé"},
        {TextUtil::base64StringFromData("abcd", 0), "YWJjZA=="},
        {TextUtil::base64StringFromData("abc", 3), "YWJj\n"},
        {TextUtil::base64StringFromData(QByteArray(91, 0), 120), QString(120, 'A') + "\n\nAA=="},
        {TextUtil::base64DataFromString("YW\nJj ZA==YWJj"), "abcd"},
        {TextUtil::base64DataFromString("YWJjZA"), "abc"},
        {TextUtil::base64DataFromString("YWJjY="), "abc`"},
        {TextUtil::toBase64String("a"), "//5h\nAA==\n"},
        {TextUtil::fromBase64String(TextUtil::toBase64String("Лампа 😀")), "Лампа 😀"},
    });
    EXPECT_TRUE(TextUtil::cleanInvalidChars("a", "no such set").isNull());
}

TEST_F(TextUtilities, AddressesStayPlainWhileHttpsIsOff) {
    const QString url = "http://a.example/?next=http://b.example/";
    IContext::sharedInstance()->ENVS_DISABLE_ALL_HTTPS = false;
    EXPECT_EQ(KelbString::imgUrl(url), "https://a.example/?next=https://b.example/");
    IContext::getCtx()->ENVS_DISABLE_ALL_HTTPS = true;
    EXPECT_EQ(KelbString::imgUrl(url), url);
}

TEST_F(TextUtilities, AKeywordWithoutAClearScriptIsInTheAppsLanguage) {
    LanguageHandler::setLanguageKey("de-DE");
    // Latin and Cyrillic letters decide by themselves. Digits and an empty keyword say nothing, so
    // the language set above is returned; Arabic gives an empty text instead.
    expectTexts({
        {TextUtil::getKeyWordLanguage("lamp"), "en-GB"},
        {TextUtil::getKeyWordLanguage("лампа"), "ru-RU"},
        {TextUtil::getKeyWordLanguage("4711"), "de-DE"},
        {TextUtil::getKeyWordLanguage({}), "de-DE"},
        {TextUtil::getKeyWordLanguage("مصباح"), ""},
    });
}

TEST_F(TextUtilities, FormatNumbersAndPrices) {
    // 90061 seconds are 86400 + 3600 + 60 + 1, one of each unit. 9.96 rounds to 10.0 and loses the
    // zero. Whole prices round halves away from zero, so 2.5 and -2.5 give 3 and -3, joined here
    // to 3-3.
    expectTexts({
        {TextUtil::formatFloat(12.34), "12.3"},
        {TextUtil::formatFloat(9.96), "10"},
        {TextUtil::formatPerOrderCountdownTime2(90061), " 01d: 01h: 01m: 01s"},
        {TextUtil::formatPerOrderCountdownTime2(864000), " 10d: 00h: 00m: 00s"},
        {TextUtil::formatPerOrderCountdownTime2(-61), " 00d: 00h: "},
        {KelbString::currencyFormat(2345678.891, true), "2,345,678.89"},
        {KelbString::currencyFormat("-1234.5", true), "-1,234.50"},
        {KelbString::currencyFormat(999.5, true), "999.50"},
        {KelbString::currencyFormat(999.5, false), "1,000"},
        {KelbString::currencyFormat(-100000, false), "-100,000"},
        {KelbString::currencyFormat(2.5, false) + KelbString::currencyFormat(-2.5, false), "3-3"},
    });
    EXPECT_EQ(TextUtil::getFloatTwo(1.236), 1.24f);
}

TEST_F(TextUtilities, DatesFollowTheDevicesZoneAndTheCalendarYear) {
    // The result sets days, hours, minutes and seconds side by side: 1, 2, 3 and 4 read as 1234.
    EXPECT_EQ(TextUtil::compareDate(startDate().addSecs(-(86400 + 2 * 3600 + 3 * 60 + 4))), 1234);
    EXPECT_EQ(TextUtil::compareDate({}), 0);

    Clock::setTimeZone(QTimeZone("Asia/Tokyo"));
    const QDateTime lateInTokyo({2018, 12, 31}, {14, 30}, Qt::UTC);
    clock.set(lateInTokyo);
    EXPECT_EQ(TextUtil::getCurrentTime(), "2018-12-31");
    // In Unicode date patterns YYYY is the year of the week, and this Monday belongs to the first
    // ISO week of 2019. The calendar year 2018 is expected all the same.
    EXPECT_EQ(TextUtil::formatTime(lateInTokyo.toSecsSinceEpoch(), "YYYY-MM-dd HH:mm"), "2018-12-31 23:30");
    clock.advance(3600);
    EXPECT_EQ(TextUtil::getCurrentTime(), "2019-01-01");
}

TEST_F(TextUtilities, RecogniseKindsOfText) {
    // The list has an empty entry, which is contained in every text and must not count as a match;
    // otherwise Hello would be accepted.
    const auto listed = [](const QString& text) { return KelbString::containInArrayStr(text, "xyz,,WORLD"); };
    const std::tuple<bool (*)(const QString&), QStringList, QStringList> cases[] = {
        {TextUtil::isValidEmail,
         {"a.b+c@my-mail.co.uk", "anna@home.berlin"},
         {"a@mail.b", "a@mail", "a@mail.com\n", " a@mail.com", ""}},
        {TextUtil::isNumberOnly, {"12", "١٢"}, {"", "1.5", "-1"}},
        {TextUtil::stringContainsEmoji, {"ok 😀", "©", "1\u20E3"}, {"", "1 é 中 𠀀"}},
        {KelbString::isNumber, {" 3.5kg", "-.5"}, {"kg3", "-", ""}},
        {listed, {"Hello World"}, {"Hello"}},
    };
    for (const auto& [test, accepted, refused] : cases)
        for (const QString& text : accepted + refused)
            EXPECT_EQ(test(text), accepted.contains(text)) << qPrintable(text);
}

TEST_F(TextUtilities, ColoursHaveTheirAlphaLast) {
    // An invalid QColor has the name of opaque black, so it is shown as none to keep it apart from
    // a real colour.
    const auto argb = [](QColor color) { return color.isValid() ? color.name(QColor::HexArgb) : "none"; };
    // The input has its alpha last, the output first: 0X11223380 becomes #80112233. The short form
    // doubles its digits, so f608 is read as ff660088. fromHEXColor answers red for five digits
    // and for lightGray.
    expectTexts({
        {argb(KelbColor::fromHex(" 0X11223380 ")), "#80112233"},
        {argb(KelbColor::fromHex("f608")), "#88ff6600"},
        {argb(KelbColor::fromHex("#black")), "none"},
        {argb(KelbColor::colorByName("Red")), "#00000000"},
        {argb(KelbString::Color("#ff6600")), "#ffff6600"},
        {argb(KelbString::Color("#ff6600.05")), "#80ff6600"},
        {argb(TextUtil::fromHEXColor("#f60")), "#ffff6600"},
        {argb(TextUtil::fromHEXColor("Green")), "#ff00ff00"},
        {argb(TextUtil::fromHEXColor("#ff660")), "#ffff0000"},
        {argb(TextUtil::fromHEXColor("lightGray")), "#ffff0000"},
    });
}

}  // namespace
