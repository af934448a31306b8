#pragma once

#include "payment/payment.h"

// Starts the methods that are paid in a web page: Boleto, iDEAL, Yandex, WebMoney and Sofort, each by its codes.
class WebPayHandler {
public:
    static bool handles(const QString& payCode);
    // The pay result is the method's success key with "1". These pages never report a failure.
    static void pay(const QString& payCode, const Payment& payment);
};
