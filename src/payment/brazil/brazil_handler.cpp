#include "payment/brazil/brazil_handler.h"

#include "platform/core/pending.h"

void BrazilHandler::pay(const Payment&) {
    PENDING("BrazilHandler::pay");
}
