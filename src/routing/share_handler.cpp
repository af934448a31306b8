/*
 * Each member only calls PENDING with its own name; its argument goes unread.
 */
#include "routing/share_handler.h"

#include "platform/core/pending.h"

ShareHandler::ShareHandler(const Json& product) {
    PENDING("ShareHandler::ShareHandler");
}

void ShareHandler::shareToFacebook(const Ref<ViewController>& screen) {
    PENDING("ShareHandler::shareToFacebook");
}
