#pragma once

#include "routing/web/web_screen.h"

class Alert;

// A screen on which the customer pays in a web page. Only the first page has a load bar, no load is tried a second
// time, and leaving needs a yes unless a page has failed.
class PayPageViewController : public WebScreen {
public:
    PayPageViewController() : WebScreen(QString()) {}

    void viewDidLoad() override;
    void didLeave() override;
    void doBackPrev() override;
    bool mayGoBack() override;

protected:
    // Only the shop can say how a payment ended. A provider's address often carries the return address, mark and all.
    static bool isShopAddressWith(const QUrl& url, const char* mark);

    bool keepsTitle() const override { return true; }
    // Also from under another screen.
    void close() override;
    void closeAsLastPopped();

    void didStartLoad(WebView& view) override;
    void didFinishLoad(WebView& view) override;
    void didFailLoad(WebView& view, const WebError& error) override;

private:
    bool firstLoaded_ = false;
    // Whether she wants to leave.
    Weak<Alert> question_;
};
