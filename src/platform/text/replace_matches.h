#pragma once

#include <QRegularExpression>

// The text with each match of the pattern replaced by what the function answers for it.
template <class Replacement>
QString replaceMatches(const QString& text, const QRegularExpression& pattern, Replacement replacement) {
    QString result;
    qsizetype copied = 0;
    for (const QRegularExpressionMatch& match : pattern.globalMatch(text)) {
        result += QStringView(text).mid(copied, match.capturedStart() - copied);
        result += replacement(match);
        copied = match.capturedEnd();
    }
    return copied == 0 ? text : result += QStringView(text).mid(copied);
}
