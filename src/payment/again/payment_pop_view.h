#pragma once

#include "payment/payment.h"
#include "toolkit/view/view.h"

class ClientToken;

// A panel over the screen on top that offers PayPal, card and device payment for an unpaid order.
class PaymentPopView : public View {
public:
    explicit PaymentPopView(const Json& orderJson);
    ~PaymentPopView() override;

    // Once closed it stays on its screen, unseen, for the next time.
    void show();

    // With the "orderId".
    Callback<void(const Json& payResult)> onPayed;

private:
    void showChecking();
    void removeChecking();
    void takeToken(const Json& reply);
    void drawPayments();
    void tapMask();

    Payment payment();
    void tapPaypal();
    void tapCreditCard();
    void tapApplePay();
    void payByCardService(const QString& code, const QString& nameInStatistics);
    void loadOrder();

    Json orderJson_;
    const Weak<ViewController> topViewController_;
    // Absent until it is asked for, and again when no answer came of that.
    Ref<ClientToken> token_;
    Ref<View> mask_, container_, checkingRow_;
    bool isShown_ = false;
};
