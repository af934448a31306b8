#pragma once

#include "payment/payment.h"

// Pays by a Brazilian card in instalments.
class BrazilHandler {
public:
    static void pay(const Payment& payment);
};
