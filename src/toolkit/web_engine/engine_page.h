#pragma once

#include <QWebEnginePage>
#include <chrono>
#include <map>

#include "platform/queues/busy.h"
#include "toolkit/web/web_page.h"

class PageAlerts;
class QWebEngineDownloadRequest;
class QWebEngineUrlRequestInfo;
class QWebEngineView;
class WebEngine;

// The engine's side of one web view: it asks before each load and makes one start and one end of the engine's signals.
class EnginePage : public QWebEnginePage, public WebPage {
public:
    // Its new widget owns it, and the windows that it opens.
    static EnginePage& open(WebView& view);
    ~EnginePage() override;

    QWidget* widget() const override;

    void loadAddress(const QUrl& url, const HttpHeaders& headers, WebNavigation kind,
                     const QList<QUrl>& askers) override;
    void loadInstead(const QUrl& url) override { rewritten_ = url; }
    void loadFile(const QString& path, const QString& anchor) override;
    void loadText(QString html, QUrl base, bool isPageOfBase) override;
    void loadAgain() override;
    void stopLoading() override;
    bool canMoveInHistory(int step) const override;
    void moveInHistory(int step) override;
    bool leaveWindow() override;
    void run(const QString& script, Callback<void(const Json&)> completion) override;

    bool takeTap() override;
    void endAlerts() override;

    bool isUnderWay() const override { return load_ || order_; }
    QUrl shownUrl() const override;
    QString ownTitle() const override { return title_; }

    double zoom() const override { return zoomFactor(); }
    void setZoom(double zoom) override { setZoomFactor(zoom); }
    void setIndicators(bool shown) override;
    void renewCookies() override;

    void setHeld(const QUrl& url, bool held);
    void giveWayToNewOne();
    // What the page does not show itself. It is saved where she says, or not at all.
    void offerFile(QWebEngineDownloadRequest& file);

protected:
    bool acceptNavigationRequest(const QUrl& url, NavigationType type, bool isMainFrame) override;
    void javaScriptAlert(const QUrl& origin, const QString& message) override;
    bool javaScriptConfirm(const QUrl& origin, const QString& message) override;
    bool javaScriptPrompt(const QUrl& origin, const QString& message, const QString& offer, QString* answer) override;
    void javaScriptConsoleMessage(JavaScriptConsoleMessageLevel, const QString& message, int, const QString&) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    class Interceptor;
    struct Life : Counted {};
    // What the app has asked for, until the engine asks about it.
    struct Order {
        WebNavigation kind = WebNavigation::Other;
        bool isText = false;
        bool isGiven = false;
        QUrl url;
        QList<QUrl> askers;
        Busy busy{"web order"};
    };
    // From the yes to its end.
    struct Load {
        QUrl url;
        QList<QUrl> askers;
        bool isOrdered = false;
        // Only then can a server redirect it.
        bool hasGoneOut = false;
        // Its document has replaced the former one.
        bool hasArrived = false;
        // For what is still asked about it.
        Ref<Counted> life = make<Life>();
        Busy busy{"web page"};
    };
    struct Script {
        Callback<void(const Json&)> completion;
        Busy busy{"web script"};
    };

    EnginePage(WebView& view, QWebEngineView& pane, WebEngine& engine, EnginePage* opener = nullptr);

    void order(const QUrl& url, const HttpHeaders& headers, WebNavigation kind, const QList<QUrl>& askers);
    void openWindow(QWebEngineNewWindowRequest& request);
    bool closeWindow();
    void closeItself();
    void closeWindowsAbove();
    // Closes a window for which nothing has come, such as one for a link of the app's own. Answers the page that is
    // left.
    EnginePage& leaveBlankWindow();
    // No while a window lies over it.
    bool isShown() const;
    void comeToFront();
    void tellAgain();
    QWidget& pane() const;
    void give(const Order& order, Callback<> command);
    bool ask(const QUrl& url, WebNavigation kind, bool isMainFrame);
    bool isLoadable(const QUrl& url, bool isMainFrame) const;
    QList<QUrl> originsInView() const;
    void begin(const Load& load, bool isRedirect);
    void refuse(const QUrl& url, bool isRedirect);
    void tellRefusal();
    void loadChanged(const QWebEngineLoadingInfo& info);
    void arrive(const QUrl& origin);
    void finish();
    void showEnd();
    void finishUnlessBlank(const WebError& error);
    void failToCome(const WebError& error);
    void fail(const WebError& error);
    void tellFailure(const WebError& error);
    void processEnded();
    void intercept(QWebEngineUrlRequestInfo& request);
    bool mayGoOut(const QWebEngineUrlRequestInfo& request, bool isOfLoad);
    QList<QUrl> askersOf(const QWebEngineUrlRequestInfo& request, bool isOfLoad);
    bool mayEnterFrame(const QUrl& url, bool isRedirect);
    bool leaksForm(const QWebEngineUrlRequestInfo& request);
    void redirect(QWebEngineUrlRequestInfo& request, const QUrl& url);
    void readTitle();
    void answerScripts(int last, const Json& answer = {});
    void tell(const Callback<void(WebViewDelegate&, WebView&)>& news);
    void tellHost();
    void post(const Callback<void(WebViewDelegate&, WebView&)>& news);
    void watchForTap(const QEvent& event);
    void noteTap();
    QString hostOf(const QUrl& origin) const;
    bool isInFront() const;
    bool mayTellCustomer(const QUrl& origin) const;
    bool askCustomer(const QUrl& origin, const QString& message, QString* answer = nullptr);

    WebEngine& engine_;
    Weak<WebView> view_;
    // Of a window: it lies over that page.
    EnginePage* opener_;
    // Its first load has answered a form of that page's; nothing before that load.
    std::optional<bool> isAnswer_;
    // Callbacks that capture the page are owned by this, and end with it.
    Ref<Counted> life_;
    const QString arrival_;
    std::optional<Order> order_;
    int orders_ = 0;
    std::optional<Load> load_;
    QUrl refused_;
    QUrl failed_;
    QList<QUrl> failedAskers_;
    // Another address in place of the one that was asked about, until it goes out.
    QUrl rewritten_;
    // Where a page that was asked about already has been sent instead.
    QUrl rerouted_;
    // Where a form that is on its way has last been sent, if that was over https.
    QUrl secureForm_;
    QUrl textBase_;
    bool choosesReferrer_ = false;
    QString localFolder_;
    QUrl referer_;
    QString title_;
    QPointF pressedAt_;
    // By the clock; until the page has used it.
    std::optional<double> tappedAt_;
    Ref<PageAlerts> alerts_;
    bool hasDocument_ = false;
    // The view has been shown its end.
    bool isFitted_ = false;
    // The document in the main frame.
    QUrl origin_;
    // The newest address of another site that its frames have gone to, if any has.
    QList<QUrl> foreignFrames_;
    // In real time.
    std::chrono::steady_clock::time_point hiddenAt_;
    std::map<int, Script> scripts_;
    int lastScript_ = 0;
};
