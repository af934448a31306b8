#include "promotions/float_event_handler.h"

#include "platform/core/pending.h"

void FloatEventHandler::processStartupEvent(const Json& event, const Ref<ViewController>& screen) {
    PENDING("FloatEventHandler::processStartupEvent");
}
