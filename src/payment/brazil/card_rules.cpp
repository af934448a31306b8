/*
 * Holds the rules for what is typed into the card form, without any view: the brand by the first
 * digits, the expiry date and its problem, and the grouping of card number, expiry and CPF. All
 * three groupings go through regrouped, which drops everything but the digits and writes the
 * separators anew, so text that is already grouped comes out the same.
 */
#include "payment/brazil/card_rules.h"

#include <QRegularExpression>

namespace {

constexpr int yearsAhead = 20;

struct BrandPattern {
    CardBrand brand;
    const char* pattern;
};

// The first that matches wins. Aura takes every number that begins with 5, so it follows all others that may.
const BrandPattern brands[] = {
    {{"American Express", "ic_card_amex.png", 15, 15, 4}, R"(^3[47]\d*)"},
    {{"Visa", "ic_card_vis.png"}, R"(^4\d*)"},
    {{"Discover Network", "ic_card_discover.png"}, R"(^(6011|65|64[4-9]|622)\d*)"},
    {{"MasterCard", "ic_card_mastercard.png"}, R"(^(5[1-5]|222[1-9]|22[3-9]|2[3-6]|27[0-1]|2720)\d*)"},
    {{"Hipercard", "ic_card_hipercard.png", 16, 19}, R"(^(?:606282|637095|637568)\d{10}|38\d{14,17})"},
    {{"Elo", "ic_card_elo.png", 6, 30},
     "^(?:50670[7-8]|506715|50671[7-9]|50672[0-1]|50672[4-9]|50673[0-3]|506739|50674[0-8]|50675[0-3]|50677[4-8]|"
     "50900[0-9]|50901[3-9]|50902[0-9]|50903[1-9]|50904[0-9]|50905[0-9]|50906[0-4]|50906[6-9]|50907[0-2]|50907[4-5]|"
     "636368|636297|504175|438935|40117[8-9]|45763[1-2]|457393|431274|50907[6-9]|50908[0-9]|627780)[0-9]*$"},
    {{"Aura", "ic_card_aura.png", 19, 19}, R"(^5\d*)"},
    {{"Diners", "ic_card_diners.png", 14, 14}, R"(^(36|38|30[0-5])\d*)"},
};

// `separatorBefore` answers what stands before the digit with that index.
GroupedDigits regrouped(const GroupedDigits& field, const char* (*separatorBefore)(int index)) {
    const QString digits = GroupedDigits::digitsOf(field.text);
    // Separators come and go, so the caret is kept as a count of digits. With "12345" and the
    // caret at 5, the result is "1234 5" with the caret at 6.
    const qsizetype digitsBeforeCaret = GroupedDigits::digitsOf(field.text.left(field.caret)).size();
    GroupedDigits result;
    for (int index = 0; index < digits.size(); ++index) {
        // A separator is written only together with the digit after it, so none stands at the end:
        // "1234" gets its space when the fifth digit comes. Index 0 is left out because it divides
        // evenly by any group size.
        if (index > 0) result.text += separatorBefore(index);
        result.text += digits[index];
        if (index < digitsBeforeCaret) result.caret = int(result.text.size());
    }
    return result;
}

}  // namespace

// The answer can change while the customer types: "5041" is Aura, "504175" is Elo. The reference
// stays valid, as it points to static data.
const CardBrand& CardBrand::of(const QString& digits) {
    static const CardBrand unknown;
    for (const auto& [brand, pattern] : brands)
        if (digits.contains(QRegularExpression(pattern))) return brand;
    return unknown;
}

CardExpiry CardExpiry::of(const QString& text) {
    // "05/27" gives month 5 and year 2027, while "05/2" and "05" give year 0.
    const QString year = text.section(u'/', 1);
    return {text.section(u'/', 0, 0).toInt(), year.size() == 2 ? 2000 + year.toInt() : 0};
}

CardExpiry::Problem CardExpiry::problem(QDate today) const {
    const int lastYear = today.year() + yearsAhead;
    if (month < 1 || month > 12) return Problem::Month;
    // With today in June 2025 the last year is 2045. "05/25" is over and "06/45" is too far ahead,
    // so both are problems of the month, while "06/25" and "05/45" pass.
    if (month < today.month() ? year == today.year() : year == lastYear) return Problem::Month;
    // A year that is not complete is 0 and so ends up here as a problem of the year.
    return year < today.year() || year > lastYear ? Problem::Year : Problem::None;
}

QString GroupedDigits::digitsOf(const QString& text) {
    // Compares with plain characters because QChar::isDigit would also accept the digits of other
    // scripts.
    return QString(text).removeIf([](QChar character) { return character < u'0' || character > u'9'; });
}

GroupedDigits GroupedDigits::asCardNumber() const {
    return regrouped(*this, [](int index) { return index % 4 == 0 ? " " : ""; });
}

GroupedDigits GroupedDigits::asExpiry() const {
    // "5" becomes "05" at once, with the caret behind it. "0" and "1" wait, since a second digit
    // can still make a month of them.
    if (text.size() == 1 && text.toInt() > 1) return {u'0' + text, 2};
    return regrouped(*this, [](int index) { return index % 2 == 0 ? "/" : ""; });
}

GroupedDigits GroupedDigits::asCpf() const {
    // Eleven digits come out as "123.456.789-01". Index 9 is tested first because it is a multiple
    // of 3 as well and would get a dot.
    return regrouped(*this, [](int index) { return index == 9 ? "-" : index % 3 == 0 ? "." : ""; });
}
