/*
 * Helpers for cutting texts, reading parts of addresses, colours, measuring and prices.
 * cutCharIfHas() and cutCharAfterIfHas() are the base on which the number, colour and price
 * methods build. Nothing is kept between calls except a compiled pattern.
 */
#include "app/util/kelb_string.h"

#include "app/core/i_context.h"
#include "app/util/kelb_color.h"
#include "app/util/text_util.h"
#include "platform/store/settings.h"
#include "platform/text/format.h"
#include "platform/text/text_scanner.h"
#include "toolkit/text/rich_text.h"

namespace {

// Leaves the height practically open, so that the width alone decides where lines wrap.
constexpr double tallestText = 10000;

}  // namespace

QString KelbString::trimStupidBackendLineCode(const QString& text) {
    // Line breaks go without a blank in their place: "a\nb" becomes "ab".
    return QString(text).remove(u'\r').remove(u'\n').trimmed();
}

QString KelbString::removeAllSpaces(const QString& text) {
    return TextUtil::isEmpty(text) ? "" : TextUtil::trimBlanks(QString(text).remove(u'\t').remove(u'\r').remove(u'\n'));
}

QString KelbString::cutCharIfHas(const QString& text, const QString& mark) {
    return mark.isEmpty() ? text : text.section(mark, 0, 0);
}

QString KelbString::cutCharAfterIfHas(const QString& text, const QString& mark) {
    const qsizetype found = text.indexOf(mark);
    // Cuts at the first mark: "a=b=c" with "=" gives "b=c".
    return found < 0 ? text : text.mid(found + mark.size());
}

int KelbString::scanIntAfter(const QString& text, const QString& mark) {
    // The check is needed because cutCharAfterIfHas() returns the whole text when the mark is
    // missing, and a number at its start would be read.
    return text.contains(mark) ? Json(cutCharAfterIfHas(text, mark)).toInt() : 0;
}

bool KelbString::isEq(const QString& text, const QString& other) {
    return text.compare(other, Qt::CaseInsensitive) == 0;
}

bool KelbString::containInArrayStr(const QString& text, const QString& commaSeparated) {
    // The text must contain a piece, not the reverse: "darkblue" matches "red,blue". Pieces are
    // not trimmed, and empty ones are skipped because every text contains "".
    return std::ranges::any_of(commaSeparated.split(u',', Qt::SkipEmptyParts),
                               [&text](const QString& piece) { return text.contains(piece, Qt::CaseInsensitive); });
}

bool KelbString::isNumber(const QString& text) {
    return TextScanner(text).readFloat().has_value();
}

QString KelbString::replaceHTTPS(const QString& text) {
    const IContext* context = IContext::getCtx();
    // Without a context the replacement takes place. "https:" is left alone, as its "s" stands
    // before the colon.
    return context && context->ENVS_DISABLE_ALL_HTTPS ? text : QString(text).replace("http:", "https:");
}

QString KelbString::intercept(const QString& url, const QString& parameter) {
    // The name must stand at the start or after "&" or "?", so "id" does not match in "pid=5". The
    // value comes back undecoded, and "" when there is none.
    return QRegularExpression("(?:^|&|\\?)" + parameter + "=+([^&]*)", QRegularExpression::CaseInsensitiveOption)
        .match(url)
        .captured(1);
}

QString KelbString::clippingCharacter(const QString& url, const QString& prefix) {
    // The added "+" lets the prefix's last character repeat.
    return TextUtil::getURLId(url, prefix + "+[0-9]+.html");
}

QString KelbString::matchingForDomainName(const QString& url) {
    // The slash after the host belongs to the match, so an address that ends with its host gives
    // "".
    static const QRegularExpression pattern(R"(\A(?:https?://|www.)?(?:[a-z0-9][a-z0-9-]{0,62}+(?<!-)\.)++[a-z]{2,6}/)",
                                            QRegularExpression::CaseInsensitiveOption);
    return pattern.match(url).captured();
}

QString KelbString::imgUrl(const QString& text) {
    return TextUtil::fixUrlEncode4ImageUrl(
        TextUtil::isEmpty(text) ? "http://" + Settings::text("hosts.images") + "/images/logo.png" : text);
}

QColor KelbString::Color(const QString& text) {
    QColor color = KelbColor::fromHex(cutCharIfHas(text, "."));
    // The digits after the dot are read as a whole number: ".5" gives 0.5, but ".25" is held at 10
    // and gives full opacity.
    if (color.isValid() && text.contains(u'.')) color.setAlphaF(std::clamp(scanIntAfter(text, "."), 0, 10) / 10.0);
    return color;
}

QSizeF KelbString::sizeWithFont(const QString& text, int fontSize, double width) {
    return textSize(text, Font(fontSize), {width, tallestText});
}

QSizeF KelbString::sizeWithBoldFont(const QString& text, int fontSize, double width) {
    return textSize(text, Font::bold(fontSize), {width, tallestText});
}

RichText KelbString::strikethroughStyle(const QString& text) {
    return RichText(text, {.strikeThrough = true});
}

QString KelbString::currencyFormat(const Json& value, bool withDecimals) {
    // Grouping works without the sign; with it, "-123" would become "-,123".
    const double amount = std::abs(value.toFloat());
    // std::round takes halves away from zero, so 1234.5 gives 1235; "%.0f" alone would give 1234.
    QString text = withDecimals ? format("%.2f", amount) : format("%.0f", std::round(amount));
    // Goes from right to left, so that the places still to come do not move: "1234567.50" gets
    // commas at 4 and then at 1.
    for (qsizetype place = cutCharIfHas(text, ".").size() - 3; place > 0; place -= 3) text.insert(place, u',');
    return value.toFloat() < 0 ? '-' + text : text;
}
