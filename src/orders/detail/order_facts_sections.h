#pragma once

#include "orders/detail/order_section.h"
#include "orders/order_record.h"

// Status, numbers and date. A tap on the status or on the number's caption copies the number.
class OrderInfoSection : public OrderSection {
public:
    explicit OrderInfoSection(const OrderRecord& order);
};

class OrderAddressSection : public OrderSection {
public:
    explicit OrderAddressSection(const OrderRecord& order);
};

// How and when the parcel went, with its number to follow or to copy.
class OrderShippingSection : public OrderSection {
public:
    explicit OrderShippingSection(const OrderRecord& order);

private:
    void addTrackNumber(const OrderRecord& order);
};
