#pragma once

#include "demo/records/checkout.h"

// How one product can be sent from a warehouse to the visitor: the same methods as in the checkout, or none.
QList<DemoShipment> shipmentsOf(DemoCall& request, const DemoProduct& product, const QString& warehouse);
// The same as "shipmentList" and "defaultShip".
Json shipmentInfo(DemoCall& request, const DemoProduct& product, const QString& warehouse);
