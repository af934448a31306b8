#pragma once

#include "toolkit/controls/web_view.h"
#include "ui/base/kelb_view_controller.h"

class LoadBar;

// A screen on which the customer pays in a web page: a bar while the first page loads, and a question before leaving.
class PayPageViewController : public KelbViewController, public WebViewDelegate {
public:
    void viewDidLoad() override;
    void doBackPrev() override;

    void didStartLoad(WebView& view) override;
    void didFinishLoad(WebView& view) override;

    using KelbViewController::showPageLoading;
    void showPageLoading(double offset) override;
    void removePageLoading() override;

protected:
    // Only the shop can say how a payment ended. A provider's address often carries the return address, mark and all.
    static bool isShopAddressWith(const QUrl& url, const char* mark);

    // Also from under another screen.
    void close();
    void closeAsLastPopped();

    Ref<WebView> webView;

private:
    Ref<LoadBar> loadingIndicator_;
    bool firstLoaded_ = false;
};
