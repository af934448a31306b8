/*
 * Holds the rows of a cart and the rows saved for later, each known by an id made of product,
 * options and warehouse. New pieces go through put(), which lets an equal row grow or appends one;
 * add() then has price() set the unit price for the row's whole quantity. Stock is checked per
 * product and warehouse through piecesOf(), so rows that differ only in their options compete for
 * the same pieces. A change that fails leaves the rows as they were.
 */
#include "demo/records/cart.h"

#include "demo/records/money.h"

namespace {

// The two lists are read side by side, so the product needs an option for each value in the
// choice. An empty choice gives the bare product id.
QString rowIdOf(const DemoProduct& product, const DemoProduct::Choice& choice, const QString& warehouse) {
    QString id = product.id;
    for (qsizetype i = 0; i < choice.size(); ++i) id += '{' + product.options[i].id + '}' + choice[i].id;
    return warehouse == DemoProduct::mainWarehouse ? id : id + '@' + warehouse;
}

double sumOf(const QList<DemoCartRow>& rows) {
    double sum = 0;
    for (const DemoCartRow& row : rows) sum += row.sum();
    return roundedToCents(sum);
}

// The id is taken by value because it may belong to a row of this very list, whose elements move
// during the removal.
bool removeFrom(QList<DemoCartRow>& rows, QString rowId) {
    return rows.removeIf([&](const DemoCartRow& row) { return row.id == rowId; }) > 0;
}

}  // namespace

double DemoCartRow::sum() const {
    return roundedToCents(quantity * price);
}

const DemoCartRow* DemoCart::find(const QString& rowId) const {
    const auto found = std::ranges::find(rows_, rowId, &DemoCartRow::id);
    return found == rows_.end() ? nullptr : &*found;
}

int DemoCart::pieces() const {
    int sum = 0;
    for (const DemoCartRow& row : rows_) sum += row.quantity;
    return sum;
}

double DemoCart::total() const {
    return sumOf(rows_);
}

QList<DemoCartRow> DemoCart::selectedRows() const {
    QList<DemoCartRow> selected;
    std::ranges::copy_if(rows_, std::back_inserter(selected), &DemoCartRow::selected);
    return selected;
}

double DemoCart::selectedTotal() const {
    return sumOf(selectedRows());
}

// A price that comes to 1.234 in a currency with two decimals counts as 1.23, so three pieces make
// 3.69 and not 3.70.
double shownSumOf(const QList<DemoCartRow>& rows, const DemoCurrency& currency) {
    double sum = 0;
    for (const DemoCartRow& row : rows) sum += currency.rounded(row.price) * row.quantity;
    return sum;
}

QString DemoCart::add(const DemoProduct& product, const DemoProduct::Choice& choice, const QString& warehouse,
                      int quantity) {
    // With 10 in stock and 7 already in the cart, 3 more pass and 4 do not.
    if (quantity < 1 || quantity > product.stockOf(choice, warehouse) - piecesOf(product.id, warehouse)) return {};
    DemoCartRow& added =
        put({rowIdOf(product, choice, warehouse), product.id, warehouse, product.cartFormat(choice), quantity});
    // Priced after the merge, since the unit price may depend on the quantity: 2 pieces added to 3
    // are priced as 5.
    price(added, product);
    return added.id;
}

void DemoCart::addAccessories(const DemoProduct& product, const QStringList& accessoryIds, int quantity,
                              DemoCatalog& catalog) {
    const QString warehouse = DemoProduct::mainWarehouse;
    for (const QString& id : accessoryIds) {
        const DemoProduct::Accessory* accessory = product.accessory(id);
        const DemoProduct* other = accessory ? catalog.find(accessory->productId) : nullptr;
        // An accessory that is unknown, gone or short of stock is skipped, and the others are
        // still added.
        if (!other || quantity > other->stock.value(warehouse) - piecesOf(other->id, warehouse)) continue;
        const DemoProduct::Choice choice = other->choices().first();
        // The "+" part keeps this row apart from one of the same product bought by itself, so the
        // two prices do not mix.
        put({.id = rowIdOf(*other, choice, warehouse) + '+' + id,
             .productId = other->id,
             .warehouse = warehouse,
             .options = other->cartFormat(choice),
             .quantity = quantity,
             .price = accessory->price,
             .accessoryId = id});
    }
}

QString DemoCart::replace(const QString& rowId, const DemoProduct& product, const DemoProduct::Choice& choice,
                          const QString& warehouse, int quantity) {
    const QList<DemoCartRow> before = rows_;
    const qsizetype place = std::ranges::find(before, rowId, &DemoCartRow::id) - before.begin();
    // The old row goes first, which frees its pieces for the check in add(): with 5 in stock and 4
    // in the old row, a new quantity of 5 passes.
    const QString id = remove(rowId) ? add(product, choice, warehouse, quantity) : QString();
    if (id.isEmpty()) {
        rows_ = before;
    } else if (rows_.size() == before.size()) {
        // Equal sizes mean that add() appended a row, which now takes the old one's tick and
        // place. If it merged into another row, the list is one shorter and that row stays where
        // it is.
        rows_.last().selected = before[place].selected;
        rows_.move(rows_.size() - 1, place);
    }
    return id;
}

