#pragma once

#include "payment/payment.h"
#include "payment/web/pay_page_view_controller.h"

// PayPal's page. When the customer has approved there, it has the shop complete the payment, if that is still the same.
class PaypalECViewController : public PayPageViewController {
public:
    // In doubt: the shop was to complete the payment, and no answer came.
    enum class End { Paid, NotPaid, InDoubt };
    struct Outcome {
        End end = End::NotPaid;
        // As PayPal's return address carried them.
        QString authedToken;
        QString payerId;
        // The shop's reply, or the "orderId" of its success page.
        Json result;
        QString errorPlace;
    };
    using OnPayed = Callback<void(const Outcome&)>;

    // `extraInfo` goes with the completing request; with "orders_id" in it, that order is paid instead of the cart.
    PaypalECViewController(const QString& token, const Payment& payment, const Json& extraInfo)
        : PayPageViewController(payment.unseen), token_(token), payment_(payment), extraInfo_(extraInfo) {}

    // Called at most once, also when the page was left while the shop was completing the payment.
    void setOnPayed(const OnPayed& onPayed) { onPayed_ = onPayed; }

    void viewDidLoad() override;
    bool shouldLoad(WebView& view, const QUrl& url, WebNavigation kind, bool mainFrame) override;
    void didFailLoad(WebView& view, const WebError& error) override;

private:
    bool isUpToPage() const override { return bool(onPayed_); }
    // There she only approves.
    bool chargesInPage() const override { return false; }
    bool mayLeadOn(const QUrl& url) const override;
    void didLeaveInDoubt() override;
    void openWallet();
    void readAuthorization(const QString& address);
    void goPaySuccess();
    void complete(const OnPayed& onPayed);
    void goPayCancel();
    void offerOtherSource(const OnPayed& onPayed);

    const QString token_;
    const Payment payment_;
    const Json extraInfo_;
    QString authedToken_;
    QString payerId_;
    // The shop has said so by an address, and may still show a page of its own.
    bool isPaid_ = false;
    // Whoever decides the outcome takes it away.
    OnPayed onPayed_;
};
