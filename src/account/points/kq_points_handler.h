#pragma once

// Turns referral credits and the rating of the app into points, and tells the customer.
class KQPointsHandler {
public:
    // Redeems the credits, once a day.
    static void checkGainedPoints();
    // Type 2 is the rating, 3 redeemed credits.
    static void gainPoints(int type, int credits, int points);
    // The same, but only with the next sendClaims(), be it in another run.
    static void claim(int type, int credits, int points);
    // All claims of this customer that the shop has not answered yet.
    static void sendClaims();
};
