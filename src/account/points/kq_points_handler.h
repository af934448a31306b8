#pragma once

// Turns referral credits and the rating of the app into points, and tells the customer.
class KQPointsHandler {
public:
    // Redeems the credits, once a day.
    static void checkGainedPoints();
    // Type 2 is the rating, 3 redeemed credits. It is kept until the shop has granted it.
    static void claim(int type, int credits, int points);
    // All that the shop has not granted her yet.
    static void sendClaims();
};
