#pragma once

#include <QString>

// What the next start has to say of a payment, should the app end before she has seen how that has ended. It stands on
// the disk from before the shop can charge. In the background she sees nothing.
struct UnseenPayment {
    // It is on its way, and may arrive unheard.
    static void begin();
    // With the text that says how, where that is known.
    static void end(const QString& textKey = inDoubt);
    // She has read it.
    static void forget();
    // Once the start knows who is there: nobody else hears of a customer's payment.
    static void tell();

    static constexpr auto inDoubt = "PAY.IN.DOUBT";
};
