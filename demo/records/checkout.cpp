/*
 * Works out what an order costs. totalsOf() settles the country, has packParcels() sort the
 * selected rows into one parcel per warehouse, then sets the fee and the savings, and last calls
 * addUp(), which needs all of these. shownTotalsOf() starts from that result, rounds the single
 * prices in the request's currency and adds up again. endCheckout() clears the choices once the
 * order is placed.
 */
#include "demo/records/checkout.h"

#include "demo/records/addresses.h"
#include "demo/records/coupons.h"
#include "demo/records/customers.h"
#include "demo/records/money.h"

namespace {

constexpr double codFee = 4.3;

bool isMiddleEast(const QString& countryCode) {
    return QStringList{"AE", "BH", "KW", "OM", "QA", "SA"}.contains(countryCode);
}

DemoParcel parcelOf(const QString& warehouse, const QList<DemoCartRow>& rows, const DemoCheckout::Choice& choice,
                    const QString& countryCode) {
    DemoParcel parcel{.warehouse = warehouse, .rows = rows, .offered = shipmentsFrom(warehouse, countryCode)};
    for (const DemoCartRow& row : rows) parcel.goods = roundedToCents(parcel.goods + row.sum());
    const auto chosen = std::ranges::find(parcel.offered, choice.shipCode, &DemoShipment::code);
    // An empty or unknown code falls back to the first shipment. There is one for any warehouse,
    // as shipmentsFrom() has no empty answer.
    parcel.shipment = chosen == parcel.offered.end() ? parcel.offered.first() : *chosen;
    // Other warehouses offer no insurance: the prices stay 0 and both flags false, whatever was
    // chosen.
    if (warehouse != DemoProduct::mainWarehouse) return parcel;

    // Goods of 50 dollars give 0.6 + 1 = 1.60 here and 1.1 + 1.75 = 2.85 for the tariff.
    parcel.insurancePrice = roundedToCents(0.6 + parcel.goods * 0.02);
    parcel.tariffPrice = roundedToCents(1.1 + parcel.goods * 0.035);
    parcel.isInsured = choice.isInsured;
    parcel.hasTariffInsurance = choice.hasTariffInsurance;
    return parcel;
}

bool canBeOrdered(DemoCall& request, const DemoCartRow& row) {
    DemoCatalog& catalog = request.state<DemoCatalog>();
    const DemoProduct* product = catalog.find(row.productId);
    return product && !product->cannotShip && row.quantity <= cartOf(request).limitOf(row, catalog);
}

void packParcels(DemoCall& request, DemoTotals& totals) {
    QMap<QString, QList<DemoCartRow>> byWarehouse;
    // The map gets an entry only for a row that can be ordered, so no parcel is without rows and
    // parcels.first() or a loop over them finds goods in each.
    for (const DemoCartRow& row : cartOf(request).selectedRows())
        (canBeOrdered(request, row) ? byWarehouse[row.warehouse] : totals.invalidRows).append(row);
    for (const auto& [warehouse, rows] : byWarehouse.asKeyValueRange())
        totals.parcels.append(
            parcelOf(warehouse, rows, checkoutOf(request).choices.value(warehouse), totals.countryCode));
}

// `part` may be a field, a method or a lambda; std::invoke() takes all three.
double sumOf(const QList<DemoParcel>& parcels, const auto& part) {
    double sum = 0;
    for (const DemoParcel& parcel : parcels) sum += std::invoke(part, parcel);
    return sum;
}

void addUp(DemoTotals& totals, double (*round)(double)) {
    totals.subtotal = round(sumOf(totals.parcels, &DemoParcel::goods));
    totals.shipping = round(sumOf(totals.parcels, [](const DemoParcel& parcel) { return parcel.shipment.dollars; }));
    totals.insurance = round(sumOf(totals.parcels, &DemoParcel::insurance));
    totals.tariff = round(sumOf(totals.parcels, &DemoParcel::tariff));
    totals.dollars = round(sumOf(totals.parcels, &DemoParcel::total) + totals.codFee - totals.couponDiscount -
                           totals.pointsDiscount);
}

}  // namespace

