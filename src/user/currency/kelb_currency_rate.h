#pragma once

#include "platform/json/json.h"

// How US dollars turn into one currency and how that is written. As made, it is the dollar itself.
struct KelbCurrencyRate {
    // `initSuccess` is no when the shop's reply has no row for the code, or would make everything cost nothing.
    static KelbCurrencyRate fromReply(const Json& reply, const QString& code);

    QString number(double usd) const;
    QString price(double usd) const;

    // The shop's factor on top of the rate.
    double currencyLoss = 1;
    // The factor for all currencies, when above 0.
    double currencyKQLoss = 0;
    bool initSuccess = true;
    double rate = 1;
    QString symbol = "US$";
    bool isPrefix = true;
    // Two decimals are shown unless this is 0.
    double place = 2;
    QString name = "USD";
};
