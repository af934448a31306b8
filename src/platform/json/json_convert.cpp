/*
 * Converts a Json value to numbers, truth values, texts and containers, with 0, false or something
 * empty where nothing fits.
 */
#include <QLocale>
#include <limits>

#include "platform/json/json_data.h"
#include "platform/text/text_scanner.h"

namespace {

qint64 truncated(double value) {
    using Limits = std::numeric_limits<qint64>;
    if (std::isnan(value)) return 0;
    // double(max) rounds up to 2^63, which qint64 cannot hold, so equality must be caught too:
    // casting a double out of range is undefined.
    if (value >= double(Limits::max())) return Limits::max();
    if (value <= double(Limits::min())) return Limits::min();
    return qint64(value);
}

QString decimalText(double value) {
    // Negative zero equals 0 and so loses its sign; 'f' keeps exponents out of the text.
    return value == 0 ? QStringLiteral("0") : QString::number(value, 'f', QLocale::FloatingPointShortest);
}

}  // namespace

qint64 Json::toInt() const {
    if (isText()) return TextScanner(Data::text(*this)).readInt().value_or(0);
    // Must precede isNumber(), which includes floats: their bits lie where integer_ is read.
    if (kind_ == Kind::Float) return truncated(real_);
    return isNumber() ? integer_ : 0;
}

double Json::toFloat() const {
    if (isText()) return TextScanner(Data::text(*this)).readFloat().value_or(0);
    if (kind_ == Kind::Float) return real_;
    return isNumber() ? double(integer_) : 0;
}

bool Json::toBool() const {
    if (isText()) {
        const QStringView text = QStringView(Data::text(*this)).trimmed();
        // The first letter decides, so " Yes" is true; other texts are judged by their number.
        if (!text.isEmpty() && QStringView(u"tTyY").contains(text.front())) return true;
    }
    return toFloat() != 0;
}

QString Json::toText() const {
    if (isText()) return Data::text(*this);
    if (kind_ == Kind::Float) return decimalText(real_);
    // The shop writes `false` where it has no text.
    return isNumber() && (!isBool() || integer_) ? QString::number(integer_) : QString();
}

QStringList Json::toTexts() const {
    QStringList texts;
    for (const Json& element : *this) texts.append(element.toText());
    return texts;
}

Json Json::toList() const {
    if (isList()) return *this;
    Json elements = list();
    // Only a dictionary with all numeric keys yields elements here.
    for (const Json& element : *this) elements.append(element);
    return elements;
}

Json Json::toDict() const {
    return isDict() ? *this : dict();
}
