#pragma once

#include <QByteArray>
#include <QString>

// Character sets go by their usual names: "utf-8", "gb18030", "big5".
bool isKnownCharset(const QString& charset);
// Drops invalid bytes. An unknown set reads as ISO-8859-1.
QString decodeText(const QByteArray& bytes, const QString& charset);
// Drops what the set cannot write. An unknown set writes as ISO-8859-1.
QByteArray encodeText(const QString& text, const QString& charset);

// Puts U+FFFD for each half of a UTF-16 pair that lacks the other.
QString withoutLoneHalves(QString text);
