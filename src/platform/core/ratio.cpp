/*
 * Divides two sizes from JSON and replaces quotients that are of no use.
 */
#include "platform/core/ratio.h"

double ratio(const Json& width, const Json& height, double fallback) {
    if (height.toFloat() == 0) return fallback;
    const double quotient = width.toFloat() / height.toFloat();
    // Refuses 0, infinity, NaN and subnormal numbers alike.
    return std::isnormal(quotient) ? quotient : fallback;
}

double pictureRatio(const Json& width, const Json& height) {
    constexpr double slimmest = 1.0 / 20;
    const double shape = ratio(width, height, 1);
    // 100 by 2000 gives 0.05 and stays; 100 by 2100 becomes 1. Two negative sizes have a positive
    // quotient, hence the test of the width.
    return width.toFloat() > 0 && shape >= slimmest ? shape : 1;
}
