#pragma once

#include "toolkit/lists/table_view.h"

class CartLine;
struct CartRow;

// The lines of the cart. A changed cart touches only the rows that differ, and the others keep their places.
class CartTable : public TableView, public TableViewDelegate {
public:
    explicit CartTable(QRectF frame);

    const QList<Ref<CartLine>>& lines() const { return lines_; }
    // In the shop's order.
    void setRows(const Json& rows);
    // By cart id. New lines go to the end; a single one in exchange for another takes that one's place.
    void merge(const Json& rows);
    // Nothing happens for a line that is not shown.
    void reloadLine(const CartRow& row);

    int rowCount(TableView& table, int section) override { return int(lines_.size()); }
    double rowHeight(TableView& table, IndexPath path) override;
    Ref<Cell> rowCell(TableView& table, IndexPath path) override;
    bool willSelectRow(TableView& table, IndexPath path) override { return false; }

private:
    int indexOf(const QString& cartId) const;
    void redraw(int index);

    QList<Ref<CartLine>> lines_;
};
