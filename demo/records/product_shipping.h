#pragma once

#include "demo/records/checkout.h"

// How one product can be sent from a warehouse to the visitor: the same methods as in the checkout, or none.
QList<DemoShipment> shipmentsOf(DemoCall& request, const DemoProduct& product, const QString& warehouse);
// The same as "shipmentList" and "defaultShip".
Json shipmentInfo(DemoCall& request, const DemoProduct& product, const QString& warehouse);

// "Free shipping" or the price, and "7-12 business days".
QString costText(const DemoRequest& request, const DemoShipment& shipment);
QString daysText(const DemoRequest& request, const DemoShipment& shipment);
