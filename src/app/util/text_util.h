#pragma once

#include <QColor>

#include "platform/json/json.h"

class QDateTime;
class QUrl;
class TextScanner;

// Tests, cleaning, encoding and formatting of texts and of loose values from replies. Any thread.
// Where a text can be absent, that is a null QString.
class TextUtil {
public:
    // Yes for nothing, a blank text and any list; no for any number or dictionary.
    static bool isEmpty(const Json& value);
    static bool isNotEmpty(const Json& value) { return !isEmpty(value); }
    static bool isArrayNoNULL(const Json& value) { return value.begin() != value.end(); }
    static bool isMutableArrayNoNULL(const Json& value) { return isArrayNoNULL(value); }
    static bool isDictionaryNoNULL(const Json& value) { return value.isDict() && value.count() > 0; }
    static bool isMutableDictionaryNoNULL(const Json& value) { return isDictionaryNoNULL(value); }
    static Json safeStr(const Json& value) { return value.isNothing() ? Json("") : value; }
    static bool isNumberOnly(const QString& text);

    // Trimming and removing characters: text_util.cpp
    static QString trim(const Json& value);
    static QString trimHead(const QString& text);
    // Blanks and tabs only; line breaks stay.
    static QString trimBlanks(const QString& text);
    static QString replaceQuanJiaoSpace(const QString& text);
    static QString killNewlineStringJoinSpace(const QString& text);
    static QString killSpaceString(const QString& text);
    static QString killAllSpaceString(const QString& text);
    static QString skipEnglish(const QString& text);
    static QString skipEnglishOnly(const QString& text);
    static QString killJsonNotVaildString(const QString& text);
    static QString killDateVaildString(const QString& text);
    static QString foundSpecChars(const QString& text);

    // Picking parts out of a text: text_util_scan.cpp
    static QString getAbsUrl(const QString& url, const QString& base);
    static QString scanWrapString(TextScanner& scanner, const QString& start, const QString& end);
    static QString scanWrapStringByString(const QString& text, const QString& start, const QString& end);
    static bool isCanScanToString(TextScanner& scanner, const QString& mark);
    static QString getDataBetweenFromString(const QString& text, const QString& left, const QString& right);
    static int countWord(const QString& text, const QString& word);
    static QString parseCharset(const QString& contentType);
    static QString getURLProductID(const QString& url);
    static QString getURLCateID(const QString& url);
    static QString getURLId(const QString& url, const QString& pattern);
    static QString scanLastSplitInt(const QUrl& url);

    // Escapes and encodings: text_util_encoding.cpp
    static QString escape(const QString& text);
    static QString escapeX(const QString& text);
    static QString unescape(const QString& text);
    static QString fixXmlSpeChar(const QString& text);
    static QString escapeUnicodeString(const QString& text);
    static QString unicodeToStr(const QString& text);
    static QByteArray cleanInvalidChars(const QByteArray& bytes, const QString& charset);
    // Of the text in UTF-16.
    static QString toBase64String(const QString& text);
    static QString fromBase64String(const QString& base64);
    static QString base64StringFromData(const QByteArray& bytes, int lineLength);
    static QByteArray base64DataFromString(const QString& base64);
    static QString fixUrlEncode(const QString& url);
    static QString fixUrlEncodeNoPlus(const QString& url);
    static QString fixUrlEncode4ImageUrl(const QString& url);
    static QString fixUrlEncode2(const QString& url);
    // A "%" that begins no escape stays, as in "100% cotton".
    static QString urlDecode(const QString& text);

    // Numbers, times and identifiers: text_util_format.cpp
    static QString formatFloat(float number);
    static float getFloatTwo(float number);
    static QString formatPerOrderCountdownTime2(qint64 seconds);
    static QString formatTime(qint64 secondsSince1970, const QString& pattern);
    // The years … seconds since the date, written one after another: 1 day, 2 hours, 3 minutes, 4 seconds is 1234.
    static float compareDate(const QDateTime& date);
    static QString getCurrentTime();
    static QString generateRandomStr();
    static QString uuidString();

    // Recognising: text_util_detect.cpp
    static bool isValidEmail(const QString& text);
    static bool isValidURL(const QString& text);
    static bool stringContainsEmoji(const QString& text);
    static QString getKeyWordLanguage(const QString& text);
    static QColor fromHEXColor(const QString& text);

    // HTML to text: text_util_html.cpp. The text after a tag loses its leading blanks.
    static QString skipHTMLTag(const QString& html);
    static QString skipHTMLTagExceptLink(const QString& html, const QString& baseUrl);
    static QString skipHTMLTagExceptLinkAndStrong(const QString& html);
    static QString skipHTMLTagExceptLinkAndImgs(const QString& html, const QString& baseUrl);
    static QString skipHTMLTagExceptImgs(const QString& html);
    static QString skipHTMLTagExceptBlockQuotes(const QString& html);
    static QString skipHTMLTagRemoveAllBlockQuotes(const QString& html);
    static QString killHtmlTags(const QString& html);
    static QString toText(const QString& html);
    static QString fixText(const QString& html);
};
