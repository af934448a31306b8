#pragma once

#include <optional>

class Json;

// An amount of money: a number, or a text that is nothing else, like "1,240.50". Nothing for what is no amount, so that
// "1.240,50" or "free" is never paid as one.
std::optional<double> amountOf(const Json& value);
