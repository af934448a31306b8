/*
 * Keeps one CartLine for each row of the cart and shows them as table cells. A full load goes
 * through setRows, which takes over the given order, while a changed cart goes through merge,
 * which compares by cart id and touches as little as it can. Both bring lines_ up to date before
 * they tell the table, because the table asks rowCount, rowHeight and rowCell about the new state.
 */
#include "cart/page/cart_table.h"

#include "cart/line/cart_addition_info_view.h"
#include "cart/line/cart_item_cell.h"
#include "cart/line/cart_line.h"

CartTable::CartTable(QRectF frame) : TableView(frame) {
    setIdentifier("CartList");
    setSeparator({});
    registerCell<CartItemCell>(CartItemCell::reuseId);
    setDelegate(this);
}

// A line that stays keeps its object, and with it the work that is under way.
void CartTable::setRows(const Json& rows) {
    QList<Ref<CartLine>> lines;
    for (const Json& row : rows) {
        const int known = indexOf(CartRow{row}.kq_cart_id());
        // The line is taken out of the old list, so a second row with the same id gets a line of
        // its own and no object stands in the list twice.
        lines.append(known < 0 ? make<CartLine>(row) : lines_.takeAt(known));
        lines.last()->setRow(row);
    }
    lines_ = lines;
    reload();
}

void CartTable::merge(const Json& rows) {
    QHash<QString, Json> rowsById;
    for (const Json& row : rows) rowsById[CartRow{row}.kq_cart_id()] = row;

    QList<Ref<CartLine>> kept;
    QList<IndexPath> removed;
    QList<int> changed;
    for (int index = 0; index < lines_.size(); ++index) {
        // Taking the row out leaves in rowsById just the rows that have no line yet.
        const Json row = rowsById.take(lines_[index]->row().kq_cart_id());
        if (row.isAbsent()) {
            removed.append(index);
            continue;
        }
        // Counted in the kept lines, unlike removed, which counts in the old ones. If B goes and C
        // changes in A, B, C, both lists hold 1, so the deletion must come before the redraw.
        if (lines_[index]->merge(row)) changed.append(int(kept.size()));
        kept.append(lines_[index]);
    }
    lines_ = kept;

    if (rowsById.isEmpty()) {
        if (!removed.isEmpty()) deleteRows(removed, RowAnimation::Automatic);
        for (const int index : std::as_const(changed)) redraw(index);
        return;
    }
    // With one line gone, its old index is also the right place among the kept ones: A, B, C with
    // D for B becomes A, D, C.
    const bool isExchange = removed.size() == 1 && rowsById.size() == 1;
    // Goes through the rows and not the hash, whose order is arbitrary, so new lines follow the
    // shop's order.
    for (const Json& row : rows)
        if (const Json added = rowsById.take(CartRow{row}.kq_cart_id()); !added.isAbsent())
            lines_.insert(isExchange ? removed.first().row : lines_.size(), make<CartLine>(added));
    reload();
}

void CartTable::reloadLine(const CartRow& row) {
    if (const int index = indexOf(row.kq_cart_id()); index >= 0) reloadRows({index}, RowAnimation::Automatic);
}

double CartTable::rowHeight(TableView&, IndexPath path) {
    const CartRow& row = lines_[path.row]->row();
    return CartItemCell::countCellHeight(row) + CartAdditionInfoView::heightFor(row);
}

Ref<Cell> CartTable::rowCell(TableView&, IndexPath path) {
    const auto cell = dequeue<CartItemCell>(CartItemCell::reuseId, path);
    cell->updateCellModel(lines_[path.row]);
    return cell;
}

int CartTable::indexOf(const QString& cartId) const {
    for (int index = 0; index < lines_.size(); ++index)
        if (lines_[index]->row().kq_cart_id() == cartId) return index;
    return -1;
}

void CartTable::redraw(int index) {
    // A new height moves the rows below, so the table must lay the row out again. Otherwise it is
    // enough to refill the cell, if the row has one at present.
    if (std::abs(rowHeight(*this, index) - frameOf(index).height()) > 0.01) return reloadRows({index});
    if (const auto cell = cellAt(index).as<CartItemCell>()) cell->updateCellModel(lines_[index]);
}
