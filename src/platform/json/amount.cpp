#include "platform/json/amount.h"

#include "platform/json/json.h"
#include "platform/text/text_scanner.h"

std::optional<double> amountOf(const Json& value) {
    if (!value.isText()) return value.isNumber() && !value.isBool() ? std::optional(value.toFloat()) : std::nullopt;
    TextScanner scanner(value.toText());
    const std::optional<double> amount = scanner.readFloat();
    return scanner.isAtEnd() ? amount : std::nullopt;
}
