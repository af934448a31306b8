#pragma once

#include "payment/payment.h"

// Orders for cash on delivery. The place-order page makes one at first use and keeps it.
class CodPayHandler : public Counted {
public:
    void requestPay(const Payment& payment);
};
