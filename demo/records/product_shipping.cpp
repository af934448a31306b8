#include "demo/records/product_shipping.h"

#include "demo/records/addresses.h"
#include "demo/records/money.h"

QList<DemoShipment> shipmentsOf(DemoCall& request, const DemoProduct& product, const QString& warehouse) {
    if (product.cannotShip) return {};
    const DemoAddress* address = addressesOf(request).shipTo();
    return shipmentsFrom(warehouse, address ? address->countryCode() : "US");
}

Json shipmentInfo(DemoCall& request, const DemoProduct& product, const QString& warehouse) {
    Json methods = Json::list();
    for (const DemoShipment& shipment : shipmentsOf(request, product, warehouse))
        methods.set(shipment.code,
                    {{"code", shipment.code},
                     {"name", shipment.name},
                     {"price", shipment.dollars},
                     {"shipCost", shipment.dollars > 0 ? priceText(request, shipment.dollars) : "Free shipping"},
                     {"deliveryDays", shipment.days + " business days"},
                     {"untracked", ""}});
    return Json{{"shipmentList", methods}}.set("defaultShip", methods.isDict() ? methods.firstValue() : Json());
}
