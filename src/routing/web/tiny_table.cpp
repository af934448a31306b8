/*
 * Draws a table in rows of one fixed height, in two halves: a column that stands still and a
 * scroller with the other cells. Row n begins at n * rowHeight in both halves, so the list of
 * first cells and the list of rows have to agree in order and number. Column widths are taken from
 * the table as they are.
 */
#include "routing/web/tiny_table.h"

#include "routing/web/tt_dom.h"
#include "toolkit/lists/scroll_view.h"
#include "ui/style/decoration.h"

TinyTable::TinyTable(const TTTable& table)
    : View(QRectF(0, 0, Decoration::screenWidth(), rowHeight * double(table.firstColumnCells.size()))) {
    drawFirstColumn(table);
    drawOtherColumns(table);
    for (int row = 0; row < table.rows.size(); ++row) addLine(row * rowHeight);
    // The loop gives each row its top edge only, so the last row's bottom edge is drawn here, a
    // hairline inside the view.
    addLine(height() - Decoration::hairline());
}

void TinyTable::drawFirstColumn(const TTTable& table) {
    const auto column = addSubview(make<View>(QRectF(0, 0, table.firstColumnMaxWidth, height())));
    column->setCss("#page");
    double y = 0;
    for (const TTTDCell& cell : table.firstColumnCells)
        y = column->addLabel({0, y, column->width(), rowHeight}, "b12,black,center", cell.text)->bottom();
    column->rtlToParent();
}

void TinyTable::drawOtherColumns(const TTTable& table) {
    const double frozen = table.firstColumnMaxWidth;
    const auto scroller = addSubview(make<ScrollView>(QRectF(isRTL() ? 0 : frozen, 0, width() - frozen, height())));
    scroller->setIdentifier("TableColumns");
    scroller->setIndicators(false);

    double widest = scroller->width();
    for (const TTTRRow& row : table.rows) widest = std::max(widest, row.getTotalWidth());
    // Columns that were widened to fill the room may add up to a hair more.
    if (widest < scroller->width() + 0.01) widest = scroller->width();
    scroller->setContentSize({widest, height()});
    if (isRTL()) scroller->setContentOffset({widest - scroller->width(), 0});

    for (int row = 0; row < table.rows.size(); ++row) {
        double x = 0;
        for (const TTTDCell& cell : table.rows[row].cells.mid(1)) {
            // From right to left, x counts from the right edge: with a widest of 500, cells 80 and
            // 60 wide begin at 420 and 360.
            const double left = isRTL() ? widest - x - cell.maxColumnWidth : x;
            scroller->addLabel({left, row * rowHeight, cell.maxColumnWidth, rowHeight}, "12,black,center", cell.text);
            x += cell.maxColumnWidth;
        }
    }
}
