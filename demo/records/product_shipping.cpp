#include "demo/records/product_shipping.h"

#include "demo/records/addresses.h"
#include "demo/records/language.h"
#include "demo/records/money.h"

QList<DemoShipment> shipmentsOf(DemoCall& request, const DemoProduct& product, const QString& warehouse) {
    if (product.cannotShip) return {};
    const DemoAddressBook& book = addressesOf(request);
    const DemoAddress* address = product.isSnapUp ? book.defaultAddress() : book.shipTo();
    return shipmentsFrom(warehouse, address ? address->countryCode() : "US");
}

Json shipmentInfo(DemoCall& request, const DemoProduct& product, const QString& warehouse) {
    Json methods = Json::list();
    for (const DemoShipment& shipment : shipmentsOf(request, product, warehouse))
        methods.set(shipment.code, {{"code", shipment.code},
                                    {"name", translated(shipment.name, request)},
                                    {"price", shipment.dollars},
                                    {"shipCost", costText(request, shipment)},
                                    {"deliveryDays", daysText(request, shipment)},
                                    {"untracked", ""}});
    return Json{{"shipmentList", methods}}.set("defaultShip", methods.isDict() ? methods.firstValue() : Json());
}

QString costText(const DemoRequest& request, const DemoShipment& shipment) {
    return shipment.dollars > 0 ? priceText(request, shipment.dollars) : translated("Free shipping", request);
}

QString daysText(const DemoRequest& request, const DemoShipment& shipment) {
    return translated("%1 business days", request).arg(shipment.days);
}
