#pragma once

#include "payment/web/pay_page_view_controller.h"

struct WebPayMethod;

// Submits the order in a web view, where the shop's and the provider's pages then run by themselves, and closes when
// the shop's success page is about to load. A refusal or a cancel stays a page like any other.
class WebPayViewController : public PayPageViewController {
public:
    // `postInfo` becomes the query of the first request.
    WebPayViewController(const WebPayMethod& method, const Json& postInfo,
                         const Ref<UnseenPayment>& unseen = make<UnseenPayment>())
        : PayPageViewController(unseen), method_(method), postInfo_(postInfo) {}

    // Called at most once, before the page closes.
    void setOnPayed(const Callback<>& onPayed) { onPayed_ = onPayed; }
    // The page was left, or its way back lost, while the shop may have been paid.
    void setOnDoubt(const Callback<>& onDoubt) { onDoubt_ = onDoubt; }

    QString className() const override;
    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;

    bool shouldLoad(WebView& view, const QUrl& url, WebNavigation kind, bool mainFrame) override;

private:
    bool isUpToPage() const override { return bool(onPayed_); }
    void didLeaveInDoubt() override { onDoubt_(); }
    QString submitAddress() const;

    const WebPayMethod& method_;
    const Json postInfo_;
    Callback<> onPayed_, onDoubt_;
};
