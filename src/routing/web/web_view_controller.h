#pragma once

#include "routing/web/browser_screen.h"

// A web page, or a page shipped with the app, under the app's bar. Links that name a screen of the app open it.
class WebViewController : public BrowserScreen {
public:
    using BrowserScreen::BrowserScreen;
    static Ref<WebViewController> withLocalHtml(const QString& name, const QString& topTitle = {},
                                                const QString& anchor = {});

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;

    void doBackPrev() override;
    void showCloseButton();
    void tapWebCloseBtn();
    // Offers to open the page in the system's browser.
    void tapWebViewMore();

protected:
    virtual void loadPage() { loadFirstPage(); }

private:
    void didRoute(const QUrl& url) override;
    bool mayLoadUnrouted(const QUrl& url, WebNavigation kind) override;
    void didFinishLoad(WebView& view) override;
    bool isLoadAPPView(const QUrl& url) const;

    // Until a page arrives: the address last asked for again as the app's view, which a server may redirect back to.
    QUrl rewritten_;
    bool isAddedCloseBtn_ = false;
    bool isBackRefresh_ = false;
};
