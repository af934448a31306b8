#pragma once

#include "toolkit/view/view.h"

class Stepper;

// The table of a product that is cheaper in numbers. A tap on a tier sets the stepper to its first quantity.
class PriceMatrixView : public View {
public:
    explicit PriceMatrixView(const Weak<Stepper>& stepper);

    // Prices without their symbol, by the quantity from which they hold.
    void updatePriceMatrix(const Json& matrix);
    bool isHasMatrixPrice() const { return !tiers_.isEmpty(); }
    // With the symbol; "" without tiers. Below all tiers the first counts.
    QString getMatrixPrice(int count) const;
    void hightLightPriceByCount(int count);

    // Opens, or closes again.
    void expand();
    void close() { setHeight(0); }

private:
    struct Tier {
        int from = 0;
        QString price;
        Ref<Label> fromLabel, priceLabel;
    };

    void drawIt();
    const Tier* tierOf(int count) const;
    void tapLevel(int from);

    Weak<Stepper> stepper_;
    QList<Tier> tiers_;
};
