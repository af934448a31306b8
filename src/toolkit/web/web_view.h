#pragma once

#include <QUrl>

#include "platform/core/listeners.h"
#include "platform/json/json.h"
#include "platform/net/http.h"
#include "toolkit/view/host_view.h"
#include "toolkit/web/web_guard.h"

class Button;
class WebPage;
class WebWindows;
class WebView;

enum class WebNavigation { Link, Form, BackForward, Reload, Redirect, Other };

// What a page says that was awaited. The last word also ends a doubt whose own answer was lost.
enum class WebAnswer { Given, Empty, Final };

struct WebError {
    static constexpr int cancelled = -999;
    static constexpr int other = -1;

    // No connection has come about: the last address of the load, which may have been redirected there, got nothing.
    bool isUnsent() const;

    int code = other;
    QUrl url;
    QString text;
};

class WebViewDelegate {
public:
    virtual ~WebViewDelegate() = default;

    // Before anything is sent. Whatever the answer, only web addresses and the app's own pages are loaded.
    virtual bool shouldLoad(WebView& view, const QUrl& url, WebNavigation kind, bool mainFrame) { return true; }
    // Of the main frame. A page that comes with an error status has finished, unless it is blank; a refused load
    // neither ends nor fails.
    virtual void didStartLoad(WebView& view) {}
    // The new page stands in the place of the former one, and may go on loading for ever. The host is empty for a page
    // of the app.
    virtual void didArrive(WebView& view, const QString& host) {}
    // Something of it can be seen, though its last picture may be long in coming. Until then it is blank, or the former
    // one is in sight. Never told of a PDF, nor of mere colours. The tap is the one that has led there, see StrayTaps.
    virtual void didShow(WebView& view, int tap) {}
    virtual void didProgress(WebView& view, double progress) {}
    virtual void didFinishLoad(WebView& view) {}
    virtual void didFailLoad(WebView& view, const WebError& error) {}
    // The WebGuard has refused a page that `shouldLoad` had let pass. What was shown stays; blank: nothing was.
    virtual void didRefuseLoad(WebView& view, bool isBlank) {}
    // She has gone back, and no page before this one can be shown again.
    virtual void didLeaveHistory(WebView& view) {}
};

// A web page with the app's cookies. The engine starts with the first load, not with the view.
class WebView : public HostView {
public:
    explicit WebView(QRectF frame = {});

    // For the next customer: whatever sites have stored in pages is gone, but for the cookies in the app's own store.
    // Web addresses that are still open are loaded again.
    static void beginAnew();

    void setDelegate(const Weak<WebViewDelegate>& delegate) { delegate_ = delegate; }

    // Each of these begins in a later turn, so the delegate may call them.
    void load(const QString& address, const HttpHeaders& headers = {}, WebWish wish = WebWish::Others);
    // While `shouldLoad` is asked about the main frame, and says yes: this address instead. It stays the wish of
    // whoever has asked.
    void loadInstead(const QString& address);
    // A file of the app's resources, such as "help.html".
    void loadLocal(const QString& fileName, const QString& anchor = {});
    // Fails above 2 MB. The base only completes its addresses: it gets no rights there. One that is no web address
    // counts as none.
    void loadHtml(const QString& html, const QString& baseAddress = {});
    // HTML that the app itself has fetched from the address: it may ask for what the page there may.
    void loadFetched(const QString& html, const QString& address);
    // The answer to a form stays as it is, since that would be sent once more. Then `orElse` runs.
    void reload(const Callback<>& orElse = {});
    void stop();
    // Also from a window that the page has opened: it closes, and the page is as it was.
    void goBack();
    void goForward();
    // Closes at once a window that stands beside the page, such as its terms or a bank's check. No when none is open,
    // and when the page itself goes on in it: there its form is answered.
    bool leaveWindow();

    // A payment's provider gets the customer's login along with its forms to the shop, as far as the shop's cookies
    // allow, and may lead to any address there: the WebGuard is not asked. Before the first load.
    void setForPayment();

    // While `shouldLoad` is asked, and says yes: only the page that comes of this is its answer, and nothing that takes
    // its place, such as a link or a window.
    void awaitAnswer();
    // Yes until the screen has read it. Once it cannot come any more, only a final one ends that.
    bool awaitsAnswer() const;
    // Of the page in front, where that is one.
    void readAnswer(WebAnswer answer);

    // While `shouldLoad` is asked: the host of the page that is to give way, be it below a window. Nothing for a frame.
    QString hostLeft() const { return hostLeft_; }
    // While `shouldLoad` is asked: the app, a page of the shop, or an address there that leads on. No where another
    // site's frame in the page could be the one that asks.
    bool isAskedByShop() const { return isAskedByShop_; }
    // Yes once for each tap of the customer on the page, within the next moments. A script's click is no tap.
    bool takeTap();
    // After each such tap.
    Listeners<> onPageTap;

    // Of the page's messages, the one that is shown and those that wait.
    void endAlerts();

    // No as soon as another screen covers or replaces the page's own, and under a dialogue of the desktop.
    bool isInFront() const;

    bool canGoBack() const;
    bool canGoForward() const;
    bool isLoading() const;
    // Nothing of the page that has come can be seen yet. Always yes for a PDF and for mere colours.
    bool isBlank() const;
    QUrl url() const;
    QString title() const;
    // Of the page that has come, when its server told of an error: 404, 503 … Otherwise 0.
    int errorStatus() const;

    // Absent for a script that throws or answers nothing, and without a page.
    void run(const QString& script, Callback<void(const Json&)> completion = {});
    // A text as a literal of a script.
    static QString scriptText(const QString& text);
    // In points from the page's corner; empty when nothing matches.
    void elementRect(const QString& selector, Callback<void(QRectF)> completion);

    // In points.
    QSizeF contentSize() const { return contentSize_; }
    QPointF contentOffset() const { return offset_; }
    void scrollTo(QPointF offset, bool animated = false);
    Listeners<QSizeF> onContentSize;
    Listeners<QPointF> onOffset;

    // Yes: a page that is not made for phones, and wider than the view, is made smaller.
    void setScalesToFit(bool scales) { scalesToFit_ = scales; }
    // The customer changes it too.
    double zoom() const;
    void setIndicators(bool shown);

    using View::picture;
    // The visible part.
    Image picture();
    // The whole page; nothing while the view cannot be seen.
    void pagePicture(Callback<void(const Image&)> completion);

    void setFrame(QRectF frame) override;

protected:
    void didGoLive() override;

private:
    friend class PageWindows;
    friend class WebPagePicture;

    // The one in front.
    WebPage* page() const;
    WebWindows* windows() const { return widget() ? windows_ : nullptr; }
    WebPage& openPage();
    void replacePage(const QUrl& shown);
    void fit(Callback<> tell = {});
    void didPaint();
    void measure(Callback<> then = {});
    double fittedZoom(const Json& measures) const;
    void takeMeasures(const Json& measures);
    void offerToSave(bool isPdf);

    // Lives as long as the widget.
    WebWindows* windows_ = nullptr;
    Weak<WebViewDelegate> delegate_;
    Ref<Button> saveButton_;
    QSizeF contentSize_{0, 0};
    QPointF offset_;
    QString hostLeft_;
    bool isAskedByShop_ = false;
    bool isForPayment_ = false;
    bool scalesToFit_ = false;
    bool needsFitting_ = false;
    bool showsIndicators_ = true;
};
