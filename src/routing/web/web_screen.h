#pragma once

#include "routing/links/link.h"
#include "toolkit/web/web_view.h"
#include "ui/base/kelb_view_controller.h"

class Label;
class LoadBar;

// The base of the screens that are one web page. No drawer opens over it, a striped bar shows that it loads, the shop's
// own pages are asked for over https, and the page ends when the screen leaves. Over a page of another site stands its
// host, in the bar or in a strip of its own.
class WebScreen : public KelbViewController, public WebViewDelegate {
public:
    explicit WebScreen(const Link& link) : link_(link) {}

    QString url() const { return link_.text(); }
    Link link() const { return link_; }
    void loadURL(const Link& link);
    // Nothing before the view is loaded and after the screen has left.
    Ref<WebView> webView() const { return webView_; }
    bool showsOtherSite() const { return !otherSite_.isEmpty(); }
    // Whether the page may open a screen now, which it has used up then. It may only while it is in front. What another
    // site may have asked for needs a tap of the customer, but for the first screen: many addresses only lead on.
    bool takeTurnToOpen();

    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    // A screen whose first address only led on to another screen leaves the stack, where it would stay blank.
    void viewDidDisappear(bool animated) override;
    void didLeave() override;
    // Through the page's history first.
    void doBackPrev() override;

    using KelbViewController::showPageLoading;
    void showPageLoading(double offset) override;
    void removePageLoading() override;
    bool isWaiting() override;

protected:
    void addWebView(QRectF frame);
    QRectF frameBelowBar() const;
    // Loads an address without making it the screen's.
    void open(const Link& link);
    // Fetches the screen's address and shows what `prepare` makes of its HTML, or else the page of a failed load.
    void loadPrepared(const Callback<QString(const QString& html)>& prepare);
    // In place of a page that failed, which can be asked for again.
    void offerReload(const Callback<>& reload);
    // The same for one that may have changed something or taken a payment, and so must not be asked for again.
    // The words are those of a lost answer, unless the load never went out.
    void offerWayBack(const Callback<>& goBack, const char* words = "MSG.ANSWER.LOST");
    void removeFailedPage();
    // She has logged in. The answer to a form stays, also one that asks her for the login, and she is told that she
    // has: neither that form nor the page before it is shown to her again unasked, for she may have paid with it.
    void reloadForCustomer();
    bool showsAnswer() const { return isOfForm_; }

    // Asked before the main frame goes anywhere. As it stands, the router is asked, then mayStayInPage().
    virtual bool mayLoad(const QUrl& url, WebNavigation kind);
    // For an address that names no screen. A tapped mail address or phone number goes to its app.
    bool mayStayInPage(const QUrl& url, WebNavigation kind);
    // Over a page of another site, too.
    virtual bool keepsTitle() const { return false; }
    // Pops the screen when it is the top of a stack.
    virtual void close();

    bool shouldLoad(WebView& view, const QUrl& url, WebNavigation kind, bool mainFrame) override;
    void didStartLoad(WebView& view) override;
    void didArrive(WebView& view, const QString& host) override;
    void didShow(WebView& view, int tap) override;
    void didFinishLoad(WebView& view) override;
    // An address other than the screen's gets one more try, then the customer decides. A form is never sent again.
    void didFailLoad(WebView& view, const WebError& error) override;
    void didRefuseLoad(WebView& view, bool isBlank) override;
    void didLeaveHistory(WebView&) override { close(); }
    // For a screen whose first page was refused.
    virtual void leaveBlankPage() { close(); }

private:
    void comeBackAfterLogin();
    void closeUnlessRenewed();
    void leaveStackIfBlank();
    void showFailedPage(const Ref<View>& page);
    void showSiteAbovePage();

    Link link_;
    Ref<WebView> webView_;
    Ref<LoadBar> loadingIndicator_;
    Ref<View> failedPage_;
    // Where there is no bar.
    Ref<Label> siteAbovePage_;
    Callback<QString(const QString&)> prepare_;
    // Since the last page that arrived; a ring of redirects would be tried for ever otherwise.
    QList<QUrl> retried_;
    // Whether the last address was refused while the screen had no page yet.
    bool isBlank_ = false;
    bool hasBegun_ = false;
    // A load that has not finished has taken the former page's place already.
    bool hasArrived_ = false;
    // The page that is loading, or has loaded, answers a form.
    bool isOfForm_ = false;
    bool hasPage_ = false;
    // The host of the page, unless it is one of the shop's.
    QString otherSite_;
    // Without a tap.
    bool hasOpened_ = false;
    // Since the page has last opened a screen.
    bool isTapped_ = false;
};
