#pragma once

#include "demo/records/customers.h"

// The orders on the customer's list as they stand now, the newest first; none for a guest.
QList<DemoOrder*> listedOrders(DemoCall& request);
// Nothing when the customer has none of that number.
DemoOrder* listedOrder(DemoCall& request, const QString& id);

// 1 unpaid, 2 being packed, 3 shipped (also once it is received), 6 cancelled, 21 refunded.
int orderStatusId(const DemoOrder& order);
// {"status_id", "status_name", "count"} for each status that has orders.
Json orderStatusCounts(DemoCall& request);

// As the order page reads it, and as a row of the list.
Json orderRecord(DemoCall& request, const DemoOrder& order);
Json orderRow(DemoCall& request, const DemoOrder& order);

QString trackingNumberOf(const DemoOrder& order);
QString deliveryIdOf(const DemoOrder& order);
// Of each parcel.
QString shippingMethodsOf(const DemoCall& request, const DemoOrder& order);
// By their ids; empty when no refund can be asked for.
Json refundReasons(const DemoCall& request, const DemoOrder& order);

// The ten rows that the parameter "page" asks for.
Json pageOfRows(const DemoCall& request, const Json& rows);
