#pragma once

#include "payment/payment.h"

class CodMessageHandler;

// Orders for cash on delivery, once the customer's phone is confirmed. The place-order page makes one at first use and
// keeps it, and with it the sheet and all that was typed there, until the address changes.
class CodPayHandler : public Counted {
public:
    ~CodPayHandler() override;

    void requestPay(Payment payment);
    // Drops an order that still waits for its code: the total that was agreed to may not be the one to come.
    void giveUp();

private:
    Ref<CodMessageHandler> codMessageHandler_;
    // The one whose dialling code and phone the sheet was drawn with.
    Json address_;
};
