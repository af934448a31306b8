#pragma once

// For a payment whose answer was lost or not waited for: it may have arrived all the same.
struct PaymentInDoubt {
    // Says so. While that can be read, it is not said again.
    static void tell();
    // Then another message would only hide it.
    static bool isTold();
    // Says so over her orders, where she finds out. When the shop takes long to say who she is, and she has gone on to
    // another screen, they do not open.
    static void showOrders();
};
