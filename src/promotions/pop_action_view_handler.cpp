/*
 * Offers static entry points for pop-up events, each of which only marks itself as pending under
 * its own name.
 */
#include "promotions/pop_action_view_handler.h"

#include "platform/core/pending.h"

void PopActionViewHandler::addEvents(const Json& events) {
    PENDING("PopActionViewHandler::addEvents");
}

void PopActionViewHandler::setIndexPopEvent(const Json& event) {
    PENDING("PopActionViewHandler::setIndexPopEvent");
}

void PopActionViewHandler::invoke() {
    PENDING("PopActionViewHandler::invoke");
}
