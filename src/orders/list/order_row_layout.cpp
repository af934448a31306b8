/*
 * Works out an order's row from top to bottom: head lines, products, then the total with the
 * buttons, each part starting where the one before ends.
 */
#include "orders/list/order_row_layout.h"

#include "app/core/kq_language.h"
#include "toolkit/text/font.h"

OrderRowLayout::OrderRowLayout(const Json& row, bool showsStatus, double width)
    : showsParent(row["orderParentId"].toInt() > 0) {
    constexpr double gap = OrderButton::gap;
    const OrderRecord order = OrderRecord::ofRow(row);
    // With a status and no parent this is 5 + 2 * 22.5 = 50; with both, 72.5 is rounded up to 73.
    itemsTop = std::ceil(5 + (1 + showsParent + showsStatus) * headLineHeight);

    const double top = itemsTop + order.json.safeArray("items").count() * itemHeight;
    totalCaption = {10, top, textSize(KQLanguage::getColon("TOTAL"), Font(14)).width(), 50};
    total = {totalCaption.right() + 10, top, textSize(order.total(), Font(12)).width(), 50};

    // Buttons are set from the right edge inwards. One that would reach past leftEnd starts a new
    // line, which has no total and so is free from gap on.
    double y = top + gap, leftEnd = total.right() + gap, right = width - gap;
    for (const OrderButton& button : OrderButton::allOf(order)) {
        const double buttonWidth = button.width();
        if (right - buttonWidth < leftEnd) {
            y += OrderButton::height + gap;
            leftEnd = gap;
            right = width - gap;
        }
        buttons.append({button, {right - buttonWidth, y, buttonWidth, OrderButton::height}});
        right -= buttonWidth + gap;
    }
    bandTop = y + OrderButton::height + gap;
}
