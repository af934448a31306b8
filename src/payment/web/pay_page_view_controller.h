#pragma once

#include "payment/unseen_payment.h"
#include "routing/web/web_screen.h"

// A screen on which the customer pays in a web page. No load is tried a second time. A bar shows that the first page
// loads, and then that a payment is on its way to the shop. What it means to leave depends on how far that has come.
class PayPageViewController : public WebScreen {
public:
    // What the next start says of the payment.
    explicit PayPageViewController(const Ref<UnseenPayment>& unseen) : WebScreen(QString()), unseen_(unseen) {}

    void viewDidLoad() override;
    void didLeave() override;
    void doBackPrev() override;
    bool mayGoBack() override;
    LeaveQuestion leaveQuestion() const override;

    bool shouldLoad(WebView& view, const QUrl& url, WebNavigation kind, bool mainFrame) override;

protected:
    enum class Stage {
        // With the provider: leaving cancels, after a question.
        Open,
        // The provider has sent her back, so the shop may be paid.
        OnItsWay,
        // A PDF in the place of the provider's page, which may still have to lead back to the shop.
        Receipt,
        // The shop has answered with a page of its own, which says why not: success is told by an address. Or the
        // provider's page leads nowhere.
        Over
    };

    // Only the shop can say how a payment ended. A provider's address often carries the return address, mark and all.
    static bool isShopAddressWith(const QUrl& url, const char* mark);

    // The one place where the payment gets on its way, or is no longer.
    void setStage(Stage stage, bool isFormSent = false);
    // Once the app has taken the payment over, the page may still load on, which says nothing of it.
    virtual bool isUpToPage() const { return true; }
    // The provider may take the money with any form of its page.
    virtual bool chargesInPage() const { return true; }
    // The shop's page at that address need not be the end.
    virtual bool mayLeadOn(const QUrl& url) const { return false; }
    // She has left while the payment was on its way.
    virtual void didLeaveInDoubt() = 0;

    bool keepsTitle() const override { return true; }
    // Also from under another screen.
    void close() override;
    void closeAsLastPopped();
    void willLeaveAsAsked() override;

    void didStartLoad(WebView& view) override;
    void didFinishLoad(WebView& view) override;
    void didFailLoad(WebView& view, const WebError& error) override;

private:
    // As the page goes on.
    void follow(Stage stage, bool isFormSent = false);
    // No when none stands beside the page.
    bool leaveWindow();
    bool isOnItsWay() const { return stage_ == Stage::OnItsWay || isFormSent_; }

    const Ref<UnseenPayment> unseen_;
    Stage stage_ = Stage::Open;
    // The provider has yet to answer a form of its page.
    bool isFormSent_ = false;
    bool wasAtProvider_ = false;
    // She has seen one that leads on.
    bool hasProvidersPage_ = false;
    bool firstLoaded_ = false;
    // Whoever has redirected the load has got it.
    bool isRedirected_ = false;
};
