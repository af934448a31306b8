#pragma once

#include <concepts>
#include <limits>

// For counting on from a number that the shop has sent, which may be any: the sum stops at the ends of its type.
template <std::signed_integral Number>
Number saturatedSum(Number number, std::type_identity_t<Number> added) {
    using Limits = std::numeric_limits<Number>;
    if (added > 0 && number > Limits::max() - added) return Limits::max();
    if (added < 0 && number < Limits::min() - added) return Limits::min();
    return number + added;
}
