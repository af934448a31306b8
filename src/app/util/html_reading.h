#pragma once

#include <QString>

class TextScanner;

// Steps that the readers and cleaners of HTML have in common.

// Passes over an attribute's value, from just after its "=". A ">" between quotes belongs to the value.
void skipAttributeValue(TextScanner& scanner);

// The shop's server stores quotes with backslashes in front.
QString withPlainQuotes(QString text);

// Without CR and TAB, and with one line feed for each run of them.
QString withSingleLineBreaks(QString text);

// With "&lt;" for each "<" that opens no tag, such as that of "5 < 6". Else the words after it go with the tags.
QString withoutLooseAngles(QString text);

// Each of the pieces replaced, one after another.
QString withReplaced(QString text, std::initializer_list<const char*> pieces, const QString& replacement);
