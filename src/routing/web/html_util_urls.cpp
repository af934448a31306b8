/*
 * Treats addresses and script calls as plain text: it reads and changes parameters in place,
 * splits call arguments, writes out templates and decodes escapes. Reading and writing a parameter
 * both go through placeOfKey and try "&" before "?", so they look for it in the same way. The
 * template code shares nothing with the rest but the text helpers.
 */
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "platform/queues/clock.h"
#include "platform/text/charset.h"
#include "platform/text/format.h"
#include "platform/text/replace_matches.h"
#include "platform/text/text_scanner.h"
#include "routing/web/html_util.h"

namespace {

constexpr int mostOfOneRange = 1000;

qsizetype placeOfKey(const QString& url, const QString& key) {
    // The "=" belongs to the search, so "&id" does not stop at "&idx=". The place answered is that
    // of the separator.
    return url.indexOf(key + '=', 0, Qt::CaseInsensitive);
}

// "p{1..3}.html" gives p1.html, p2.html and p3.html. Of several ranges the last one counts and the
// others become empty; a range that runs backwards gives no address.
QStringList writeOut(const QString& pattern) {
    static const QRegularExpression token(R"(\{([^}]*)\}?)");
    QRegularExpressionMatch range;
    for (const QRegularExpressionMatch& match : token.globalMatch(pattern))
        if (match.capturedView(1).contains(u"..")) range = match;
    const qint64 last = Json(range.captured(1).section("..", 1)).toInt();
    // Read once, so that the addresses of one template carry the same time.
    const double now = Clock::now();

    QStringList urls;
    // The start is read from the whole "1..3", so toInt has to stop at the dots. Without a range
    // both ends must read as 0, which gives a single pass.
    for (qint64 number = Json(range.captured(1)).toInt(); number <= last && urls.size() < mostOfOneRange; ++number) {
        urls.append(replaceMatches(pattern, token, [&](const QRegularExpressionMatch& match) {
            const QString inside = match.captured(1);
            if (match.capturedStart() == range.capturedStart()) return QString::number(number);
            if (inside.startsWith(u"d:")) return TextUtil::formatTime(now, inside.mid(2));
            return inside.startsWith(u"now") ? format("%f", now) : QString();
        }));
        // Leaves before the increment, which would overflow if the range ended at the largest
        // qint64.
        if (number == last) break;
    }
    return urls;
}

}  // namespace

QString HtmlUtil::getUrlParam(const QString& url, const QString& name) {
    if (url.isNull() || name.isNull()) return {};
    const QString later = getUrlParamCore(url, '&' + name);
    // An empty value after "&" counts as not found, and the "?" form is tried next.
    return later.isEmpty() ? getUrlParamCore(url, '?' + name) : later;
}

QString HtmlUtil::getUrlParamCore(const QString& url, const QString& key) {
    const qsizetype place = placeOfKey(url, key);
    return place < 0 ? "" : KelbString::cutCharIfHas(url.mid(place + key.size() + 1), "&");
}

QString HtmlUtil::setUrlParam(const QString& url, const QString& name, const std::optional<QString>& value) {
    if (url.isNull()) return {};
    qsizetype separator = placeOfKey(url, '&' + name);
    if (separator < 0) separator = placeOfKey(url, '?' + name);
    if (separator < 0) return value ? url + (url.contains(u'?') ? '&' : '?') + name + '=' + *value : url;

    const qsizetype next = url.indexOf(u'&', separator + 1);
    const QString following = next < 0 ? QString() : url.mid(next);
    if (value) return url.left(separator + 1) + name + '=' + *value + following;
    // The separator in front stays and the following "&" goes: removing a from "p?a=1&b=2" gives
    // "p?b=2". Removing b, the last one, takes its "&" too and gives "p?a=1".
    return next < 0 ? url.left(separator) : url.left(separator + 1) + following.mid(1);
}

QStringList HtmlUtil::parseJsInlineParams(const QString& call) {
    constexpr QStringView signs = u",'\"";
    TextScanner scanner(call);
    QStringList arguments;
    scanner.skipPast(u"(");
    while (!scanner.isAtEnd()) {
        const QString token = scanner.readUpToAnyOf(signs);
        const QString run = scanner.readRun(signs);
        if (run == u",") {
            arguments.append(token);
        } else if (run.size() == 1) {
            // A lone quote opens a string that may hold commas: "go('a,b',5)" gives "a,b" and "5".
            // The comma after the closing quote is consumed here, or it would add an empty
            // argument.
            arguments.append(scanner.readUpTo(run));
            scanner.read(run);
            scanner.read(u",");
        } else if (const QString last = KelbString::cutCharIfHas(token, ")"); run.isEmpty() && !last.isEmpty()) {
            arguments.append(last);
        }
    }
    return arguments;
}

QStringList HtmlUtil::formatUrls(const QString& templates) {
    QStringList urls;
    for (const QString& pattern : templates.split(u',')) urls += writeOut(pattern);
    return urls;
}

QString HtmlUtil::decodeURL(const QString& text) {
    static const QRegularExpression escapes("(?:%[0-9A-Fa-f]{2})++|%");
    bool isValid = true;
    const QString decoded = replaceMatches(text, escapes, [&isValid](const QRegularExpressionMatch& match) {
        const QByteArray bytes = QByteArray::fromPercentEncoding(match.captured().toLatin1());
        const QString piece = decodeText(bytes, "UTF-16LE");
        // Each UTF-16 unit needs two bytes, so "%41%00" gives "A", while "%41" alone or a stray
        // "%" makes the whole result null.
        isValid = isValid && 2 * piece.size() == bytes.size();
        return piece;
    });
    return isValid ? decoded : QString();
}
