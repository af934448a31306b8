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
    // What it means to leave.
    enum class Stage {
        // She is with the provider, and asked whether to cancel.
        Open,
        // A form of the provider's page, or the way back to the shop, has not been answered, and either may have paid.
        // She is asked whether to leave before the shop has confirmed it, and told then that it may have arrived.
        OnItsWay,
        // The shop has answered with a page of its own, which says why not: success is told by an address. Or the
        // provider's page leads nowhere. She is asked nothing.
        Over
    };

    // Only the shop can say how a payment ended. A provider's address often carries the return address, mark and all.
    static bool isShopAddressWith(const QUrl& url, const char* mark);

    // The one place where the payment gets on its way, or is no longer.
    void setStage(Stage stage);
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
    // On its way while a page or window has to be answered, else over where the page is an end.
    void followPage();
    // Whether what a page, window or frame asks for may pay, so that only its answer ends the doubt.
    bool mayPay(const WebView& view, const QUrl& url, WebNavigation kind, bool isInFrame) const;
    // It has come, and does not lead on by itself.
    void readPage(const QString& kind);

    const Ref<UnseenPayment> unseen_;
    Stage stage_ = Stage::Open;
    bool wasAtProvider_ = false;
    // She has seen one that leads on, and the shop was not asked since. Otherwise a PDF is the end, such as a slip that
    // the shop answers with, wherever it lies.
    bool hasProvidersPage_ = false;
    // A PDF in the place of the provider's page, which may still have to lead back to the shop.
    bool showsReceipt_ = false;
    // Of the page that stands there.
    bool isEnd_ = false;
    // Whoever has redirected the load has got it.
    bool isRedirected_ = false;
};
