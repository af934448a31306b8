/*
 * Turns the sizes of the items into frames, without keeping anything between calls. The waterfall
 * remembers the next free place of each column and stacks header, items and footer downwards; the
 * strip moves one edge along the row.
 */
#include "toolkit/lists/collection_layout.h"

double Waterfall::columnWidth(double viewWidth) const {
    const int count = std::max(1, columns);
    // A view 320 wide without insets, with two columns 10 apart, gives (320 - 10) / 2 = 155.
    return std::max(0.0, (viewWidth - insets.left() - insets.right() - (count - 1) * columnSpacing) / count);
}

CollectionLayout::Places Waterfall::place(const Request& request) const {
    const double viewWidth = request.viewSize.width();
    const double width = columnWidth(viewWidth);
    Places places;
    places.header = {0, 0, viewWidth, request.headerHeight};

    double bottom = request.headerHeight + insets.top();
    // At least one column is needed, as min_element() below has no valid answer for an empty list.
    std::vector<double> tops(std::max(1, columns), bottom);
    for (const QSizeF size : request.itemSizes) {
        const auto top = std::ranges::min_element(tops);
        const double x = insets.left() + double(top - tops.begin()) * (width + columnSpacing);
        // In a column 155 wide, 100 by 50 becomes 77.5 high when the ratio is kept. A width of 0
        // cannot be scaled, so its height stays.
        const double height = keepsRatio && size.width() > 0 ? size.height() * width / size.width() : size.height();
        places.items.append({x, *top, width, height});
        // Taken without the spacing that the column's next place includes, so no gap follows the
        // last item.
        bottom = std::max(bottom, *top + height);
        *top += height + itemSpacing;
    }

    places.footer = {0, bottom + insets.bottom(), viewWidth, request.footerHeight};
    places.contentSize = {viewWidth, places.footer.bottom()};
    return places;
}

CollectionLayout::Places Strip::place(const Request& request) const {
    // Halfway between the insets: with 10 above, 20 below and a height of 100, the middle lies at
    // 45.
    const double middle = (insets.top() + request.viewSize.height() - insets.bottom()) / 2;
    Places places;
    double right = insets.left();
    for (const QSizeF size : request.itemSizes) {
        const double x = places.items.isEmpty() ? right : right + itemSpacing;
        places.items.append({{x, middle - size.height() / 2}, size});
        right = x + size.width();
    }
    places.contentSize = {right + insets.right(), request.viewSize.height()};
    return places;
}
