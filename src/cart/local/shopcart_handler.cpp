/*
 * Holds one reply for each app, which the setter replaces whole and the getter hands out.
 */
#include "cart/local/shopcart_handler.h"

#include "platform/core/per_app.h"

namespace {

PerApp<Json> keptReply;

}  // namespace

Json ShopcartHandler::tempJsonData() {
    return *keptReply;
}

void ShopcartHandler::setTempJsonData(const Json& reply) {
    *keptReply = reply;
}
