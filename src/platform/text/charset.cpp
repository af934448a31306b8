/*
 * Converts between bytes in a named character set and QString by means of ICU, and repairs broken
 * UTF-16. Decoding and encoding each open a converter of their own for the call, set to skip what
 * it cannot convert. If that fails, the answer is empty.
 */
#include "platform/text/charset.h"

#include <unicode/ucnv.h>

namespace {

// Qt's converters can only mark invalid bytes, in a way that cannot be told from real characters.
icu::LocalUConverterPointer skippingConverter(const QString& charset) {
    UErrorCode error = U_ZERO_ERROR;
    const QByteArray name = isKnownCharset(charset) ? charset.toLatin1() : "ISO-8859-1";
    icu::LocalUConverterPointer converter(ucnv_open(name, &error));
    // ICU calls do nothing once error holds a failure, so a converter that did not open is not
    // touched here.
    ucnv_setToUCallBack(converter.getAlias(), UCNV_TO_U_CALLBACK_SKIP, nullptr, nullptr, nullptr, &error);
    ucnv_setFromUCallBack(converter.getAlias(), UCNV_FROM_U_CALLBACK_SKIP, nullptr, nullptr, nullptr, &error);
    return converter;
}

}  // namespace

bool isKnownCharset(const QString& charset) {
    UErrorCode error = U_ZERO_ERROR;
    return ucnv_countAliases(charset.toLatin1(), &error) > 0;
}

QString decodeText(const QByteArray& bytes, const QString& charset) {
    UErrorCode error = U_ZERO_ERROR;
    // A byte yields at most one character, and a character at most two UTF-16 units: 3 bytes get
    // room for 6.
    QString text(2 * bytes.size(), Qt::Uninitialized);
    const int size = ucnv_toUChars(skippingConverter(charset).getAlias(), reinterpret_cast<UChar*>(text.data()),
                                   text.size(), bytes.data(), bytes.size(), &error);
    text.truncate(U_SUCCESS(error) ? size : 0);
    return text.startsWith(QChar::ByteOrderMark) ? text.mid(1) : text;
}

QByteArray encodeText(const QString& text, const QString& charset) {
    const icu::LocalUConverterPointer converter = skippingConverter(charset);
    if (converter.isNull()) return {};
    UErrorCode error = U_ZERO_ERROR;
    // The macro adds room for ten more characters, for bytes that switch the state of a set: 5
    // units at 3 bytes each get (5 + 10) * 3 = 45.
    QByteArray bytes(UCNV_GET_MAX_BYTES_FOR_STRING(text.size(), ucnv_getMaxCharSize(converter.getAlias())), 0);
    const int size = ucnv_fromUChars(converter.getAlias(), bytes.data(), bytes.size(), QStringView(text).utf16(),
                                     text.size(), &error);
    return bytes.left(U_SUCCESS(error) ? size : 0);
}

QString withoutLoneHalves(QString text) {
    if (text.isValidUtf16()) return text;
    for (QChar *unit = text.begin(), *end = text.end(); unit != end; ++unit) {
        // A whole pair is stepped over in one go, or its second half would be taken for a lone
        // one. D83D D83D DE00 becomes FFFD D83D DE00.
        if (unit->isHighSurrogate() && unit + 1 != end && unit[1].isLowSurrogate())
            ++unit;
        else if (unit->isSurrogate())
            *unit = QChar::ReplacementCharacter;
    }
    return text;
}
