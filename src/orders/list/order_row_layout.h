#pragma once

#include <QRectF>

#include "orders/order_button.h"

// Where everything stands in an order's row, left to right. The table takes its height, the cell the rest.
struct OrderRowLayout {
    static constexpr double headLineHeight = 22.5;
    static constexpr double itemHeight = 90;
    static constexpr double bandHeight = 15;

    OrderRowLayout(const Json& row, bool showsStatus, double width);

    double height() const { return bandTop + bandHeight; }

    bool showsParent = false;
    double itemsTop = 0;
    QRectF totalCaption, total;
    // Beside the total as far as they fit, then in lines below it.
    QList<std::pair<OrderButton, QRectF>> buttons;
    double bandTop = 0;
};
