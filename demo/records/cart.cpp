#include "demo/records/cart.h"

#include "demo/records/money.h"

namespace {

int stockFor(const DemoCartRow& row, DemoCatalog& catalog) {
    const DemoProduct* product = catalog.find(row.productId);
    return product ? product->stock.value(row.warehouse) : 0;
}

}  // namespace

int DemoCart::pieces() const {
    int sum = 0;
    for (const DemoCartRow& row : rows_) sum += row.quantity;
    return sum;
}

double DemoCart::total() const {
    double sum = 0;
    for (const DemoCartRow& row : rows_) sum += row.quantity * row.price;
    return roundedToCents(sum);
}

QString DemoCart::add(const DemoProduct& product, const DemoProduct::Choice& choice, const QString& warehouse,
                      int quantity) {
    if (quantity < 1 || quantity > product.stock.value(warehouse) - piecesOf(product.id, warehouse)) return {};
    return put({{}, product.id, warehouse, product.cartFormat(choice), quantity, product.finalPrice(choice)});
}

bool DemoCart::setQuantity(const QString& rowId, int quantity, DemoCatalog& catalog) {
    const auto row = std::ranges::find(rows_, rowId, &DemoCartRow::id);
    if (row == rows_.end() || quantity < 1) return false;
    const int inOtherRows = piecesOf(row->productId, row->warehouse) - row->quantity;
    if (quantity > stockFor(*row, catalog) - inOtherRows) return false;
    row->quantity = quantity;
    return true;
}

bool DemoCart::remove(const QString& rowId) {
    return rows_.removeIf([&](const DemoCartRow& row) { return row.id == rowId; }) > 0;
}

void DemoCart::takeOver(DemoCart& other) {
    for (const DemoCartRow& row : std::exchange(other.rows_, {})) put(row);
}

bool DemoCart::isInStock(DemoCatalog& catalog) const {
    return std::ranges::all_of(rows_, [&](const DemoCartRow& row) {
        return piecesOf(row.productId, row.warehouse) <= stockFor(row, catalog);
    });
}

QString DemoCart::put(DemoCartRow row) {
    for (DemoCartRow& known : rows_) {
        if (known.productId != row.productId || known.warehouse != row.warehouse || known.options != row.options)
            continue;
        known.quantity += row.quantity;
        return known.id;
    }
    row.id = QString::number(++lastRowId_);
    rows_.append(row);
    return row.id;
}

int DemoCart::piecesOf(const QString& productId, const QString& warehouse) const {
    int sum = 0;
    for (const DemoCartRow& row : rows_)
        if (row.productId == productId && row.warehouse == warehouse) sum += row.quantity;
    return sum;
}
