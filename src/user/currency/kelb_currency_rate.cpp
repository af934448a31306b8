/*
 * Builds a currency's rate from the shop's reply and writes dollar amounts with it. A row holds,
 * in this order, the rate, the symbol, whether the symbol goes in front, and the decimal places.
 */
#include "user/currency/kelb_currency_rate.h"

#include "app/util/kelb_string.h"

namespace {

// The currency's own row wins, even with a factor of 0, which then makes `initSuccess` false. Next
// comes the general factor if above 0, and last `currencyLoss`.
double lossOf(const Json& reply, const QString& code, double generalLoss) {
    for (const Json& row : reply["lossRates"])
        if (KelbString::isEq(row.safeString("currencyName"), code)) return row["currencyRate"].toFloat();
    return generalLoss > 0 ? generalLoss : reply["currencyLoss"].toFloat();
}

}  // namespace

KelbCurrencyRate KelbCurrencyRate::fromReply(const Json& reply, const QString& code) {
    const Json row = reply["rate"][code].toList();
    const double generalLoss = reply["currencyKQLoss"].toFloat();
    const double loss = lossOf(reply, code, generalLoss);
    const double rate = row.at(0).toFloat();
    // Dollars need neither rate nor factor, as `number` leaves them unconverted.
    const bool canConvert = code == u"USD" || (rate > 0 && loss > 0);
    return {.currencyLoss = loss,
            .currencyKQLoss = generalLoss,
            .initSuccess = row.count() > 0 && canConvert,
            .rate = rate,
            .symbol = row.at(1).toText(),
            .isPrefix = row.at(2).toBool(),
            .place = row.at(3).toFloat(),
            .name = code};
}

QString KelbCurrencyRate::number(double usd) const {
    // With a rate of 0.9 and a factor of 1.1, 10 dollars become 9.9. The fixed format passes this
    // on as "9.900000" and keeps large amounts out of exponent notation.
    const double amount = name == u"USD" ? usd : (rate * currencyLoss) * usd;
    return KelbString::currencyFormat(QString::number(amount, 'f', 6), place != 0);
}

QString KelbCurrencyRate::price(double usd) const {
    return isPrefix ? symbol + number(usd) : number(usd) + symbol;
}