QList<DemoShipment> shipmentsFrom(const QString& warehouse, const QString& countryCode) {
    if (warehouse == u"USA")
        return {{"us_pm", "Priority Mail", 0, "3-6"}, {"us_express", "Overnight Courier", 11.45, "1-2"}};
    if (warehouse != DemoProduct::mainWarehouse) return {{"local_parcel", "Local Parcel", 1.85, "3-7"}};
    QList<DemoShipment> offered{{"airmail_airmail", "Standard Shipping", 0, "10-20"},
                                {"cnems_cnems", "Priority Line", 3.65, "7-12"},
                                {"cndhl_cndhl", "Expedited Shipping", 14.2, "3-6"}};
    // Second place keeps the cheapest first: 2.75 lies between 0 and 3.65.
    if (isMiddleEast(countryCode)) offered.insert(1, {"mid_east_dt_mail", "Gulf Direct Mail", 2.75, "6-9"});
    return offered;
}

double DemoParcel::total() const {
    return goods + shipment.dollars + insurance() + tariff();
}

QList<DemoCartRow> DemoTotals::rows() const {
    QList<DemoCartRow> all;
    for (const DemoParcel& parcel : parcels) all.append(parcel.rows);
    return all;
}

DemoCheckout& checkoutOf(DemoCall& request) {
    return request.session<DemoCheckout>();
}

DemoTotals totalsOf(DemoCall& request) {
    DemoTotals totals;
    const DemoAddress* address = addressesOf(request).shipTo();
    if (address) totals.address = address->record();
    // The country of an address goes before the one chosen in the checkout.
    totals.countryId = address ? address->countryId : checkoutOf(request).countryId;
    totals.countryCode = demoCountry(totals.countryId)["c"].toText();
    packParcels(request, totals);

    totals.isCodAvailable = isMiddleEast(totals.countryCode) && !totals.parcels.isEmpty();
    // The visitor's choice is kept but costs nothing while cash on delivery is not available.
    if (totals.isCodAvailable && checkoutOf(request).paysOnDelivery) totals.codFee = codFee;
    // The sum is made here because the subtotal is not set before addUp(), which in turn needs the
    // savings.
    const DemoSavings savings = savingsOf(request, roundedToCents(sumOf(totals.parcels, &DemoParcel::goods)));
    totals.couponDiscount = savings.couponOff;
    totals.pointsDiscount = savings.pointsOff;
    addUp(totals, roundedToCents);
    totals.currency = DemoCurrency::of(request).code;
    return totals;
}

DemoTotals shownTotalsOf(DemoCall& request) {
    const DemoCurrency& currency = DemoCurrency::of(request);
    DemoTotals totals = totalsOf(request);
    for (DemoParcel& parcel : totals.parcels) {
        parcel.goods = shownSumOf(parcel.rows, currency);
        for (double* price : {&parcel.shipment.dollars, &parcel.insurancePrice, &parcel.tariffPrice})
            *price = currency.rounded(*price);
    }
    for (double* price : {&totals.codFee, &totals.couponDiscount, &totals.pointsDiscount})
        *price = currency.rounded(*price);
    // The parts are already rounded in the request's currency. Rounding their sum to whole cents
    // of a dollar could shift it away from the lines shown.
    addUp(totals, [](double dollars) { return dollars; });
    return totals;
}

void endCheckout(DemoCall& request, const DemoTotals& ordered) {
    // Expects the subtotal from totalsOf(), the same figure that savingsOf() was given there; the
    // one from shownTotalsOf() may differ by its rounding.
    spendSavings(request, ordered.subtotal);
    addressesOf(request).endOrder();
    DemoCheckout& checkout = checkoutOf(request);
    // Only the country outlives the order. Shipping choices, cash on delivery and the phone check
    // go back to their defaults.
    checkout = {.countryId = checkout.countryId};
}

double localAmount(const DemoRequest& request, double dollars) {
    return DemoCurrency::of(request).convert(dollars);
}
