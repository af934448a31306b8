#pragma once

#include "payment/again/sheet_flows.h"
#include "toolkit/view/view.h"

class SheetRows;

// The payment sheet of the one-page cart and of an unpaid order: a bar with the amount, and rows of methods that
// slide up below it.
class PaymentView : public View {
public:
    // Both add the sheet to the delegate's view. A cart's bar shows with CHECKOUT; an order's waits for showRepay().
    static Ref<PaymentView> withCartJson(const Json& cartJson, const Weak<PaymentViewDelegate>& delegate);
    static Ref<PaymentView> withOrderJson(const Json& orderJson, const Weak<PaymentViewDelegate>& delegate);
    static bool isCanMakeApplePay();

    explicit PaymentView(const SheetFlows& flows);
    ~PaymentView() override;

    // Both open the rows, or close them when they are up.
    void showRepay();
    void tapCheckout();
    // A payment under way goes on, and its outcome reaches the delegate.
    void closePaymentView() { removeFromSuperview(); }

protected:
    void didMoveToSuperview() override;

private:
    Ref<View> hostView() const;
    bool offersCardService() const;
    void initPayments();
    void takeOrderToken(const Json& reply, bool hasOwnList);

    void drawAmount(const QString& text, double labelWidth);
    void drawShopcartUI(bool slidesIn);
    void drawPayments();
    void showPaymentSelector(bool isShown);
    void choose(const SheetMethod& method);

    const SheetFlows flows_;
    Ref<ClientToken> token_;
    QStringList paymentMethods_;
    // Of an order: its methods are settled, and the rows open without a request.
    bool isListReady_ = false;
    bool isShow_ = false;

    Ref<Label> lbAmount_, lbCancel_;
    Ref<View> btnCheckoutView_, maskView_;
    Ref<SheetRows> paymentContainer_;
};
