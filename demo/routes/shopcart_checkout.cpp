/*
 * Changes one checkout choice per call and answers with the order as it then stands. The parcel
 * handlers find their parcel in the current totals, check the wish against it, and write it to
 * checkoutOf under the parcel's warehouse. The reply is made after the write, so that it can show
 * the new choice. Handlers that serve both route tables are templates over that reply,
 * placeOrderReply or groupReply.
 */
#include "demo/records/addresses.h"
#include "demo/records/cart_group.h"
#include "demo/records/checkout.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

DemoReply record(DemoCall& request) {
    return placeOrderReply(request);
}

// The parcel is handed back as a copy, so callers do not depend on how long the totals live. The
// result is empty when no parcel has the named warehouse.
std::optional<DemoParcel> parcelNamedBy(DemoCall& request) {
    for (const DemoParcel& parcel : totalsOf(request).parcels)
        if (parcel.warehouse == request.param("warehouse")) return parcel;
    return {};
}

template <OrderReply reply>
DemoReply setShipment(DemoCall& request) {
    const auto parcel = parcelNamedBy(request);
    const QString code = request.param("shipcode");
    if (!parcel || std::ranges::count(parcel->offered, code, &DemoShipment::code) == 0)
        return refusal(translated("This parcel cannot be sent that way.", request));
    // Kept per warehouse, so that the parcels of one order can go by different methods.
    checkoutOf(request).choices[parcel->warehouse].shipCode = code;
    return reply(request);
}

template <OrderReply reply>
DemoReply setInsurance(DemoCall& request) {
    const auto parcel = parcelNamedBy(request);
    // A price of 0 marks a parcel without insurance. The call is then refused even if it would
    // switch insurance off.
    if (!parcel || parcel->insurancePrice == 0) return refusal("This parcel cannot be insured.");
    // A value other than "1" switches the insurance off.
    checkoutOf(request).choices[parcel->warehouse].isInsured = request.param("useInsurance") == u"1";
    return reply(request);
}

template <OrderReply reply>
DemoReply setTariffInsurance(DemoCall& request) {
    const auto parcel = parcelNamedBy(request);
    if (!parcel || parcel->tariffPrice == 0) return refusal("This parcel passes no customs.");
    checkoutOf(request).choices[parcel->warehouse].hasTariffInsurance = request.param("useTariffInsurance") == u"1";
    return reply(request);
}

DemoReply setCodPayment(DemoCall& request) {
    const bool isChosen = request.param("selectCodpayment") == u"1";
    // Availability matters just for choosing; giving up payment on delivery is accepted in any
    // case.
    if (isChosen && !totalsOf(request).isCodAvailable)
        return refusal(translated("This order cannot be paid on delivery.", request));
    checkoutOf(request).paysOnDelivery = isChosen;
    return record(request);
}

DemoReply selectAddress(DemoCall& request) {
    // chooseForCart both checks the id and makes the choice, so nothing is left to write here.
    if (!addressesOf(request).chooseForCart(request.param("addr_id")))
        return refusal(translated("This address is not in your address book.", request));
    return record(request);
}

template <OrderReply reply>
DemoReply setCountry(DemoCall& request) {
    if (!demoCountry(request.param("country")).isDict())
        return refusal(translated("We do not ship to this country.", request));
    checkoutOf(request).countryId = request.param("country");
    return reply(request);
}

const ComRoutes routes("shopcart", {{"getCartResult", record},
                                    {"setCartShipment", setShipment<placeOrderReply>},
                                    {"setCartInsurance", setInsurance<placeOrderReply>},
                                    {"setCartTariffInsurance", setTariffInsurance<placeOrderReply>},
                                    {"setCodPayment", setCodPayment},
                                    {"selectCartAddress", selectAddress},
                                    {"modifyCartShipCountry", setCountry<placeOrderReply>}});

// The same handlers again, answering with groupReply. Both tables belong to "shopcart", so the
// names here have to differ from those above.
const ComRoutes onePageRoutes("shopcart", {{"modifyShipment", setShipment<groupReply>},
                                           {"setInsurance", setInsurance<groupReply>},
                                           {"setTariffInsurance", setTariffInsurance<groupReply>},
                                           {"modifyShipCountry", setCountry<groupReply>}});

}  // namespace
