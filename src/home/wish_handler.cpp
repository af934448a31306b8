/*
 * Reports the call as pending and loads no ids.
 */
#include "home/wish_handler.h"

#include "platform/core/pending.h"

void WishHandler::initRemoateWishlistIds() {
    PENDING("WishHandler::initRemoateWishlistIds");
}
