/*
 * Decides from the distance and speed of a drag whether the board turns a page, and how long the
 * movement lasts.
 */
#include "reviews/board/board_drag.h"

#include <algorithm>
#include <cmath>

int BoardDrag::target() const {
    const int neighbour = page + direction;
    return neighbour >= 0 && neighbour < pageCount ? neighbour : page;
}

BoardDrag::Release BoardDrag::release(double velocity) const {
    // Displacement counts to the left but velocity to the right, hence the minus. With direction 0
    // both products are 0 and the page stays.
    const bool turns = displacement * direction > 100 || -velocity * direction > 500;
    // A page 320 wide, dragged 120 towards the next and released at -800, turns in 200 / 800 =
    // 0.25 seconds. Slow releases count as 400, and no movement is shorter than 0.15.
    const double seconds = (pageWidth - std::abs(displacement)) / std::max(std::abs(velocity), 400.0);
    return {turns ? target() : page, std::max(seconds, 0.15)};
}
