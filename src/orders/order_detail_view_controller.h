#pragma once

#include "orders/order_button.h"
#include "payment/again/payment_view_delegate.h"
#include "ui/base/kelb_view_controller.h"

class PaymentView;
class ScrollView;

// One order with its products, parcel and amounts, and buttons for what its state allows. Once it is paid here, the
// confirmation takes its place.
class OrderDetailViewController : public KelbViewController, public PaymentViewDelegate {
public:
    // Loads the order.
    explicit OrderDetailViewController(const QString& orderId);
    // Shows what the list knows, and asks nothing.
    explicit OrderDetailViewController(const OrderRecord& order);
    ~OrderDetailViewController() override;

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;

    QString orderId() const { return orderId_; }
    void redrawIt();
    void doPay();

    QString getPaymentPhoneNum() override { return {}; }
    Json getPaymentAppendInfo() override { return {}; }
    bool isPaymentViewCanShow(const QString&) override { return true; }
    Ref<View> getPaymentControllerView() override { return view(); }
    void onPaymentSuccess(const Json& payResult) override;
    void onPaymentFail() override;

private:
    void load();
    void takeOrder(const Json& reply);
    void drawIt();
    void drawSuccessOrder(const Json& payResult);
    void drawBottomButtons(double barTop);

    void run(OrderButton::Action action);
    void doDelete();
    void removeOrder();
    void applyFund(const Json& params);
    void tapWriteProdReview(const OrderItem& item);
    template <class Form>
    Callback<> openerOf(const OrderItem& item);
    void prodReviewSuccess();
    void push(const Ref<ViewController>& screen);
    void doMoreAction();

    const QString orderId_;
    OrderRecord order_;
    Ref<ScrollView> sections_;
    Ref<PaymentView> popView_;
    bool isPaid_ = false;
    bool hasAppeared_ = false;
};
