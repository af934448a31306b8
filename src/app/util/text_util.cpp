/*
 * Tests and cleans texts, mostly by removing a set of characters with without() and trimming the
 * ends. The wider cleaners call the narrower ones, so a change to a shared set or to a narrow
 * method reaches them too. Each returns a new text.
 */
#include "app/util/text_util.h"

namespace {

// Also stands inside the brackets of a pattern, so a "]" or "^" added here could change that
// pattern.
constexpr const char* spaces = "\t\r\n \u3000";
constexpr const char* digits = "0123456789";
// In a raw string the backslash and the quote both count as members. The blank is one too, while
// full stop, comma and digits are not.
constexpr const char* englishLettersAndSigns =
    R"(abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ |!@#$%^&*()_+-<>?/:;{}[]\")";

QString without(QString text, const QString& characters) {
    return text.removeIf([&characters](QChar character) { return characters.contains(character); });
}

bool isBlank(QChar character) {
    // Line breaks do not count, so trimBlanks() stops at them.
    return character == u'\t' || character.category() == QChar::Separator_Space;
}

}  // namespace

bool TextUtil::isEmpty(const Json& value) {
    // A dictionary is never empty here, even one without entries.
    return !value.isDict() && QStringView(value.toText()).trimmed().isEmpty();
}

bool TextUtil::isNumberOnly(const QString& text) {
    // Works on whole code points, so digits beyond 16 bits count as well, in any script. A sign or
    // a decimal point gives no.
    return !text.isEmpty() && std::ranges::all_of(text.toUcs4(), [](char32_t code) { return QChar::isDigit(code); });
}

QString TextUtil::trim(const Json& value) {
    return value.toText().replace("\r\n", "\n").trimmed();
}

QString TextUtil::trimHead(const QString& text) {
    return text.mid(std::ranges::find_if(text, [](QChar character) { return !character.isSpace(); }) - text.begin());
}

QString TextUtil::trimBlanks(const QString& text) {
    QStringView rest = text;
    while (!rest.isEmpty() && isBlank(rest.front())) rest = rest.sliced(1);
    while (!rest.isEmpty() && isBlank(rest.back())) rest.chop(1);
    return rest.toString();
}

QString TextUtil::replaceQuanJiaoSpace(const QString& text) {
    static const QRegularExpression wideSpace("[\u3000\t\u2006]");
    // Each wide space becomes one blank, so runs inside stay as long as they were.
    return trimBlanks(QString(text).replace(wideSpace, " "));
}

QString TextUtil::killNewlineStringJoinSpace(const QString& text) {
    // Runs at the ends shrink to one blank and are not trimmed: "\n a\n\nb" gives " a b".
    static const QRegularExpression run(QString("[%1]+").arg(spaces));
    return QString(text).replace(run, " ");
}

QString TextUtil::killSpaceString(const QString& text) {
    // The trim still matters for blanks outside the set, such as a no-break space at an end.
    return trimBlanks(without(text, spaces));
}

QString TextUtil::killAllSpaceString(const QString& text) {
    return killSpaceString(without(text, ".[]\u3010\u3011"));
}

QString TextUtil::skipEnglish(const QString& text) {
    return without(skipEnglishOnly(text), digits);
}

QString TextUtil::skipEnglishOnly(const QString& text) {
    return without(text, englishLettersAndSigns);
}

QString TextUtil::killJsonNotVaildString(const QString& text) {
    return without(text, R"("'!@#$^&*()+-|\)");
}

QString TextUtil::killDateVaildString(const QString& text) {
    return without(text, QString(digits) + ":-_");
}

QString TextUtil::foundSpecChars(const QString& text) {
    static const QRegularExpression letterOrDigit("[A-Za-z0-9]");
    // Each UTF-8 byte becomes one character, so a Chinese character of three bytes comes back as
    // three.
    return QString::fromLatin1(text.toUtf8()).remove(letterOrDigit);
}
