#pragma once

#include "platform/json/json.h"

class KelbViewController;

// A snap-up is bought without the cart: the shop reserves one piece, and the customer pays it with PayPal at once.
class SnapUpOrder {
public:
    struct Choice {
        QString warehouse;
        QString shipping;
        // In the cart's format.
        QString options;
    };

    static void place(KelbViewController& page, const Json& product, const Choice& choice);
};
