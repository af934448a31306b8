#pragma once

#include <QStackedLayout>

#include "toolkit/web/web_guard.h"
#include "toolkit/web/web_page.h"
#include "toolkit/web_engine/pane_watch.h"

class EnginePage;
class PageAlerts;
class QWebEngineNewWindowRequest;
class QWebEngineProfile;
class WebEngine;

// The page of a web view, and over it the windows that have been opened there. The view's commands go to the one in
// front, and it hears of that alone.
class PageWindows : public QWidget, public WebWindows {
public:
    using News = Callback<void(WebViewDelegate&, WebView&)>;

    // The view takes them over, as its widget.
    static PageWindows& open(WebView& view);

    QWidget* widget() override { return this; }
    WebPage& front() const override;
    bool leaveWindow() override;
    void awaitAnswer() override;
    bool awaitsAnswer() const override;
    void readAnswer(WebAnswer answer) override;
    bool takeTap() override;
    void endAlerts() override;
    void setIndicators(bool shown) override;
    void renewCookies() override;

    // For its engine.
    QWebEngineProfile* profile() const;
    void setHeld(const QUrl& url, bool held);
    void giveWayToNewOne();

    // The rest is for its pages.

    WebEngine& engine() const { return engine_; }
    const Ref<PageAlerts>& alerts() const { return alerts_; }
    void tell(const News& news) const;
    // The view measures the page in front, and may scale it to fit.
    void fit(Callback<> then) const;
    // See WebView::isInFront().
    bool isInSight() const;
    EnginePage* pageInSight() const;
    // The view, whether it may be loaded.
    bool ask(const EnginePage& page, const QUrl& url, WebNavigation kind, bool isMainFrame, WebWish wish);
    // When a script leads one of them elsewhere: its own, a frame's or another window's.
    WebWish wish() const;

    bool isWindow(const EnginePage& page) const { return pages_.indexOf(&page) > 0; }
    bool isFront(const EnginePage& page) const;
    // A window comes to the front before it has anything to show.
    bool isSeen(const EnginePage& page) const;
    void show(const EnginePage& page);

    void open(QWebEngineNewWindowRequest& request, const EnginePage& opener);
    // No for the first page. The next one that a window has opened stays, such as the bank that she has chosen in it.
    bool close(const EnginePage& window);
    // Closes a window for which nothing has come, such as one for a link of the app's own. Answers the page that is
    // left.
    EnginePage& leaveIfBlank(EnginePage& page);

    // One that she has left, with those beside it when she has left them all. Otherwise a script could still pay.
    void freeze(EnginePage& left) const;

    // See WebView::takeTap().
    bool isTapped() const;
    void forgetTap() { tappedAt_.reset(); }

private:
    PageWindows(WebView& view, WebEngine& engine);

    // Nothing once another page has taken the place of them all.
    Ref<WebView> view() const;
    EnginePage& addPage(WebView& view, const EnginePage* opener);
    void tapped();

    WebEngine& engine_;
    const Weak<WebView> view_;
    QStackedLayout& layers_;
    // From the bottom to the top.
    QList<EnginePage*> pages_;
    Ref<PageAlerts> alerts_;
    PaneWatch watch_;
    // While the view is asked.
    Callback<> awaitAnswer_;
    // By the clock; until the page has used it.
    std::optional<double> tappedAt_;
};
