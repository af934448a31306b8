#pragma once

#include <QString>
#include <optional>

// Reads a text from left to right. Before each read it passes over the skipped characters, which are blanks and line
// breaks unless others are set. A read that finds nothing leaves the position as it was.
class TextScanner {
public:
    explicit TextScanner(const QString& text) : text_(text) {}

    const QString& text() const { return text_; }
    // An empty set skips nothing; no set at all brings back blanks and line breaks.
    void setSkipped(const std::optional<QString>& characters) { skipped_ = characters; }
    void setIgnoresCase(bool ignores) { case_ = ignores ? Qt::CaseInsensitive : Qt::CaseSensitive; }

    qsizetype position() const { return position_; }
    void setPosition(qsizetype position);
    // Nothing but skipped characters is left.
    bool isAtEnd() const;

    // Passes over the mark when it comes next.
    bool read(QStringView mark);
    // The characters of the set that come next.
    QString readRun(QStringView characters);
    // Passes over everything up to the mark, and the mark. Stops at the end when it does not come.
    bool skipPast(QStringView mark);
    // These stop before the mark, or at the end when it does not come. The answer may be empty.
    QString readUpTo(QStringView mark);
    QString readUpToAnyOf(QStringView characters);

    // Sign and digits. Too large: the nearest limit.
    std::optional<qint64> readInt();
    // The same with a decimal point and an exponent. The thousands may be grouped by commas: "1,240.50".
    std::optional<double> readFloat();

    // Where the next read begins: after the skipped characters.
    qsizetype start() const;

private:
    bool isAnyOf(qsizetype place, QStringView characters) const;
    qsizetype afterSign(qsizetype place) const;
    qsizetype afterDigits(qsizetype place) const;
    qsizetype afterGroups(qsizetype place) const;
    QString take(qsizetype from, qsizetype to);

    QString text_;
    std::optional<QString> skipped_;
    Qt::CaseSensitivity case_ = Qt::CaseSensitive;
    qsizetype position_ = 0;
};
