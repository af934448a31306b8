#pragma once

#include "payment/unseen_payment.h"

// For a payment whose answer was lost or not waited for: it may have arrived all the same.
struct PaymentInDoubt {
    // Says so, and has an open list of her orders loaded anew. While it can be read, it is not said again. Of these
    // payments the next start need say nothing once she has read it; itself it may have to say something else.
    static void tell(const QList<Ref<UnseenPayment>>& payments = {}, const QString& textKey = UnseenPayment::inDoubt);
    // Then another message would only hide it.
    static bool isTold();
    // The shop has answered after all.
    static void withdraw();
    // Whether a cart that comes back empty has probably been paid: a bank's page was open for it, the answer to its
    // payment was lost or is still to come.
    static bool isCartInDoubt();
    static void beginForCart();
    // The shop still has her order. While she is told of the doubt, that says nothing.
    static void endForCart();
    // Says so over her orders, where she finds out. When the shop takes long to say who she is, and she has gone on to
    // another screen, they do not open.
    static void showOrders(const QList<Ref<UnseenPayment>>& payments = {});
};
