#pragma once

#include "toolkit/view/view.h"

class Record;

// The button of a product row that sets and cancels a price alert.
class BtnDiscountWatch : public View {
public:
    explicit BtnDiscountWatch(QRectF frame);

    void setCellProd(const Ref<Record>& product);
};
