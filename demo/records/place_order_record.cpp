/*
 * Builds the JSON of the checkout page from the totals of the selected cart rows. Each parcel
 * becomes a split order with its own products, shipping methods and insurance, and the
 * destination, payment methods and amounts are merged in beside them. Two sets of totals are used:
 * those from shownTotalsOf() for what the customer reads, and those from totalsOf() for the dollar
 * amount and the savings.
 */
#include "demo/records/cart_cards.h"
#include "demo/records/checkout.h"
#include "demo/records/coupons.h"
#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/records/money.h"
#include "demo/records/product_shipping.h"

namespace {

Json linesOf(DemoCall& request, const QList<DemoCartRow>& rows) {
    Json lines = Json::list();
    for (const DemoCartRow& row : rows) lines.append(cartProductCard(request, row).set("total_price_usd", row.sum()));
    return lines;
}

QString textOf(const DemoRequest& request, const DemoShipment& shipment) {
    // All three texts go in with one arg() call, so a percent sign followed by a digit inside one
    // of them is not taken for a placeholder. The result has the form "name (cost & days)".
    return QString("%1 (%2 & %3)")
        .arg(translated(shipment.name, request), costText(request, shipment), daysText(request, shipment));
}

Json splitOrderOf(DemoCall& request, const DemoParcel& parcel) {
    Json shipments = Json::dict();
    // Offers are keyed by their code, and the comma list below is taken from these same keys, so
    // the two cannot disagree about which methods there are.
    for (const DemoShipment& shipment : parcel.offered) shipments.set(shipment.code, textOf(request, shipment));
    // The warehouse goes out twice, as the code and as the name customers know: "UK" is named
    // "EU_1". A price of 0 means that the insurance is not offered, which hides it or turns
    // `canTariff` off.
    return {{"warehouse", parcel.warehouse},
            {"warehouseName", DemoProduct::warehouseName(parcel.warehouse) + "_1"},
            {"warehouse_type", parcel.warehouse},
            {"products", linesOf(request, parcel.rows)},
            {"shipmentList", shipments},
            {"shipmentListOrder", shipments.keys().join(u',')},
            {"defaultShip", parcel.shipment.code},
            {"defaultShipName", textOf(request, parcel.shipment)},
            {"pdm_free_tips", translated("Not to Alaska and Hawaii.", request)},
            {"hideInsurance", int(parcel.insurancePrice == 0)},
            {"useInsurance", int(parcel.isInsured)},
            {"formatInsuranceAmount", priceText(request, parcel.insurancePrice)},
            {"canTariff", parcel.tariffPrice > 0},
            {"useTariff", int(parcel.hasTariffInsurance)},
            {"formatTariffAmount", priceText(request, parcel.tariffPrice)},
            {"formatTotalShipCost", priceText(request, parcel.shipment.dollars)},
            {"formatOrderTotal", priceText(request, parcel.total())}};
}

Json destinationOf(const DemoTotals& totals) {
    // Without an address the list is empty, not a list with an empty entry. The phone field is
    // shown for cash on delivery and for Brazil, the CPF field for Brazil alone.
    return {{"default_shipping_address", totals.address.isDict() ? Json::list({totals.address}) : Json::list()},
            {"default_shipping_country_id", totals.countryId},
            {"default_shipping_country_code", totals.countryCode},
            {"show_phone", totals.isCodAvailable || totals.countryCode == u"BR" ? "1" : "0"},
            {"need_cpf_number", totals.countryCode == u"BR" ? "1" : "0"},
            {"cpf_number", ""}};
}

// A real shop offers the methods of one country. Here every one can be tried from anywhere.
Json methodsOf(const DemoRequest& request, const DemoTotals& totals, const DemoCheckout& checkout) {
    Json tips = {{"adyen_sofort", translated("Instant", request)},
                 {"adyen_ideal", translated("Instant", request)},
                 {"ocean_webmoney", translated("No fee", request)},
                 {"ocean_installment", translated("In instalments", request)}};
    // Cash on delivery stays in the list of methods even where it is unavailable; this tip gives
    // the reason, and `is_cod_available` carries the decision.
    if (!totals.isCodAvailable)
        tips.set("cod_payment", translated("Cash on delivery is offered in the Gulf states only.", request));
    // Each of these codes contains a part that paymentName() in order_cards.cpp looks for. A new
    // code without one would appear on an order as the bare code.
    return {{"payment_method", QStringList{"paypal", "braintree", "applepay", "sofort", "adyen_sofort", "ocean_ideal",
                                           "adyen_ideal", "ocean_yandex", "webmoney", "ocean_webmoney", "ocean_boleto",
                                           "ocean_installment", "cod_payment"}},
            {"payment_tips", tips},
            {"is_cod_available", totals.isCodAvailable},
            {"is_cod_verify_phone", checkout.isPhoneVerified}};
}

Json amountsOf(const DemoRequest& request, const DemoTotals& totals) {
    // Gives an empty text for a fee or discount that does not apply. Discounts carry no minus sign
    // here, unlike those in the record of a placed order.
    const auto unlessZero = [&](double dollars) { return dollars > 0 ? priceText(request, dollars) : QString(); };
    return {{"product_total_price", priceText(request, totals.subtotal)},
            {"ship_cost", priceText(request, totals.shipping)},
            {"unsigned_ship_cost", localAmount(request, totals.shipping)},
            {"format_insurance_total", priceText(request, totals.insurance)},
            {"unsigned_insurance_total", localAmount(request, totals.insurance)},
            {"insurance_tips", ""},
            {"format_tariff_insurance_total", priceText(request, totals.tariff)},
            {"tariff_total", localAmount(request, totals.tariff)},
            {"tariff_insurance_tips",
             translated("We pay back any customs duty that you are charged for this order.", request)},
            {"format_cod_fee", unlessZero(totals.codFee)},
            {"format_coupon_discount", unlessZero(totals.couponDiscount)},
            {"format_points_discount", unlessZero(totals.pointsDiscount)},
            {"cart_amount", priceText(request, totals.dollars)},
            {"unsigned_cart_amount", localAmount(request, totals.dollars)}};
}

}  // namespace

Json placeOrderRecord(DemoCall& request) {
    const DemoTotals exact = totalsOf(request), totals = shownTotalsOf(request);
    // With nothing to order and nothing to complain about, the answer is an empty list instead of
    // a record. Invalid rows alone still give a record, with no split orders and an `order_num` of
    // 0.
    if (totals.parcels.isEmpty() && totals.invalidRows.isEmpty()) return Json::list();

    Json splitOrders = Json::list();
    for (const DemoParcel& parcel : totals.parcels) splitOrders.append(splitOrderOf(request, parcel));
    // Counts pieces, not rows, and only those in these totals; `shopcart_num` below counts the
    // pieces of the cart itself.
    int pieces = 0;
    for (const DemoCartRow& row : totals.rows()) pieces += row.quantity;

    Json record = {{"cart_items", splitOrders},
                   {"order_num", splitOrders.count()},
                   {"cart_products_num", pieces},
                   {"unsigned_cart_amount_usd", exact.dollars},
                   {"shopcart_num", cartOf(request).pieces()}};
    // The rows that cannot be ordered are wrapped as one group with its own product list, and the
    // key is left out when there are none.
    if (!totals.invalidRows.isEmpty())
        record.set("cart_items_false", Json::list({Json{{"products", linesOf(request, totals.invalidRows)}}}));
    record.merge(savingsFields(request, exact.subtotal));
    return record.merge(destinationOf(totals))
        .merge(methodsOf(request, totals, checkoutOf(request)))
        .merge(amountsOf(request, totals));
}