bool DemoCart::setQuantity(const QString& rowId, int quantity, DemoCatalog& catalog) {
    DemoCartRow* changed = row(rowId);
    // A product that is gone has a limit of 0, so the lookup below is reached only with a product
    // that exists.
    if (!changed || quantity < 1 || quantity > limitOf(*changed, catalog)) return false;
    changed->quantity = quantity;
    price(*changed, *catalog.find(changed->productId));
    return true;
}

bool DemoCart::select(const QString& rowId, bool selected) {
    DemoCartRow* changed = row(rowId);
    if (changed) changed->selected = selected;
    return changed;
}

bool DemoCart::remove(const QString& rowId) {
    return removeFrom(rows_, rowId);
}

void DemoCart::removeSelected() {
    rows_.removeIf([](const DemoCartRow& row) { return row.selected; });
}

void DemoCart::takeOver(DemoCart& guest) {
    if (!guest.selectedRows().isEmpty())
        for (DemoCartRow& row : rows_) row.selected = false;
    for (const DemoCartRow& row : std::exchange(guest.rows_, {})) {
        // One row cannot be selected in part.
        if (row.selected) saveForLater(row.id);
        // put() ticks a row that it merges into, so the guest's own tick is set afterwards.
        put(row).selected = row.selected;
    }
    saved_ = std::exchange(guest.saved_, {}) + saved_;
}

void DemoCart::priceFor(int vipLevel, DemoCatalog& catalog) {
    vipLevel_ = vipLevel;
    for (DemoCartRow& row : rows_)
        if (const DemoProduct* product = catalog.find(row.productId)) price(row, *product);
}

int DemoCart::limitOf(const DemoCartRow& row, DemoCatalog& catalog) const {
    const DemoProduct* product = catalog.find(row.productId);
    // The row's own pieces are taken out again: with 10 in stock and rows of 3 and 4, the first
    // may hold 6. The row must therefore be one of this cart's.
    const int inOtherRows = piecesOf(row.productId, row.warehouse) - row.quantity;
    return product ? std::max(0, product->stock.value(row.warehouse) - inOtherRows) : 0;
}

std::optional<int> DemoCart::vipLimitOf(const DemoCartRow& row, DemoCatalog& catalog) const {
    const DemoProduct* product = catalog.find(row.productId);
    if (!product || !product->hasVipPriceFor(vipLevel_) || !row.accessoryId.isEmpty()) return {};
    const int limit = product->vipOffer->limit;
    // With a limit of 3, a row of 2 answers 3, while a row of 4 has already lost the VIP price and
    // answers nothing.
    return row.quantity <= limit ? std::optional(limit) : std::nullopt;
}

bool DemoCart::isInStock(DemoCatalog& catalog) const {
    return std::ranges::all_of(
        rows_, [&](const DemoCartRow& row) { return !row.selected || row.quantity <= limitOf(row, catalog); });
}

bool DemoCart::saveForLater(const QString& rowId) {
    const DemoCartRow* found = find(rowId);
    if (!found) return false;
    // An older saved copy makes way, so the id stands once in the list and in front.
    removeSaved(rowId);
    saved_.prepend(*found);
    return remove(rowId);
}

bool DemoCart::moveBack(const QString& rowId, DemoCatalog& catalog) {
    const auto saved = std::ranges::find(saved_, rowId, &DemoCartRow::id);
    const DemoProduct* product = saved == saved_.end() ? nullptr : catalog.find(saved->productId);
    if (!product) return false;
    const std::optional<DemoProduct::Choice> choice = product->choice(saved->options);
    // The order matters: the saved row is removed only after add() has succeeded, so a lack of
    // stock loses nothing.
    return choice && !add(*product, *choice, saved->warehouse, saved->quantity).isEmpty() && removeSaved(rowId);
}

bool DemoCart::removeSaved(const QString& rowId) {
    return removeFrom(saved_, rowId);
}

DemoCartRow* DemoCart::row(const QString& rowId) {
    const auto found = std::ranges::find(rows_, rowId, &DemoCartRow::id);
    return found == rows_.end() ? nullptr : &*found;
}

// Keeps ids unique among the rows. The price of a known row is not touched here, and the reference
// holds only until the rows change again.
DemoCartRow& DemoCart::put(const DemoCartRow& added) {
    DemoCartRow* known = row(added.id);
    if (!known) return rows_.emplace_back(added);
    known->quantity += added.quantity;
    known->selected = true;
    return *known;
}

void DemoCart::price(DemoCartRow& row, const DemoProduct& product) const {
    if (!row.accessoryId.isEmpty()) return;
    row.price = product.unitPrice(product.choice(row.options).value_or(DemoProduct::Choice()), row.quantity, vipLevel_);
}

int DemoCart::piecesOf(const QString& productId, const QString& warehouse) const {
    int sum = 0;
    for (const DemoCartRow& row : rows_)
        if (row.productId == productId && row.warehouse == warehouse) sum += row.quantity;
    return sum;
}
