#pragma once

#include "demo/records/cart.h"

// What the visitor has chosen for the order to come. Address, coupon and points have records of their own.
struct DemoCheckout {
    struct Choice {
        // Empty, or not on offer: the first that is.
        QString shipCode;
        bool isInsured = false;
        bool hasTariffInsurance = false;
    };

    // By warehouse.
    QMap<QString, Choice> choices;
    bool paysOnDelivery = false;
    // By a code that was sent to it.
    bool isPhoneVerified = false;
    // Where the order goes as long as there is no address.
    QString countryId = "840";
};

struct DemoShipment {
    QString code;
    QString name;
    double dollars = 0;
    QString days;
};

// What one warehouse sends. Amounts are dollars.
struct DemoParcel {
    double insurance() const { return isInsured ? insurancePrice : 0; }
    double tariff() const { return hasTariffInsurance ? tariffPrice : 0; }
    double total() const;

    QString warehouse;
    QList<DemoCartRow> rows;
    double goods = 0;
    QList<DemoShipment> offered;
    DemoShipment shipment;
    // 0 where it is not offered.
    double insurancePrice = 0, tariffPrice = 0;
    bool isInsured = false, hasTariffInsurance = false;
};

// The order to come. Amounts are dollars.
struct DemoTotals {
    // Of all parcels; none when there is nothing to pay.
    QList<DemoCartRow> rows() const;

    QList<DemoParcel> parcels;
    // Selected, but not to be had or not to be sent there. They are no part of the order and stay in the cart.
    QList<DemoCartRow> invalidRows;
    // Absent when the visitor has given none.
    Json address;
    QString countryId, countryCode;
    bool isCodAvailable = false;

    double subtotal = 0, shipping = 0, insurance = 0, tariff = 0, codFee = 0;
    double couponDiscount = 0, pointsDiscount = 0;
    double dollars = 0;
    QString currency;
};

// The cheapest first.
QList<DemoShipment> shipmentsFrom(const QString& warehouse, const QString& countryCode);

DemoCheckout& checkoutOf(DemoCall& request);
// What is ordered, in whole cents whatever the request's currency. What is shown and what is charged come from here.
DemoTotals totalsOf(DemoCall& request);
// For priceText() and localAmount(): each price is rounded in the request's currency before it is added, so the lines
// that the customer reads add up to the total.
DemoTotals shownTotalsOf(DemoCall& request);
// The "result" of every call that changes the checkout; an empty list when nothing is selected.
Json placeOrderRecord(DemoCall& request);
// Once the order is placed: coupon and points are spent, and the next one begins without these choices.
void endCheckout(DemoCall& request, const DemoTotals& ordered);

// Dollars in the request's currency, rounded as priceText() shows them.
double localAmount(const DemoRequest& request, double dollars);
