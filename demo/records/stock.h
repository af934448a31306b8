#pragma once

#include "demo/records/catalog.h"

// What the visitor is told about one combination in the warehouse that the request names: "cur_warehouse", "warehouse",
// "stocks", "msg", "hideBuy", "ispreSell", "ispreOrder", "shipmentInfo", its prices and, where the product has them,
// "wsPrice", "vip_info" and "accesories".
Json productStock(DemoCall& request, const DemoProduct& product, const DemoProduct::Choice& choice);
