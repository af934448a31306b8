/*
 * Reads an amount of money strictly, and decides whether a fee is free by that number or, failing
 * it, by the digits in its texts.
 */
#include "platform/json/amount.h"

#include "platform/json/json.h"
#include "platform/text/text_scanner.h"

std::optional<double> amountOf(const Json& value) {
    if (!value.isText()) return value.isNumber() && !value.isBool() ? std::optional(value.toFloat()) : std::nullopt;
    TextScanner scanner(value.toText());
    const std::optional<double> amount = scanner.readFloat();
    return scanner.isAtEnd() ? amount : std::nullopt;
}

bool isFree(const Json& amount, const QString& text) {
    if (const std::optional<double> read = amountOf(amount)) return *read <= 0;
    // digitValue() is -1 for what is no digit, so letters, signs and zeros pass.
    return std::ranges::none_of(amount.toText() + text, [](QChar sign) { return sign.digitValue() > 0; });
}
