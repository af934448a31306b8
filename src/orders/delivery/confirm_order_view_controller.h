#pragma once

#include <QDate>

#include "ui/base/kelb_view_controller.h"

class DeliveryBarCodeRow;
class DeliveryReasonsView;
class HtmlLabel;
class KeyboardScrollView;
class TextView;

// The customer says that a parcel has arrived, on which day, and how good the service was.
class ConfirmOrderViewController : public KelbViewController {
public:
    // Without an id the form can be filled in, but not sent.
    explicit ConfirmOrderViewController(const QString& deliveryOrderId = {});
    ~ConfirmOrderViewController() override;

    void viewDidLoad() override;
    bool isHalfWritten() const override;

    // The delivery is confirmed, or may be, since the shop's answer was lost.
    Callback<> onOrderChange;

private:
    void drawIt(const Json& banner);
    void drawBanner(const Json& banner);
    void drawStars();
    void drawComment();
    void drawDate();
    Ref<View> addSection(double height);
    void restack();

    void updateStar(int stars);
    void tapDeliveryDate();
    void setDeliveryDate(QDate day);
    // The key of the text that says what is missing, or "".
    QString missingInput() const;
    void tapSubmit();
    void didConfirm(const Json& reply);

    const QString deliveryOrderId_;
    int serviceStarVal_ = 0;
    QDate deliveryDate_;
    bool isConfirmed_ = false;

    Ref<KeyboardScrollView> form_;
    // Only in developers' runs.
    Ref<DeliveryBarCodeRow> barCode_;
    Ref<DeliveryReasonsView> reasons_;
    Ref<TextView> comment_;
    Ref<HtmlLabel> dateLine_;
};
