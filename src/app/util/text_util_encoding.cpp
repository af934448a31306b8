#include <QRegularExpression>

#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "platform/text/charset.h"
#include "platform/text/format.h"
#include "platform/text/html.h"
#include "platform/text/replace_matches.h"
#include "routing/web/kq_text_handler.h"

namespace {

// A multiple of 3, so the break falls between whole groups: 90 bytes are 120 characters.
constexpr int base64BytesPerLine = 90;

// "%" stays, so that what is encoded already is not encoded again.
QString encodeUrl(const QString& url, const QByteArray& alsoKept) {
    // Null stays null, while a blank address becomes an empty one.
    if (TextUtil::isEmpty(url)) return url.isNull() ? QString() : "";
    const QByteArray kept = "#%&,-./:;=?@[]_~" + alsoKept;
    QByteArray encoded;
    for (const char byte : KelbString::replaceHTTPS(url).toUtf8()) {
        // The limit of 0x80 keeps parts of a longer UTF-8 sequence from passing as letters: "é" is
        // the bytes C3 A9 and becomes "%C3%A9".
        if ((uchar(byte) < 0x80 && QChar::isLetterOrNumber(byte)) || kept.contains(byte))
            encoded += byte;
        else
            encoded += '%' + QByteArray(1, byte).toHex().toUpper();
    }
    return QString::fromLatin1(encoded);
}

// HTML escapes have to go first: encodeUrl keeps both "&" and ";", so an "&amp;" would otherwise
// remain in the address.
QString encodeHtmlUrl(const QString& url, const QByteArray& alsoKept) {
    if (url.isNull()) return {};
    const QString plain = KQTextHandler::unescapeHtml(url);
    return plain.isEmpty() ? "" : encodeUrl(plain, alsoKept);
}

}  // namespace

QString TextUtil::escape(const QString& text) {
    return Html::escapeAll(text);
}

QString TextUtil::escapeX(const QString& text) {
    return Html::escape(text);
}

QString TextUtil::unescape(const QString& text) {
    return isEmpty(text) ? "" : Html::unescape(text);
}

QString TextUtil::fixXmlSpeChar(const QString& text) {
    // Going back to "&" first prevents doubling: "a&amp;b & c" becomes "a&amp;b &amp; c", not
    // "a&amp;amp;b".
    return QString(text).replace("&amp;", "&").replace("&", "&amp;");
}

QString TextUtil::escapeUnicodeString(const QString& text) {
    QString escaped;
    for (const QChar unit : text) {
        if (unit == u'\\' || unit == u'"') escaped += u'\\';
        escaped += unit.unicode() < 127 ? QString(unit) : format("\\u%04X", int(unit.unicode()));
    }
    return escaped;
}

QString TextUtil::unicodeToStr(const QString& text) {
    static const QRegularExpression escape(R"(\\u([0-9A-Fa-f]{4}))");
    // Each escape yields one unit, perhaps half a pair, so lone halves can be told only after all
    // escapes are replaced.
    return withoutLoneHalves(replaceMatches(text, escape, [](const QRegularExpressionMatch& match) {
        return QChar(match.capturedView(1).toUShort(nullptr, 16));
    }));
}

QByteArray TextUtil::cleanInvalidChars(const QByteArray& bytes, const QString& charset) {
    if (bytes.isNull() || !isKnownCharset(charset)) return {};
    return encodeText(decodeText(bytes, charset), charset);
}

QString TextUtil::toBase64String(const QString& text) {
    // The byte order mark lets fromBase64String, which decodes as plain "UTF-16", recognise the
    // byte order.
    const QByteArray bytes = encodeText(QChar(QChar::ByteOrderMark) + text, "UTF-16LE");
    return base64StringFromData(bytes, bytes.size());
}

QString TextUtil::fromBase64String(const QString& base64) {
    return decodeText(base64DataFromString(base64), "UTF-16");
}

// The length counts Base64 characters, and zero or less sets no limit. The break after every 90
// bytes comes in either case.
QString TextUtil::base64StringFromData(const QByteArray& bytes, int lineLength) {
    QString base64 = "";
    int onLine = 0;
    for (qsizetype consumed = 0; consumed < bytes.size();) {
        const QByteArray group = bytes.mid(consumed, 3);
        base64 += group.toBase64();
        consumed += group.size();
        onLine += 4;
        if (consumed % base64BytesPerLine == 0) base64 += u'\n';
        // Groups are not split, so a length of 10 breaks after 12 characters.
        if (lineLength > 0 && onLine >= lineLength) {
            base64 += u'\n';
            onLine = 0;
        }
    }
    return base64;
}

// Line breaks and other foreign characters are dropped before decoding. Without any "=" an
// incomplete last group is discarded; with one it is kept: "QUI=" gives the two bytes "AB", while
// "QUI" gives none.
QByteArray TextUtil::base64DataFromString(const QString& base64) {
    static const QRegularExpression foreign("[^A-Za-z0-9+/]");
    QByteArray values = KelbString::cutCharIfHas(base64, "=").remove(foreign).toLatin1();
    if (!base64.contains(u'='))
        values.chop(values.size() % 4);
    else if (values.size() % 4 == 1)
        values += 'A';
    return QByteArray::fromBase64(values);
}

QString TextUtil::fixUrlEncode(const QString& url) {
    return encodeHtmlUrl(url, "()+|");
}

QString TextUtil::fixUrlEncodeNoPlus(const QString& url) {
    return encodeHtmlUrl(url, "()|");
}

QString TextUtil::fixUrlEncode4ImageUrl(const QString& url) {
    return encodeHtmlUrl(url, "+|");
}

QString TextUtil::fixUrlEncode2(const QString& url) {
    return encodeUrl(url, "()+");
}

QString TextUtil::urlDecode(const QString& text) {
    // A stray "%" is written as "%25", which the decoding turns back into "%". A "+" stays a plus
    // sign.
    static const QRegularExpression strayPercent("%(?![0-9A-Fa-f]{2})");
    return QString::fromUtf8(QByteArray::fromPercentEncoding(QString(text).replace(strayPercent, "%25").toUtf8()));
}
