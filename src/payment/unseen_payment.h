#pragma once

#include <QString>

#include "platform/core/ref.h"

// What the next start has to say of a payment, should the app end before she has seen how that has ended. It stands on
// the disk from before the shop can charge. In the background she sees nothing. Each wish to pay has its own, so the
// end of one payment says nothing of another.
struct UnseenPayment : Counted {
    static constexpr auto inDoubt = "PAY.IN.DOUBT";

    // It is on its way, and may arrive unheard.
    void begin();
    // With the text that says how, where that is known.
    void end(const QString& howKey = inDoubt);
    // She has read it.
    void forget();
    // Of the run before, once the start knows who is there: nobody else hears of a customer's payment.
    static void tell();

    // "" for a guest.
    QString customer;
    QString textKey = inDoubt;
    // In the background: she sees it as soon as she is back.
    bool hasEnded = false;
};
