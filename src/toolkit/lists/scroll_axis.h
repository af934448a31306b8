#pragma once

// How content moves along one axis of a scroll view: under the finger, and after it has gone.
struct ScrollAxis {
    struct Flight {
        double offset = 0;
        double velocity = 0;
    };

    double nearestRest(double offset) const;
    // Past an edge the content follows the finger less and less.
    double dragged(double offset, double by) const;
    // Slows down by `friction` a second, and springs back from beyond an edge.
    Flight flown(Flight flight, double seconds, double friction) const;
    bool isAtRest(Flight flight) const;
    // The page on which content comes to lie that was let go with this velocity.
    double pageOffset(Flight flight, double pageLength) const;

    double min = 0;
    double max = 0;
    bool bounces = true;
};
