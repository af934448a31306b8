#pragma once

#include "platform/json/json.h"
#include "toolkit/lists/cell.h"

// What the rows of alerts and of pre-orders share: picture, name, price and a note on the stock.
class AwaitedProductCell : public Cell {
public:
    static constexpr double rowHeight = 120;

    using Cell::Cell;

protected:
    // In place of all that the cell has shown.
    void showProduct(const Json& entry, const QString& price);
};

// A product of which the customer wants to hear when it goes on sale.
class PresaleAlertCell : public AwaitedProductCell {
public:
    using AwaitedProductCell::AwaitedProductCell;
    using ProductAction = Callback<void(const QString& productId)>;

    void renderCell4Presell(const Json& entry, const ProductAction& onBuy, const ProductAction& onRemove);
};

// A product that is paid for and still to come.
class PlacedPreorderCell : public AwaitedProductCell {
public:
    using AwaitedProductCell::AwaitedProductCell;

    void renderCell4Preorder(const Json& entry);
};
