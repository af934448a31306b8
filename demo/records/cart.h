#pragma once

#include "demo/records/catalog.h"

struct DemoCurrency;

struct DemoCartRow {
    // In dollars.
    double sum() const;

    // "1002{1}104{2}203": the product with each option and its value; "@UK" follows for all but the main warehouse.
    QString id;
    QString productId;
    QString warehouse;
    // As DemoProduct::cartFormat() writes them.
    QString options;
    int quantity = 1;
    // Of one piece, in dollars.
    double price = 0;
    // Only selected rows go to the checkout.
    bool selected = true;
    // Of a row that came as another product's accessory, and keeps its price; its id ends in "+" and this.
    QString accessoryId;
};

// For DemoCurrency::format(): the rows' prices as that currency shows them, each times its quantity.
double shownSumOf(const QList<DemoCartRow>& rows, const DemoCurrency& currency);

class DemoCart {
public:
    const QList<DemoCartRow>& rows() const { return rows_; }
    const DemoCartRow* find(const QString& rowId) const;
    int pieces() const;
    double total() const;
    QList<DemoCartRow> selectedRows() const;
    double selectedTotal() const;

    // Answers the row's id; an equal row grows. "" and no change when the warehouse has not that many.
    QString add(const DemoProduct& product, const DemoProduct::Choice& choice, const QString& warehouse, int quantity);
    // One row for each of these accessories of the product, as far as the main warehouse has them.
    void addAccessories(const DemoProduct& product, const QStringList& accessoryIds, int quantity,
                        DemoCatalog& catalog);
    // add() in the place of another row, which stays when the answer is "".
    QString replace(const QString& rowId, const DemoProduct& product, const DemoProduct::Choice& choice,
                    const QString& warehouse, int quantity);
    // No change for an unknown row, less than one piece or more than there are.
    bool setQuantity(const QString& rowId, int quantity, DemoCatalog& catalog);
    bool select(const QString& rowId, bool selected);
    bool remove(const QString& rowId);
    // What an order has taken.
    void removeSelected();
    void clear() { rows_.clear(); }
    // At a login. What a guest has selected is all that is selected then: nobody pays for what lay here before.
    void takeOver(DemoCart& guest);
    // From now on, and for the rows that it has.
    void priceFor(int vipLevel, DemoCatalog& catalog);

    // The most that this row can hold beside the product's other rows.
    int limitOf(const DemoCartRow& row, DemoCatalog& catalog) const;
    // Beyond so many pieces the row would lose the VIP price that it has; nothing for a row without one.
    std::optional<int> vipLimitOf(const DemoCartRow& row, DemoCatalog& catalog) const;
    // Whether the warehouses still have all that is selected.
    bool isInStock(DemoCatalog& catalog) const;

    // Rows put aside, the latest first. They count nowhere.
    const QList<DemoCartRow>& savedRows() const { return saved_; }
    bool saveForLater(const QString& rowId);
    // No change when the warehouse has not that many.
    bool moveBack(const QString& rowId, DemoCatalog& catalog);
    bool removeSaved(const QString& rowId);

private:
    DemoCartRow* row(const QString& rowId);
    DemoCartRow& put(const DemoCartRow& row);
    void price(DemoCartRow& row, const DemoProduct& product) const;
    int piecesOf(const QString& productId, const QString& warehouse) const;

    QList<DemoCartRow> rows_;
    QList<DemoCartRow> saved_;
    int vipLevel_ = 0;
};
