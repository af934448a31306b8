#pragma once

#include "toolkit/view/view.h"

// A final price with the struck list price beside it.
class KelbPriceLabel : public View {
public:
    KelbPriceLabel(const Json& prices, double x, double y);

    void hideSrcPrice();

private:
    void addSrcPrice(const QString& price);

    Ref<Label> lbFinalPrice_;
    Ref<Label> lbSrc_;
};
