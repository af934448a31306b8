#pragma once

#include "toolkit/view/view.h"

// The orange pennant on a product's picture that says how much is off. Invisible until it has a discount.
class DiscountTagView : public View {
public:
    DiscountTagView(QRectF frame, int fontSize);

    // A one-cent deal shows no tag.
    void setDiscount(float percent, bool isOneCent = false);

protected:
    void draw(QPainter& painter) override;

private:
    Ref<Label> lbNum_;
    const int fontSize_;
    // Stays small once the tag has shown 100 %.
    int labelFontSize_;
};
