#pragma once

#include "payment/payment.h"

// Pays with PayPal: asks the shop for a checkout token and opens PayPal's page with it.
class PaypalHandler {
public:
    static void pay(const Payment& payment);
};
