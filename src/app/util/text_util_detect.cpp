/*
 * Sorts texts by pattern, alphabet and character ranges, and reads colours out of them. The emoji
 * test cuts the text into characters as a reader sees them and hands each to one range check. A
 * colour takes one of two ways, digits after "#" or a name, and both end in the same fallback.
 * Apart from the compiled patterns nothing is kept between calls.
 */
#include <QTextBoundaryFinder>

#include "app/util/kelb_color.h"
#include "app/util/text_util.h"
#include "platform/text/first_language.h"
#include "platform/text/links.h"
#include "user/language/language_handler.h"

namespace {

// Needs at least one unit, since the first is read unchecked.
bool isEmoji(QStringView composed) {
    const auto within = [](char32_t code, char32_t first, char32_t last) { return code >= first && code <= last; };
    const char16_t unit = composed.front().unicode();
    if (composed.size() == 1)
        return within(unit, 0x2100, 0x27FF) || within(unit, 0x2B05, 0x2B07) || within(unit, 0x2934, 0x2935) ||
               within(unit, 0x3297, 0x3299) ||
               QStringView(u"\u00A9\u00AE\u303D\u3030\u2B55\u2B1C\u2B1B\u2B50").contains(composed.front());
    // A single unit has been answered above, so a second one exists here. U+1F600 arrives as D83D
    // DE00 and is joined before the comparison.
    if (QChar::isHighSurrogate(unit)) return within(QChar::surrogateToUcs4(composed[0], composed[1]), 0x1D000, 0x1F77F);
    constexpr char16_t keycap = 0x20E3;
    return composed[1] == keycap;
}

// The length alone decides the form; the value is that of the leading digits.
QColor colorOfDigits(const QString& digits) {
    static const QRegularExpression leading("^[0-9A-Fa-f]*");
    // Zeros on the left restore the length: "12xyz9" yields "12", then "000012".
    return KelbColor::fromHex(leading.match(digits).captured().rightJustified(digits.size(), u'0'));
}

QColor systemColor(const QString& name) {
    if (name == u"cyan") return Qt::cyan;
    if (name == u"magenta") return Qt::magenta;
    if (name == u"brown") return QColor::fromRgbF(0.6, 0.4, 0.2);
    const QColor color = KelbColor::colorByName(name);
    // Full transparency is taken to mean an unknown name, except for "clear", which is meant to be
    // transparent.
    return color.alpha() > 0 || name == u"clear" ? color : QColor();
}

}  // namespace

bool TextUtil::isValidEmail(const QString& text) {
    // The possessive "++" gives nothing back, which keeps long unsuitable texts from causing heavy
    // backtracking. \z, unlike $, also refuses a trailing line break.
    static const QRegularExpression pattern(R"(\A[A-Z0-9a-z._%+-]++@(?:[A-Za-z0-9-]++\.)++[A-Za-z]{2,}\z)");
    return pattern.match(text).hasMatch();
}

bool TextUtil::isValidURL(const QString& text) {
    return isWebAddress(text);
}

bool TextUtil::stringContainsEmoji(const QString& text) {
    QTextBoundaryFinder characters(QTextBoundaryFinder::Grapheme, text);
    // At the end toNextBoundary() returns -1, which is not above start and so ends the loop, for
    // an empty text too.
    for (qsizetype start = 0, end; (end = characters.toNextBoundary()) > start; start = end)
        if (isEmoji(QStringView(text).sliced(start, end - start))) return true;
    return false;
}

QString TextUtil::getKeyWordLanguage(const QString& text) {
    // Null and empty differ: null takes the app's language, empty counts as English. A recognised
    // language other than English or Russian gives a null text.
    if (text.isNull()) return LanguageHandler::languageKey();
    const QString language = firstLanguage(text);
    if (text.isEmpty() || language == u"en") return "en-GB";
    if (language == u"ru") return "ru-RU";
    return language == u"und" ? LanguageHandler::languageKey() : QString();
}

QColor TextUtil::fromHEXColor(const QString& text) {
    const QColor color = text.startsWith(u'#') ? colorOfDigits(text.mid(1)) : systemColor(text.toLower());
    return color.isValid() ? color : Qt::red;
}
