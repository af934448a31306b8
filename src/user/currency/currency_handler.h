#pragma once

#include "app/net/kelb_currency.h"

// The customer's currency, the exchange rates and the text of every price. Amounts are US dollars.
// Changed on the main thread; any thread may read.
class CurrencyHandler {
public:
    static KelbCurrency currency();
    static QString usingCurrencyName();
    static bool isUsing(const QString& code);
    // Prices and app cookies follow; nothing is stored or posted. A code that is not in the list changes nothing.
    static void setCurrency(const KelbCurrency& currency);
    static void setCurrentCurrency(const QString& code);

    // No without a rate for the customer's currency: prices are formatted in dollars then.
    static bool canConvert();

    static QList<KelbCurrency> allCurrencys();
    // Asks the shop for its currencies and rates.
    static void initExchangeRate();
    // Makes and stores the list from the last rates.
    static void setAllCurrency();

    // "US$1,234.50", "135,795JPY"
    static QString getCurrencyPrice(double usd);
    static QString formatNoSymbolPrice(double usd);
    // Of "min" and "max": "US$1.00~2.50", or one price when they are equal.
    static QString getAttrRangeString(const Json& range);
};
