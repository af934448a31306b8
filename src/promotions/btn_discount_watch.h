#pragma once

#include "toolkit/view/view.h"

class Record;

// The button of a product row that sets and cancels a price alert.
class BtnDiscountWatch : public View {
public:
    explicit BtnDiscountWatch(QRectF frame);

    void setCellProd(const Ref<Record>& product);

private:
    bool isOn() const;
    void toggle();
    void takeChange(const Json& product, bool isOn);
    void showState();

    Ref<Record> product_;
    // The product whose change is on its way.
    Ref<Record> asked_;
    Ref<Label> bell_;
};
