#pragma once

#include "toolkit/view/view.h"

struct PlaceOrderRecord;

// One of the amounts that make up an order's total.
struct PriceLine {
    static constexpr double height = 30;
    static constexpr auto codFeeKey = "LABEL.COD.TOTAL";
    static constexpr auto wholesaleKey = "WHOLESALE.DISCOUNT";

    // From the subtotal to the insurances, without those that do not apply.
    static QList<PriceLine> allOf(const PlaceOrderRecord& record);
    static PriceLine grandTotalOf(const PlaceOrderRecord& record);

    // A row across the parent. Its labels are not yet mirrored.
    Ref<View> addTo(View& parent, double y = 0) const;

    QString nameKey;
    QString value;
    QColor valueColor = Qt::black;
    QColor nameColor = {0x33, 0x33, 0x33};
    // With one, even an empty one, the name gets a sign and can be tapped.
    std::optional<QString> explanation;
};
