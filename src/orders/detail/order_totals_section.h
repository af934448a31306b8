#pragma once

#include "orders/detail/order_section.h"
#include "orders/order_record.h"

// How the order's total comes about, line by line, with the amounts as the shop wrote them; below it the instalments.
class OrderTotalsSection : public OrderSection {
public:
    explicit OrderTotalsSection(const OrderRecord& order);

    // HTML in which the other orders of the payment are links. Only Brazil has instalments, so it is Portuguese.
    static QString instalmentText(const Json& parcelas);

    Callback<void(const QString& orderId)> onOrderLink;

private:
    void addAmounts(const Json& order);
    void addInstalments(const Json& parcelas);
};
