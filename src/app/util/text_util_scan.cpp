/*
 * Finds addresses, passages between marks and numbers within texts. Passages are read by moving a
 * scanner, so repeated calls with the same scanner continue where the last one stopped. Functions
 * for passages answer null when they find nothing, whereas getURLId answers an empty text.
 */
#include <QUrl>

#include "app/util/text_util.h"
#include "platform/text/text_scanner.h"

namespace {

QString absentIfEmpty(const QString& text) {
    return text.isEmpty() ? QString() : text;
}

}  // namespace

QString TextUtil::getAbsUrl(const QString& url, const QString& base) {
    if (url.startsWith(u"http")) return url;
    // A last part without a dot is taken for a folder. With the slash added, "a.html" on "/shop"
    // resolves to "/shop/a.html"; without it, "shop" would be replaced.
    const bool namesFolder = !base.endsWith(u'/') && !base.section(u'/', -1).contains(u'.');
    return QUrl(namesFolder ? base + '/' : base).resolved(QUrl(url)).toString(QUrl::FullyEncoded).replace("/../", "/");
}

QString TextUtil::scanWrapString(TextScanner& scanner, const QString& start, const QString& end) {
    return scanner.skipPast(start) ? absentIfEmpty(scanner.readUpTo(end)) : QString();
}

QString TextUtil::scanWrapStringByString(const QString& text, const QString& start, const QString& end) {
    TextScanner scanner(text);
    return scanWrapString(scanner, start, end);
}

bool TextUtil::isCanScanToString(TextScanner& scanner, const QString& mark) {
    // A mark right at the current position gives false, since nothing stands before it.
    return !scanner.readUpTo(mark).isEmpty() && scanner.read(mark);
}

QString TextUtil::getDataBetweenFromString(const QString& text, const QString& left, const QString& right) {
    return scanWrapStringByString(text, left, right);
}

int TextUtil::countWord(const QString& text, const QString& word) {
    // An empty word would be found at the same place forever.
    if (word.isEmpty()) return 0;
    int count = 0;
    // Goes on behind each find, so matches do not overlap: "aa" is counted twice in "aaaa".
    for (qsizetype at = text.indexOf(word); at >= 0; at = text.indexOf(word, at + word.size())) ++count;
    return count;
}

QString TextUtil::parseCharset(const QString& contentType) {
    TextScanner scanner(contentType);
    scanner.setIgnoresCase(true);
    // Skips the media type, so "charset=" is looked for among the parameters.
    return scanner.skipPast(u";") ? scanWrapString(scanner, "charset=", ";") : QString();
}

QString TextUtil::getURLProductID(const QString& url) {
    return getURLId(url, "-p-+[0-9]+.html");
}

QString TextUtil::getURLCateID(const QString& url) {
    return getURLId(url, "-c-+[0-9]+.html");
}

// Collects the digits of the whole first match, so "-p-123.html" gives "123". Digits that a
// pattern itself spells out would be included.
QString TextUtil::getURLId(const QString& url, const QString& pattern) {
    const QRegularExpression expression(pattern, QRegularExpression::CaseInsensitiveOption);
    QString id = "";
    for (const QChar character : expression.match(url).captured())
        if (character.isDigit()) id += character;
    return id;
}

QString TextUtil::scanLastSplitInt(const QUrl& url) {
    const QString path = url.path();
    // Takes what follows the last "-" of the path; a path without one, or a number of zero, gives
    // null.
    const qint64 number = path.contains(u'-') ? Json(path.section(u'-', -1)).toInt() : 0;
    return number > 0 ? QString::number(number) : QString();
}
