#include "platform/core/ratio.h"

double ratio(const Json& width, const Json& height, double fallback) {
    if (height.toFloat() == 0) return fallback;
    const double quotient = width.toFloat() / height.toFloat();
    return std::isnormal(quotient) ? quotient : fallback;
}
