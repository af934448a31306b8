/*
 * Describes a style as a list of typed tokens. The converting constructors are implicit, so one
 * braced list can mix texts, colours, numbers and borders. `kind` tells which members of a token
 * count; the others keep their defaults.
 */
#pragma once

#include <QColor>
#include <QList>
#include <QString>

// What setCss() takes: a text such as "#f3f3f3,4,{#eeeeee:1}", or tokens of several kinds:
// `{color, Style::Border{line, 0.5}, 4}`.
struct Style {
    struct Border {
        QColor color;
        double width = 0;
    };

    struct Token {
        enum class Kind { Text, Color, Number, Border };

        Token(const char* text) : text(text) {}
        Token(const QString& text) : text(text) {}
        Token(QColor color) : kind(Kind::Color), color(color) {}
        // Without this overload a literal 0 would be ambiguous, as it converts equally well to a
        // pointer and to a double.
        Token(int number) : kind(Kind::Number), number(number) {}
        Token(double number) : kind(Kind::Number), number(number) {}
        Token(Border border) : kind(Kind::Border), color(border.color), number(border.width) {}

        Kind kind = Kind::Text;
        QString text;
        QColor color;
        double number = 0;
    };
    using Tokens = QList<Token>;

    Style() = default;
    Style(const char* text);
    Style(const QString& text);
    Style(Border border);
    Style(std::initializer_list<Token> tokens);

    Tokens tokens;
};
