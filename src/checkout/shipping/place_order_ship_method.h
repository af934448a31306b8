#pragma once

#include "checkout/page/place_order_delegate.h"
#include "checkout/page/place_order_record.h"
#include "toolkit/view/view.h"

class HtmlLabel;

// How one parcel travels. Where there are other ways, a tap unfolds them.
class PlaceOrderShipMethod : public View {
public:
    PlaceOrderShipMethod(const SplitOrder& order, const Weak<PlaceOrderDelegate>& page);

private:
    QString htmlOf(const QString& shipmentText) const;
    void drawOptions(const QList<SplitOrder::Shipment>& shipments, double textX);
    void showChosen(const QString& shipmentText);
    void expandShipContainer(bool open);
    void tapOrderShipmentChange(const SplitOrder::Shipment& shipment);
    void tapOrderShipment();

    const SplitOrder order_;
    const Weak<PlaceOrderDelegate> page_;
    Ref<HtmlLabel> chosen_;
    // Nothing where there is no choice.
    Ref<Label> arrow_;
    Ref<View> options_;
    double openedAt_ = 0;
};
