#include "toolkit/lists/scroll_axis.h"

namespace {

// Right at an edge the content follows this part of the finger's way; it never gets further out than the reach.
constexpr double give = 0.55;
constexpr double reach = 600;
constexpr double springRate = 14;
constexpr double slowestVelocity = 10;
constexpr double flickVelocity = 250;

double stretchOf(double pull) {
    return give * pull / (1 + give * std::abs(pull) / reach);
}

double pullOf(double stretch) {
    return stretch / give / (1 - std::abs(stretch) / reach);
}

}  // namespace

double ScrollAxis::nearestRest(double offset) const {
    return std::clamp(offset, min, max);
}

double ScrollAxis::dragged(double offset, double by) const {
    if (!bounces) return nearestRest(offset + by);
    const double stretch = std::clamp(offset - nearestRest(offset), -0.9 * reach, 0.9 * reach);
    const double finger = nearestRest(offset) + pullOf(stretch) + by;
    return nearestRest(finger) + stretchOf(finger - nearestRest(finger));
}

ScrollAxis::Flight ScrollAxis::flown(Flight flight, double seconds, double friction) const {
    const double edge = nearestRest(flight.offset);
    const double stretch = flight.offset - edge;
    if (stretch == 0) {
        if (std::abs(flight.velocity) < slowestVelocity) return {edge};
        const double kept = std::exp(-friction * seconds);
        const double offset = flight.offset + flight.velocity * (1 - kept) / friction;
        if (!bounces && offset != nearestRest(offset)) return {nearestRest(offset)};
        return {offset, flight.velocity * kept};
    }

    // A critically damped spring.
    const double swing = flight.velocity + springRate * stretch;
    const double kept = std::exp(-springRate * seconds);
    const double left = (stretch + swing * seconds) * kept;
    const bool isBack = left * stretch <= 0 || std::abs(left) < 0.25;
    if (isBack || !bounces) return {edge};
    return {edge + left, (flight.velocity - springRate * swing * seconds) * kept};
}

bool ScrollAxis::isAtRest(Flight flight) const {
    return flight.offset == nearestRest(flight.offset) && std::abs(flight.velocity) < slowestVelocity;
}

double ScrollAxis::pageOffset(Flight flight, double pageLength) const {
    if (pageLength <= 0) return nearestRest(flight.offset);
    const double page = flight.offset / pageLength;
    if (flight.velocity > flickVelocity) return nearestRest(std::ceil(page) * pageLength);
    if (flight.velocity < -flickVelocity) return nearestRest(std::floor(page) * pageLength);

    // The last page may be shorter than the others.
    const double before = nearestRest(std::floor(page) * pageLength);
    const double after = nearestRest(std::ceil(page) * pageLength);
    return flight.offset - before < after - flight.offset ? before : after;
}
