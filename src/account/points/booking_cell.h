#pragma once

#include "toolkit/lists/cell.h"

class Json;

// One line of the history of points or credits: what for, when, and how many came or went.
class BookingCell : public Cell {
public:
    static constexpr double plainHeight = 64;

    using Cell::Cell;

    // A higher cell keeps the rest free for its screen.
    void show(const Json& booking);
};
