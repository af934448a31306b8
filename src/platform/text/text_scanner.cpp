/*
 * Reads pieces of a text from a position that moves forward. A read begins at start(), which looks
 * past the skipped characters without moving, and position_ changes only once something was found;
 * a failed read thus leaves even the skipped characters unread. The private helpers take an index
 * and answer the one after what they recognise, or the same index when there is nothing, so that
 * they can be chained.
 */
#include "platform/text/text_scanner.h"

#include <limits>

void TextScanner::setPosition(qsizetype position) {
    // The other methods index the text from here and rely on a place between 0 and its size.
    position_ = std::clamp<qsizetype>(position, 0, text_.size());
}

bool TextScanner::isAtEnd() const {
    return start() == text_.size();
}

bool TextScanner::read(QStringView mark) {
    const qsizetype from = start();
    if (!QStringView(text_).mid(from).startsWith(mark, case_)) return false;
    position_ = from + mark.size();
    return true;
}

QString TextScanner::readRun(QStringView characters) {
    const qsizetype from = start();
    qsizetype to = from;
    while (isAnyOf(to, characters)) ++to;
    return take(from, to);
}

bool TextScanner::skipPast(QStringView mark) {
    readUpTo(mark);
    return read(mark);
}

QString TextScanner::readUpTo(QStringView mark) {
    const qsizetype from = start();
    // An empty mark counts as not found, so the whole rest is read; indexOf() would find it at
    // once.
    const qsizetype found = mark.isEmpty() ? -1 : text_.indexOf(mark, from, case_);
    return take(from, found < 0 ? text_.size() : found);
}

QString TextScanner::readUpToAnyOf(QStringView characters) {
    const qsizetype from = start();
    qsizetype to = from;
    while (to < text_.size() && !isAnyOf(to, characters)) ++to;
    return take(from, to);
}

std::optional<qint64> TextScanner::readInt() {
    const qsizetype from = start();
    const qsizetype digits = afterSign(from);
    const qsizetype to = afterDigits(digits);
    // A sign alone is no number, and the position stays before it.
    if (to == digits) return std::nullopt;

    position_ = to;
    bool fits = false;
    const qint64 value = QStringView(text_).mid(from, to - from).toLongLong(&fits);
    if (fits) return value;
    // Only a sign and digits were handed over, so the conversion can fail only for size, and the
    // sign tells which limit is nearer.
    return isAnyOf(from, u"-") ? std::numeric_limits<qint64>::min() : std::numeric_limits<qint64>::max();
}

std::optional<double> TextScanner::readFloat() {
    const qsizetype from = start();
    const qsizetype digits = afterSign(from);
    qsizetype to = afterGroups(digits);
    // A point needs a digit on at least one side: ".5" and "5." are read whole, "." is not a
    // number.
    if (isAnyOf(to, u".") && afterDigits(to + 1) > digits + 1) to = afterDigits(to + 1);
    if (to == digits) return std::nullopt;
    if (isAnyOf(to, u"eE")) {
        const qsizetype exponent = afterSign(to + 1);
        // An "e" without digits after it is left for the next read: "3em" gives 3 and stops before
        // "em".
        if (afterDigits(exponent) > exponent) to = afterDigits(exponent);
    }

    position_ = to;
    constexpr double largest = std::numeric_limits<double>::max();
    // A number too large for a double converts to infinity, which is brought back to the largest
    // finite one.
    return std::clamp(text_.mid(from, to - from).remove(u',').toDouble(), -largest, largest);
}

qsizetype TextScanner::start() const {
    qsizetype place = position_;
    while (place < text_.size() && (skipped_ ? skipped_->contains(text_[place]) : text_[place].isSpace())) ++place;
    return place;
}

bool TextScanner::isAnyOf(qsizetype place, QStringView characters) const {
    return place < text_.size() && characters.contains(text_[place]);
}

qsizetype TextScanner::afterSign(qsizetype place) const {
    return isAnyOf(place, u"+-") ? place + 1 : place;
}

qsizetype TextScanner::afterDigits(qsizetype place) const {
    while (place < text_.size() && text_[place] >= u'0' && text_[place] <= u'9') ++place;
    return place;
}

qsizetype TextScanner::afterGroups(qsizetype place) const {
    const qsizetype first = afterDigits(place);
    // Commas group only after one to three digits that do not begin with 0: "1234,567" stops after
    // 1234 and "0,123" after 0. Each group has exactly three digits, so "1,2400" reads as 1.
    if (first == place || first > place + 3 || text_[place] == u'0') return first;
    qsizetype to = first;
    while (isAnyOf(to, u",") && afterDigits(to + 1) == to + 4) to += 4;
    return to;
}

QString TextScanner::take(qsizetype from, qsizetype to) {
    // An empty read must not move the position, not even past the skipped characters.
    if (to > from) position_ = to;
    return text_.mid(from, to - from);
}
