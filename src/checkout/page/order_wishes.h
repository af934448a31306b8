#pragma once

#include <QHash>

struct PlaceOrderRecord;

// What she has said about the order to come: how and where it goes, what is taken off, and whom the courier calls. The
// shop may drop some of it with an address, a product or a session, and she hears so before she pays; its prices and
// all that she has not chosen she only sees. It outlives the checkout, and ends with the payment.
struct OrderWishes {
    // By `PlaceOrderRecord::Choice::key`, and what she has typed by its input.
    static QHash<QString, QString>& all();
    // Once the shop has made a change of hers, or may have: the next record says what that has come to.
    static void didChange(const QString& key);
    // A record that she sees.
    static void take(const PlaceOrderRecord& order);
    // It may have been paid, and then the shop begins the next one anew. What she has typed stays in case it was not.
    static void endFor(const PlaceOrderRecord& order);

    static bool areMet(const PlaceOrderRecord& order);
    // Says that the order has changed, and which of her wishes it does not meet: those end with that.
    static void tellChanged(const PlaceOrderRecord& order);
};
