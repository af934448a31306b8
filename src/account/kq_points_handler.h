#pragma once

// Rewards the customer with points.
class KQPointsHandler {
public:
    static void checkGainedPoints();
    static void gainPoints(int type, int credits, int points);
};
