#pragma once

#include <QColor>
#include <QSizeF>

#include "platform/json/json.h"

class RichText;

// What screens do with a text: cutting, reading parts of addresses, measuring, prices.
class KelbString {
public:
    static QString trimStupidBackendLineCode(const QString& text);
    // Tabs and line breaks go, and the blanks at both ends; blanks inside stay.
    static QString removeAllSpaces(const QString& text);
    // The part before, or after, the first mark; the whole text when there is none.
    static QString cutCharIfHas(const QString& text, const QString& mark);
    static QString cutCharAfterIfHas(const QString& text, const QString& mark);
    static int scanIntAfter(const QString& text, const QString& mark);

    // Ignoring case.
    static bool isEq(const QString& text, const QString& other);
    static bool containInArrayStr(const QString& text, const QString& commaSeparated);
    // It begins with a number.
    static bool isNumber(const QString& text);

    static QString replaceHTTPS(const QString& text);
    static QString intercept(const QString& url, const QString& parameter);
    // The id in a shop address: "-p-" finds 431 in "/lamp-p-431.html".
    static QString clippingCharacter(const QString& url, const QString& prefix);
    static QString matchingForDomainName(const QString& url);
    // The address to load a picture from; the shop's logo for an empty text.
    static QString imgUrl(const QString& text);

    // "#ff6600", or "#ff6600.5" with the opacity in tenths.
    static QColor Color(const QString& text);
    static QSizeF sizeWithFont(const QString& text, int fontSize, double width);
    static QSizeF sizeWithBoldFont(const QString& text, int fontSize, double width);
    static RichText strikethroughStyle(const QString& text);

    // "1,234.50", or "1,235" without decimals.
    static QString currencyFormat(const Json& value, bool withDecimals);
};
