#pragma once

#include "toolkit/view/view.h"

class Stepper;
struct PurchaseTerms;

// The option selector's stepper. Beside it stands what is left at the VIP price, or the link to the price tiers.
class QuantityRow : public View {
public:
    QuantityRow(int quantity, int maximum);

    Ref<Stepper> stepper() const { return stepper_; }
    int quantity() const;
    void show(const PurchaseTerms& terms, bool hasTiers);

    Callback<> onTiersLink;

private:
    void addTiersLink(QRectF frame);

    Ref<Stepper> stepper_;
    Ref<Label> vipLeft_;
    Ref<View> tiersLink_;
};
