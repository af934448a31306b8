#pragma once

#include "payment/payment.h"
#include "ui/base/kelb_view_controller.h"

class BrazilCardBlock;
class BrazilOrderBlock;
class Label;
class ScrollView;
struct InstallmentOption;

// Takes a card and a number of instalments, and pays with them. It is presented, and stays until the shop has accepted
// a card or its answer is lost.
class BrazilPayViewController : public KelbViewController {
public:
    // `response` is the page's data, as it came from `requestURL`.
    explicit BrazilPayViewController(const Payment& payment = {}, const QString& requestURL = {},
                                     const Json& response = {});

    void viewDidLoad() override;
    // The shop takes one card for each: after a refusal it has to give new data for another.
    void renew(const QString& requestURL, const Json& response);
    void dismissVc(bool animated = true);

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
    void takeRefusal(const Json& refusal);

    const Payment payment_;
    QString requestURL_;
    Json response_;
    int lastChoseIndex_ = 0;
    Ref<ScrollView> scrollView_;
    QList<Ref<View>> segments_;
    Ref<BrazilOrderBlock> totalView_;
    Ref<BrazilCardBlock> cardDataView_;
    Ref<Label> payLb_;
};
