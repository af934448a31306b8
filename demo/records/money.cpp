/*
 * Converts amounts from dollars, in which the shop reckons, to the customer's currency and writes
 * them as text. The currency is chosen anew from each request, and format() rounds through
 * convert(), so the number shown is the number converted. The table is built once and stays for
 * the whole run, which is why find() and of() can hand out pointers and references into it.
 */
#include "demo/records/money.h"

#include <QLocale>

const QList<DemoCurrency>& DemoCurrency::all() {
    // The dollar has to stay first, because of() falls back to the first entry. The number after
    // the symbol is how much of the currency one dollar buys.
    static const QList<DemoCurrency> currencies{{"USD", "US$", 1},
                                                {"EUR", "€", 0.92},
                                                {"GBP", "£", 0.79},
                                                {"AUD", "AU$", 1.52},
                                                {"CAD", "CA$", 1.36},
                                                {"RUB", "руб.", 88.5, true, false},
                                                {"BRL", "R$", 5.1},
                                                {"CHF", "SFr", 0.9},
                                                {"DKK", "Dkr", 6.87},
                                                {"PHP", "₱", 57.2},
                                                {"SGD", "S$", 1.35},
                                                {"CZK", "Kč", 23.1, true, false},
                                                {"HUF", "Ft", 362, false, false},
                                                {"MXN", "Mex$", 17.4},
                                                {"NOK", "Kr", 10.7},
                                                {"NZD", "$", 1.65},
                                                {"PLN", "zł", 3.98, true, false},
                                                {"THB", "฿", 36.4},
                                                {"HKD", "HK$", 7.82},
                                                {"ILS", "₪", 3.71},
                                                {"SEK", "Kr", 10.6},
                                                {"ZAR", "R", 18.6},
                                                {"KRW", "₩", 1360, false},
                                                {"CLP", "$", 935, false},
                                                {"TRY", "TRY", 32.3, true, false},
                                                {"INR", "Rs", 83.4},
                                                {"JPY", "JPY", 110, false, false},
                                                {"AED", "AED", 3.67},
                                                {"MYR", "RM", 4.72},
                                                {"IDR", "Rp", 16100, false},
                                                {"UAH", "₴", 39.8},
                                                {"KWD", "K.D.", 0.31},
                                                {"QAR", "QR.", 3.64},
                                                {"BHD", "BD.", 0.38},
                                                {"SAR", "S.R.", 3.75}};
    return currencies;
}

// Compares the code exactly, so "eur" is not found. Null means that the table has no such
// currency.
const DemoCurrency* DemoCurrency::find(const QString& code) {
    const auto found = std::ranges::find(all(), code, &DemoCurrency::code);
    return found == all().end() ? nullptr : &*found;
}

const DemoCurrency& DemoCurrency::of(const DemoRequest& request) {
    // The parameter goes before the request's own currency. An unknown or empty code is passed
    // over without an error, so this always ends with a currency.
    for (const QString& code : {request.param("currency"), request.currency()})
        if (const DemoCurrency* found = find(code)) return *found;
    return all().first();
}

QString DemoCurrency::format(double dollars) const {
    // The English locale groups thousands with commas and uses a decimal point in every currency:
    // 1500 with cents is "1,500.00". 49 dollars at 0.92 become "€45.08".
    const QString number = QLocale(QLocale::English).toString(convert(dollars), 'f', hasCents ? 2 : 0);
    return symbolLeads ? symbol + number : number + symbol;
}

double DemoCurrency::convert(double dollars) const {
    const double amount = dollars * perDollar;
    // Going through text gives the same two decimals that a customer reads: 3.33 dollars are
    // 3.0636 euros and become 3.06. Without cents the amount is rounded to a whole number, so at
    // 110 yen the same price is 366.3 and becomes 366.
    return hasCents ? QString::number(amount, 'f', 2).toDouble() : std::round(amount);
}

QString priceText(const DemoRequest& request, double dollars) {
    return DemoCurrency::of(request).format(dollars);
}

// For sums that stay in dollars; convert() does its own rounding. 23.4567 becomes 2345.67, then
// 2346, then 23.46.
double roundedToCents(double dollars) {
    return std::round(dollars * 100) / 100;
}
