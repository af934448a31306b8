#pragma once

#include <QList>
#include <QString>

// A link found in plain text: where it stands, and its address with a scheme.
struct TextLink {
    qsizetype start = 0;
    qsizetype length = 0;
    QString url;
};

// Web and mail addresses, in order.
QList<TextLink> findLinks(const QString& text);

// Begins with "http://" or "https://", in any case.
bool hasWebScheme(const QString& text);
// The whole text is an http or https address of words, dots and slashes; one with a query is not.
bool isWebAddress(const QString& text);
