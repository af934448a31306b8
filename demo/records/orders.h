#pragma once

#include "demo/records/cart.h"

struct DemoOrder {
    enum class State { Unpaid, Paid, Shipped, Delivered, Cancelled };

    QString id;
    QDateTime placed;
    State state = State::Unpaid;
    QList<DemoCartRow> rows;
    // In dollars.
    double total = 0;
};

// The orders of one customer.
class DemoOrders {
public:
    // The newest first.
    const QList<DemoOrder>& all() const { return orders_; }
    DemoOrder* find(const QString& id);

    // Empties the cart and takes its pieces from the stock. Nothing, and no change, when the cart is empty or
    // somebody else was quicker.
    DemoOrder* place(DemoCart& cart, DemoCatalog& catalog, const QDateTime& when);
    // One step on: paid, shipped, delivered.
    bool advance(const QString& id);
    // Only before it is shipped; the pieces return to the stock.
    bool cancel(const QString& id, DemoCatalog& catalog);

private:
    QList<DemoOrder> orders_;
};
