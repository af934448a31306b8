#pragma once

#include <QString>
#include <optional>

class Json;

// An amount of money: a number, or a text that is nothing else, like "1,240.50". Nothing for what is no amount, so that
// "1.240,50" or "free" is never paid as one.
std::optional<double> amountOf(const Json& value);

// Whether a fee costs nothing. Where its amount cannot be read, any digit but 0 in it or in `text` says no: "US$0.00"
// is free, "0,99" is not. The text is the shop's own for a fee that always applies. Of one that can be chosen it may
// name the price also where it was not.
bool isFree(const Json& amount, const QString& text = {});
