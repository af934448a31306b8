#pragma once

#include "toolkit/lists/cell.h"

class Record;

// A product in the wish drawer. Each drawing replaces the one before.
class DrawerProductCell : public Cell {
public:
    enum class Look { WishCard, WishRow, HistoryRow };
    static constexpr int cardColumnCount = 2;

    using Cell::Cell;

    // Also writes "width" and "height" of the picture on a card into the item, which show() reads.
    static QSizeF sizeFor(Look look, Record& item);
    void show(Look look, const Ref<Record>& item, const Ref<ViewController>& screen);

private:
    void cellForWishCard();
    void cellForWishRow();
    void cellForHistory();
    // Answers the place of the last button.
    QRectF drawRow(int priceFontSize);
    void addPicture(QSizeF size);
    void addQuickBuy(QRectF frame, QColor color);

    Ref<Record> item_;
    Weak<ViewController> screen_;
};
