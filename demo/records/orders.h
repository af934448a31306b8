#pragma once

#include "demo/records/cart.h"

// Amounts are dollars; the customer saw and paid them in `currency`.
struct DemoOrder {
    enum class State { Unpaid, Paid, Shipped, Delivered, Cancelled };

    // What leaves one warehouse.
    struct Shipment {
        QString warehouse;
        QString methodName;
        double cost = 0;
        double insurance = 0;
        double tariffInsurance = 0;
    };

    // For DemoCurrency::format(): `total` with what rounding each of its lines in `currency` adds or takes.
    double shownTotal() const;

    QString id;
    QDateTime placed;
    State state = State::Unpaid;
    QList<DemoCartRow> rows;
    double total = 0;

    // With the keys of the address book.
    Json address;
    QString phone;
    QList<Shipment> shipments;
    QString couponCode;
    bool isGiftCard = false;
    double couponDiscount = 0;
    int points = 0;
    double pointsDiscount = 0;
    double cashOnDeliveryFee = 0;
    QString currency = "USD";
    // The code of the payment method; empty while unpaid.
    QString payCode;

    // Each is not valid until it has happened.
    QDateTime paid;
    QDateTime shipped;
    QDate received;
    // With a carrier that has a tracking site of its own.
    bool isWithOtherCarrier = false;
    // The id of the reason, once the customer has asked for her money back.
    QString refundReason;
    // Of a card payment in instalments: their number, and the other orders that it paid.
    int instalments = 0;
    QStringList paidWith;
    // Of the order from which this one was split off.
    QString parentId;
    QStringList reviewedProductIds;
    // The customer has taken it off her list.
    bool isRemoved = false;
};

// The orders of one customer.
class DemoOrders {
public:
    // The newest first.
    const QList<DemoOrder>& all() const { return orders_; }
    DemoOrder* find(const QString& id);

    // Takes the selected rows from the cart and their pieces from the stock. Nothing, and no change, without any or
    // when somebody else was quicker.
    DemoOrder* place(DemoCart& cart, DemoCatalog& catalog, const QDateTime& when);
    // An order that the checkout has drawn up and numbered; its pieces leave the stock.
    DemoOrder& add(const DemoOrder& order, DemoCatalog& catalog);
    // One step on: paid, shipped, delivered.
    bool advance(const QString& id);
    // The warehouse sends off what was paid two minutes ago, unless its money is wanted back.
    void shipWhatIsDue(const QDateTime& now);
    // Only before it is shipped; the pieces return to the stock.
    bool cancel(const QString& id, DemoCatalog& catalog);

private:
    QList<DemoOrder> orders_;
};
