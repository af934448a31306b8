#pragma once

#include "ui/base/paged_table.h"

// A list of coupons or gift cards. A tapped ticket stays selected, and the next tap on it only lets it go.
class TicketTable : public PagedTable {
public:
    using Draw = Callback<void(View& row, const Json& ticket)>;

    TicketTable(QRectF frame, KelbViewController& screen, Request request, Draw draw);

private:
    bool willSelectRow(TableView& table, IndexPath path) override;
    void didSelectRow(TableView& table, IndexPath path) override;
};
