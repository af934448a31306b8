#pragma once

#include "demo/records/customers.h"

// Money that the shop has taken, or for cash on delivery will take at the door.
struct DemoCharge {
    QString orderId;
    QString payCode;
    QString currency;
    // As a customer reads it in that currency: "€45.08".
    QString amount;
};

// All charges in their order, as `request.state<DemoLedger>()`.
struct DemoLedger {
    QList<DemoCharge> charges;
};

// What a request asks to pay, with the shop's own total: the unpaid order that "orders_id" names, else the visitor's
// checkout as it stands. A method that takes several requests keeps the bill from the first and settles it in the last.
struct DemoBill {
    static DemoBill of(DemoCall& request);
    // A purchase that passes the cart by, such as a snap-up. It goes to her default address, whatever the cart's is.
    static DemoBill ofSingle(DemoCall& request, const DemoCartRow& row, double shipping = 0);

    // Charges the bill, once: a cart becomes a paid order, and its lines, coupon and points are used up. A guest is
    // signed up and logged in as `payerEmail`. Answers the envelope for the app: a success with "orderIds", or a
    // refusal when the bill was paid or has changed meanwhile.
    Json settle(DemoCall& request, const QString& payCode, const QString& payerEmail = {}) const;
    // For a method that shows the number of the order before it is paid.
    void reserveNumber(DemoCall& request);
    // As `DemoCharge::amount`.
    QString amount() const;

    // Why there is nothing to pay; else empty.
    QString obstacle;
    // Without an id unless it exists already.
    DemoOrder order;
    bool isOfCart = false;
    // Empty unless it was reserved.
    QString number;
};

// A text that nobody can guess, for tokens.
QString freshToken(const QString& prefix);
