#include "payment/cash/cod_pay_handler.h"

#include "platform/core/pending.h"

void CodPayHandler::requestPay(const Payment&) {
    PENDING("CodPayHandler::requestPay");
}
