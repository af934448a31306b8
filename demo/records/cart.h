#pragma once

#include "demo/records/catalog.h"

struct DemoCartRow {
    QString id;
    QString productId;
    QString warehouse;
    // As DemoProduct::cartFormat() writes them.
    QString options;
    int quantity = 1;
    // Of one piece, in dollars.
    double price = 0;
};

class DemoCart {
public:
    const QList<DemoCartRow>& rows() const { return rows_; }
    int pieces() const;
    double total() const;

    // Answers the row's id; an equal row grows. "" and no change when the warehouse has not that many.
    QString add(const DemoProduct& product, const DemoProduct::Choice& choice, const QString& warehouse, int quantity);
    // No change for an unknown row, less than one piece or more than there are.
    bool setQuantity(const QString& rowId, int quantity, DemoCatalog& catalog);
    bool remove(const QString& rowId);
    void clear() { rows_.clear(); }
    void takeOver(DemoCart& other);

    // Whether the warehouses still have all of it.
    bool isInStock(DemoCatalog& catalog) const;

private:
    QString put(DemoCartRow row);
    int piecesOf(const QString& productId, const QString& warehouse) const;

    QList<DemoCartRow> rows_;
    int lastRowId_ = 0;
};
