/*
 * Stacks caption and value rows downwards by a running offset. The constructor draws the title
 * above a line at 50, each addRow places its pair at nextY and moves nextY on, and finish mirrors
 * what is there and sets the height. Call finish last, as a row added after it is neither mirrored
 * nor counted.
 */
#include "orders/detail/order_section.h"

#include "app/core/kq_language.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"

OrderSection::OrderSection(const QString& titleKey) : View(QRectF(0, 0, Decoration::screenWidth(), 0)) {
    addLabel({10, 15, width() - 20, 20}, "b14,black", KQLanguage::get(titleKey));
    addLine(50);
}

void OrderSection::addFlowSubject(View& flow, const QString& subject) {
    flow.addLabel({15, 15, 100, 20}, "16,#9ba0a4", subject);
}

// The value is measured first, the caption gets what it leaves but at least half. With a room of
// 290, a value 200 wide leaves the caption 145; if that needs only 80, the value gets 210 and
// stays on one line.
OrderSection::Row OrderSection::addRow(const QString& key, const QString& value, QColor color, bool isBold) {
    const Font font = isBold ? Font::bold(14) : Font(14);
    const QString caption = KQLanguage::getColon(key);
    const double room = width() - 30;
    const double captionRoom = std::max(room / 2, room - textSize(value, font).width());
    const QSizeF captionSize = textSize(caption, font, {captionRoom, 0});
    const double valueWidth = room - captionSize.width();
    const double rowHeight =
        std::ceil(std::max({20.0, captionSize.height(), textSize(value, font, {valueWidth, 0}).height()}));

    const Row row{
        addLabel({10, nextY, captionSize.width(), rowHeight}, "14,#757575,line0", caption),
        addLabel({width() - 10 - valueWidth, nextY, valueWidth, rowHeight}, {14, color, "right", "line0"}, value)};
    row.caption->setFont(font);
    row.value->setFont(font);
    row.value->setIdentifier("Value-" + key);
    nextY += rowHeight + 10;
    return row;
}

void OrderSection::finish() {
    rtlChilds();
    setHeight(addGrayBand(nextY)->bottom());
}
