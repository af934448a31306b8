/*
 * Replaces printf-like marks in a text by JSON arguments, one for each mark from left to right.
 * The pattern finds the marks, and fill() words an argument by the mark's letter and the
 * argument's own type, so a wrong letter yields plain text and not a misread value. formatMarks()
 * shares the pattern and so lists just the marks that would take an argument.
 */
#include "platform/text/format.h"

#include <charconv>

#include "platform/text/replace_matches.h"

namespace {

// Widths and decimals have two digits at most, so that no text from outside can ask for a huge answer.
const QRegularExpression& markPattern() {
    // The double percent sign comes first, so that "%%d" gives "%d" and takes no argument.
    static const QRegularExpression pattern(R"(%%|%(0?)([0-9]{0,2})(?:\.([0-9]{0,2}))?l{0,2}([@sidufxX]))");
    return pattern;
}

// The numbers of the groups in markPattern(); both must change together.
enum MarkPart { LeadingZero = 1, Width, Decimals, Letter };

QString plainText(const Json& argument) {
    return argument.isList() || argument.isDict() ? QString::fromUtf8(argument.serialize()) : argument.toText();
}

// Rounds an exact half to the even digit, as C does and Qt does not.
QString fixedText(double number, int decimals) {
    // The longest answer has a sign, 309 digits, a point and 99 decimals, 410 characters in all.
    // More decimals than the pattern allows would need a larger buffer.
    char digits[512];
    const char* end = std::to_chars(digits, std::end(digits), number, std::chars_format::fixed, decimals).ptr;
    return QString::fromLatin1(digits, end - digits);
}

QString numberText(const Json& number, QChar letter, int decimals) {
    if (letter == u'f') return fixedText(number.toFloat(), decimals);
    if (letter == u'x') return QString::number(number.toInt(), 16);
    if (letter == u'X') return QString::number(number.toInt(), 16).toUpper();
    return QString::number(number.toInt());
}

QString padWithZeros(const QString& number, int width) {
    // The zeros go between the sign and the digits: -5 at width 4 becomes "-005".
    return number.startsWith(u'-') ? u'-' + number.mid(1).rightJustified(width - 1, u'0')
                                   : number.rightJustified(width, u'0');
}

QString fill(const QRegularExpressionMatch& mark, const Json& argument) {
    const QChar letter = mark.capturedView(Letter).front();
    const int width = mark.capturedView(Width).toInt();
    if (letter == u'@' || letter == u's' || !argument.isNumber()) return plainText(argument).rightJustified(width);

    // As in C, "%f" means six decimals, but a point without digits, "%.f", means none.
    const int decimals = mark.hasCaptured(Decimals) ? mark.capturedView(Decimals).toInt() : 6;
    const QString number = numberText(argument, letter, decimals);
    return mark.capturedLength(LeadingZero) ? padWithZeros(number, width) : number.rightJustified(width);
}

}  // namespace

QString formatList(const QString& text, std::initializer_list<Json> arguments) {
    const Json* argument = arguments.begin();
    return replaceMatches(text, markPattern(), [&](const QRegularExpressionMatch& mark) {
        if (!mark.hasCaptured(Letter)) return QString("%");
        // Marks beyond the last argument become empty, and surplus arguments are ignored. The step
        // to the next argument relies on one call for each match, in order.
        return argument == arguments.end() ? QString() : fill(mark, *argument++);
    });
}

QStringList formatMarks(const QString& text) {
    QStringList marks;
    for (const QRegularExpressionMatch& mark : markPattern().globalMatch(text))
        if (mark.hasCaptured(Letter)) marks.append(mark.captured());
    return marks;
}
