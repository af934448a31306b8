/*
 * Lays links out side by side and wraps them like words. heightFor and addToRightContainer both go
 * through placedLabels, so the height reserved for a cell matches its labels as long as both work
 * with the same width.
 */
#include "ui/cells/mock_row_cell.h"

#include "ui/style/decoration.h"

namespace {

constexpr int gap = 10;
constexpr int bottomLineTag = -71;
constexpr int topLineTag = -72;

}  // namespace

double MockRowCell::heightFor(const Json& item, double cellWidth) {
    const auto labels = placedLabels(item["mockValue"], cellWidth);
    // Lines are filled downwards, so the last label lies on the lowest one: two lines give 50 + 40
    // + 10 + 5 = 105.
    const double lastLineY = labels.isEmpty() ? 0 : labels.last()->y();
    return lastLineY + labelHeight + gap + 5;
}

QList<Ref<Label>> MockRowCell::placedLabels(const Json& links, double cellWidth) {
    QList<Ref<Label>> labels;
    QPointF place;
    for (const Json& link : links) {
        const auto label = makeLabel(link, {0, 0, 50, labelHeight});
        const int textWidth = label->autoFontSize(150, 10);
        // At a width of 300 the limit is 280, so a text of 90 at x 200 moves to the next line, 50
        // lower; the first label stays put however wide it is.
        if (!labels.isEmpty() && place.x() + textWidth > cellWidth - 20) place = {0, place.y() + labelHeight + gap};
        label->setOrigin(place);
        labels.append(label);
        place.setX(int(label->right() + gap));
    }
    return labels;
}

void MockRowCell::addToRightContainer(const Json& links, View& container) {
    for (const auto& label : placedLabels(links, width())) {
        label->setBorder(Decoration::hairline(), {0xcc, 0xcc, 0xcc});
        addLabel(label, container);
    }
    // Both lie outside the cell, in the spacing between rows.
    container.addLine(height())->setTag(bottomLineTag);
    container.addLine(-gap)->setTag(topLineTag);
}
