#pragma once

#include "checkout/page/place_order_delegate.h"
#include "checkout/page/place_order_record.h"
#include "toolkit/view/view.h"

// An insurance of one parcel, with its price. A tap asks the shop to turn it on or off; it keeps its look until the
// new record replaces it.
class PlaceOrderSwitch : public View {
protected:
    struct Offer {
        QString titleKey;
        QString price;
        bool isChosen = false;
        // The shop's call, and its field for the new state.
        QString action;
        QString field;
    };

    PlaceOrderSwitch(const Offer& offer, const QString& warehouse, const Weak<PlaceOrderDelegate>& page);

private:
    void drawCheckBox();
    void tapSwitch();

    const Offer offer_;
    const QString warehouse_;
    const Weak<PlaceOrderDelegate> page_;
    Ref<View> holder_;
};

// Against loss and damage on the way.
class PlaceOrderInsurance : public PlaceOrderSwitch {
public:
    PlaceOrderInsurance(const SplitOrder& order, const Weak<PlaceOrderDelegate>& page);
};

// Against customs duty.
class PlaceOrderTariff : public PlaceOrderSwitch {
public:
    PlaceOrderTariff(const SplitOrder& order, const Weak<PlaceOrderDelegate>& page);
};
