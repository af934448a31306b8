#pragma once

#include "toolkit/view/view.h"

class Record;

// The button of a product card or row that buys without opening the product page.
class QuickBuy : public View {
public:
    static Ref<QuickBuy> cardNew();
    // The style of rows.
    explicit QuickBuy(QRectF frame, QColor iconColor = {});

    void setCellProd(const Ref<Record>& product, const Ref<ViewController>& screen);
};
