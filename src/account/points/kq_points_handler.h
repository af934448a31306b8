#pragma once

// Turns referral credits and the rating of the app into points, and tells the customer.
class KQPointsHandler {
public:
    // Looks at the credits once a day. What was redeemed earlier and not yet granted is claimed again at every call.
    static void checkGainedPoints();
    // Type 2 is the rating, 3 redeemed credits.
    static void gainPoints(int type, int credits, int points);
};
