#pragma once

// Which products the customer has wished.
class WishHandler {
public:
    static void initRemoateWishlistIds();
};
