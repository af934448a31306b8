/*
 * Cuts a style text at its commas and keeps empty pieces, because a token's place decides its
 * meaning: in ",#accent" the colour is still second.
 */
#include "toolkit/view/style.h"

Style::Style(const char* text) : Style(QString::fromUtf8(text)) {}

Style::Style(const QString& text) {
    tokens.reserve(text.count(u',') + 1);
    for (const QStringView token : QStringView(text).tokenize(u',')) tokens.emplaceBack(token.toString());
}

Style::Style(Border border) : tokens{Token(border)} {}

Style::Style(std::initializer_list<Token> tokens) : tokens(tokens) {}
