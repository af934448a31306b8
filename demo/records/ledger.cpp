/*
 * Turns a checkout, a single purchase or an unpaid order into a bill, and the bill into a paid
 * order. The bill is a snapshot, so settle() checks it again before anything is charged: an
 * existing order must still be unpaid, and a cart must still come to the same total. Both ways end
 * in charge(), which marks the order as paid and writes the ledger entry.
 */
#include "demo/records/ledger.h"

#include <QUuid>

#include "demo/records/addresses.h"
#include "demo/records/checkout.h"
#include "demo/records/coupons.h"
#include "demo/records/language.h"
#include "demo/records/money.h"
#include "demo/reply.h"
#include "platform/queues/clock.h"

namespace {

struct OrderNumbers {
    int last = 52020000;
};

// Counts up before use, so the first order gets 52020001.
QString nextNumber(DemoCall& request) {
    return QString::number(++request.state<OrderNumbers>().last);
}

DemoOrder orderOf(DemoCall& request, const DemoTotals& totals) {
    const DemoSavings savings = savingsOf(request, totals.subtotal);
    DemoOrder order{.rows = totals.rows(),
                    .total = totals.dollars,
                    .address = totals.address,
                    .phone = request.param("phone_info"),
                    .couponCode = savings.couponCode,
                    .isGiftCard = savings.isGiftCard,
                    .couponDiscount = totals.couponDiscount,
                    .points = savings.usedPoints,
                    .pointsDiscount = totals.pointsDiscount,
                    .cashOnDeliveryFee = totals.codFee,
                    .currency = totals.currency};
    for (const DemoParcel& parcel : totals.parcels)
        order.shipments.append(
            {parcel.warehouse, parcel.shipment.name, parcel.shipment.dollars, parcel.insurance(), parcel.tariff()});
    return order;
}

// Searches only the visitor's own orders. A guest, an unknown id and an order in another state all
// give null.
DemoOrder* unpaidOrder(DemoCall& request, const QString& id) {
    DemoCustomer* customer = customerOf(request);
    DemoOrder* order = customer ? customer->orders.find(id) : nullptr;
    return order && order->state == DemoOrder::State::Unpaid ? order : nullptr;
}

// Empty when the cart was still as the order has it.
QString takeFromCart(DemoCall& request, const DemoOrder& order) {
    // Works the totals out anew to compare them with the bill. Both refusals come before the first
    // change, so a refused cart keeps its rows.
    const DemoTotals totals = totalsOf(request);
    if (totals.parcels.isEmpty()) return translated("There is nothing to pay.", request);
    if (totals.dollars != order.total) return translated("Your order has changed. Please check it again.", request);
    endCheckout(request, totals);
    for (const DemoCartRow& row : totals.rows()) cartOf(request).remove(row.id);
    return {};
}

// A guest whose address has an account orders for it, but is not let in.
DemoCustomer& buyerOf(DemoCall& request, const QString& payerEmail, Json& reply) {
    // For a logged-in customer the payer's address plays no part. Only a newly signed-up buyer
    // adds anything to the reply.
    if (DemoCustomer* customer = customerOf(request)) return *customer;
    DemoCustomers& customers = request.state<DemoCustomers>();
    if (DemoCustomer* known = customers.find(payerEmail)) return *known;

    DemoCustomer& fresh = *customers.signUp(payerEmail, freshToken("password"));
    // The profile below is read through the request, so the login has to come first.
    logIn(request, fresh);
    reply.merge(visitorProfile(request)).set("extra", Json{{"isNewEmail", 1}, {"payerEmail", payerEmail}});
    return fresh;
}

// Setting the state to Paid is what makes unpaidOrder() turn down a second payment. Currency and
// instalments come from the bill, as an existing order may hold older values.
Json charge(DemoCall& request, const DemoBill& bill, DemoOrder& order, const QString& payCode) {
    order.state = DemoOrder::State::Paid;
    order.paid = Clock::date();
    order.payCode = payCode;
    order.currency = bill.order.currency;
    order.instalments = bill.order.instalments;
    request.state<DemoLedger>().charges.append({order.id, payCode, order.currency, bill.amount()});
    return success(order.id).set("orderIds", order.id);
}

}  // namespace

DemoBill DemoBill::of(DemoCall& request) {
    // A given id settles the matter: if that order cannot be paid, the bill gets an obstacle and
    // does not fall back to the cart.
    if (const QString id = request.param("orders_id"); !id.isEmpty()) {
        const DemoOrder* order = unpaidOrder(request, id);
        return order ? DemoBill{.order = *order}
                     : DemoBill{.obstacle = translated("This order is not waiting for a payment.", request)};
    }
    const DemoTotals totals = totalsOf(request);
    if (totals.parcels.isEmpty()) return {.obstacle = translated("There is nothing to pay.", request)};
    return {.order = orderOf(request, totals), .isOfCart = true};
}

// Leaves isOfCart false, so settle() does not touch the cart. A row of 20 dollars with 3.50 for
// shipping makes a total of 23.50.
DemoBill DemoBill::ofSingle(DemoCall& request, const DemoCartRow& row, double shipping) {
    const DemoAddress* address = addressesOf(request).defaultAddress();
    return {.order = {.rows = {row},
                      .total = roundedToCents(row.sum() + shipping),
                      .address = address ? address->record() : Json(),
                      .shipments = {{.warehouse = row.warehouse, .cost = shipping}},
                      .currency = DemoCurrency::of(request).code}};
}

Json DemoBill::settle(DemoCall& request, const QString& payCode, const QString& payerEmail) const {
    if (!obstacle.isEmpty()) return refusal(obstacle);
    if (!order.id.isEmpty()) {
        // Looked up again, because the order may have been paid since the bill was made.
        DemoOrder* unpaid = unpaidOrder(request, order.id);
        return unpaid ? charge(request, *this, *unpaid, payCode)
                      : refusal(translated("This order is not waiting for a payment.", request));
    }

    // Must precede takeFromCart(), which empties the cart: a guest without an address is sent to
    // log in with the cart intact.
    if (!customerOf(request) && payerEmail.isEmpty()) return loginFirst(request);
    if (const QString why = isOfCart ? takeFromCart(request, order) : QString(); !why.isEmpty()) return refusal(why);
    Json aboutBuyer = Json::dict();
    // Comes after the cart's check, so a refused guest does not get an account.
    DemoOrder& placed = buyerOf(request, payerEmail, aboutBuyer).orders.add(order, request.state<DemoCatalog>());
    placed.id = number.isEmpty() ? nextNumber(request) : number;
    placed.placed = Clock::date();
    return charge(request, *this, placed, payCode).merge(aboutBuyer);
}

// An existing order keeps its id. For a new one each call uses up a number, even if the bill is
// never settled.
void DemoBill::reserveNumber(DemoCall& request) {
    number = order.id.isEmpty() ? nextNumber(request) : order.id;
}

// The order's currency must be a code that DemoCurrency::all() lists, as the result of the search
// is used without a test.
QString DemoBill::amount() const {
    return DemoCurrency::find(order.currency)->format(order.shownTotal());
}

// Id128 leaves out braces and hyphens: the prefix "password" gives "password-" and 32 hexadecimal
// digits.
QString freshToken(const QString& prefix) {
    return prefix + u'-' + QUuid::createUuid().toString(QUuid::Id128);
}
