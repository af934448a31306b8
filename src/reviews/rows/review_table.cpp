/*
 * Shows the records of a paged list as review rows of one kind, building a row once for its height
 * and again for drawing.
 */
#include "reviews/rows/review_table.h"

#include "toolkit/lists/cell.h"

Json ReviewTable::pageParams(const QString& productId, int page) {
    return {{"products_id", productId}, {"page", page}, {"page_size", 10}};
}

ReviewTable::ReviewTable(QRectF frame, KelbViewController& screen, ReviewRow::Kind kind, Request request)
    : PagedTable(frame, screen, request) {
    setSeparator({});
    useNoDatasView();
    followPublished();
    // Kind, record and width must be the same as in the cell below, or the drawn row would not fit
    // its height.
    heightFor = [this, kind](const Json& record) { return ReviewRow(kind, record, width()).height(); };
    setCell<Cell>([this, kind](Cell& cell, const Ref<Record>& row) {
        cell.setSelectionStyle(Cell::SelectionStyle::None);
        // A reused cell still holds the views of its earlier row.
        cell.content()->removeAllSubviews();
        ReviewRow(kind, row->json, width()).draw(*cell.content());
    });
}
