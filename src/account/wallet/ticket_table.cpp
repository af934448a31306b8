/*
 * Draws each record through the callback that the screen gives, and passes the record of a
 * selected row to onSelect.
 */
#include "account/wallet/ticket_table.h"

#include "checkout/coupons/coupon_look.h"
#include "toolkit/lists/cell.h"

TicketTable::TicketTable(QRectF frame, KelbViewController& screen, Request request, Draw draw)
    : PagedTable(frame, screen, request) {
    setIdentifier("Tickets");
    setSeparator({});
    setRowHeight(CouponLook::ticketRowHeight);
    setCell<Cell>([draw](Cell& cell, const Ref<Record>& row) {
        cell.setSelectionStyle(Cell::SelectionStyle::None);
        // Cells are reused: without this a new ticket would be laid over the views of the former
        // one.
        cell.content()->removeAllSubviews();
        draw(*cell.content(), row->json);
    });
}

bool TicketTable::willSelectRow(TableView&, IndexPath path) {
    return selectedRow() != path;
}

void TicketTable::didSelectRow(TableView&, IndexPath path) {
    if (const Ref<Record> row = rowAt(path)) onSelect(row);
}
