#pragma once

#include "payment/payment.h"

class CardKit;

// Has the shop charge the nonce of a card or device payment, with the device data for its fraud screening.
// Whatever comes of it, the customer's client token is spent.
struct NoncePost {
    enum class Kind { Card, Device };

    void postNonceToServer(CardKit& client) const;

    Kind kind = Kind::Card;
    QString nonce;
    Payment payment;
    // They replace fields of the same name.
    Json appendData;
    // Before the payment's own receivers.
    Callback<void(bool isPaid)> onAnswer;
};
