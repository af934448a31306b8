#pragma once

#include <QColor>

class View;

// What the style strings of views and of labels have in common.
class StyleWords {
public:
    // The number that stands in a word after its first `skipped` characters, or 0.
    static int intIn(const QString& word, qsizetype skipped = 0);
    static double floatIn(const QString& word, qsizetype skipped = 0);
    // What hexColor() reads, or a name such as "white".
    static QColor color(const QString& word);
    // "#3bc6a5", or a colour of ShopLook such as "#accent".
    static QColor hexColor(const QString& word);

    // Below 1 the tag, else a clipped corner radius.
    static void applyNumber(View& view, int number);
    // A number, "hide" or a border such as "{#eeeeee:1}". Answers no for any other word.
    static bool apply(View& view, const QString& word);
};
