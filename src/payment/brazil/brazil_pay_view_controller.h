#pragma once

#include "payment/payment.h"
#include "ui/base/kelb_view_controller.h"

class BrazilCardBlock;
class BrazilOrderBlock;
class Label;
class ScrollView;
struct InstallmentOption;

// Takes a card and a number of instalments, and pays with them. It is presented, and closes after one try.
class BrazilPayViewController : public KelbViewController {
public:
    // `response` is the page's data, as it came from `requestURL`.
    explicit BrazilPayViewController(const Payment& payment = {}, const QString& requestURL = {},
                                     const Json& response = {});

    void viewDidLoad() override;

    // Where the card goes: by https, whatever the settings and the shop say.
    QString checkoutAddress() const;

private:
    void drawBlocks();
    void drawCheckOut();
    void reorderFlows();
    void enablePayBar(bool enabled);
    Json options() const { return response_.safeArray("installment"); }
    InstallmentOption chosenOption() const;
    void checkInstallment(int index);

    void helpCenterTap();
    void picLogTap();
    void installmentTap();
    void payCheckOut();
    void dismissVc(bool animated);

    const Payment payment_;
    const QString requestURL_;
    const Json response_;
    int lastChoseIndex_ = 0;
    Ref<ScrollView> scrollView_;
    QList<Ref<View>> segments_;
    Ref<BrazilOrderBlock> totalView_;
    Ref<BrazilCardBlock> cardDataView_;
    Ref<Label> payLb_;
};
