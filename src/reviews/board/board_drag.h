#pragma once

// One sideways drag over a board of pages. Its first step fixes the page that it can lead to.
struct BoardDrag {
    struct Release {
        int page = 0;
        double seconds = 0;
    };

    // The neighbour that the drag leads to; at either end of the board the page itself.
    int target() const;
    // Where the board comes to rest and how long it takes. The velocity is in points a second, to the right.
    Release release(double velocity) const;

    int page = 0;
    int pageCount = 0;
    double pageWidth = 0;
    // -1 towards the former page, 1 towards the next; 0 before the first step.
    int direction = 0;
    // How far the finger is left of where it began.
    double displacement = 0;
};
