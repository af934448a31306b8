#pragma once

#include "payment/payment.h"

class BrazilPayViewController;

// Pays by a Brazilian card in instalments.
class BrazilHandler {
public:
    static void pay(const Payment& payment);
    // Lets the open page try another card. It closes when that cannot be.
    static void renew(BrazilPayViewController& page, const Payment& payment);
};
