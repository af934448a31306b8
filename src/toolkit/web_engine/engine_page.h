#pragma once

#include <QWebEnginePage>
#include <chrono>

#include "toolkit/web/web_page.h"
#include "toolkit/web_engine/page_answer.h"
#include "toolkit/web_engine/page_dialogues.h"
#include "toolkit/web_engine/page_load.h"
#include "toolkit/web_engine/page_scripts.h"
#include "toolkit/web_engine/page_text.h"

class PageRequests;
class PageWindows;
class QWebEngineDownloadRequest;
class QWebEngineNewWindowRequest;
class QWebEngineView;

// One page of a web view, or a window over it. It asks before each load, and makes one start and one end of the
// engine's signals.
class EnginePage : public QWebEnginePage, public WebPage {
public:
    // The pane owns it.
    EnginePage(PageWindows& windows, QWebEngineView& pane, const EnginePage* opener);
    ~EnginePage() override;

    void loadAddress(const QUrl& url, const HttpHeaders& headers, WebNavigation kind, WebWish wish) override;
    void loadInstead(const QUrl& url) override { instead_ = url; }
    void loadFile(const QString& path, const QString& anchor) override;
    void loadText(const QString& html, const QUrl& base, bool isPageOfBase) override;
    void loadAgain(const Callback<>& orElse) override;
    void stopLoading() override;
    bool canMoveInHistory(int step) const override;
    void moveInHistory(int step) override;
    void savePdf() override { dialogues_.savePdf(); }
    void run(const QString& script, Callback<void(const Json&)> completion) override;

    bool isUnderWay() const override { return load_ || order_; }
    bool isBlank() const override { return hasDocument_ && !document_.isPainted; }
    int errorStatus() const override { return errorStatus_; }
    QUrl shownUrl() const override;
    QString ownTitle() const override { return title_; }
    double zoom() const override { return zoomFactor(); }
    void setZoom(double zoom) override;
    bool isZoomedByHer() const override { return zoom() != fittedZoom_; }

    // For its windows.
    QWidget& pane() const;
    bool hasDocument() const { return hasDocument_; }
    const PageDocument& document() const { return document_; }
    bool hasFailed() const { return failed_.url.isValid(); }
    // As a window, it has answered a form of the page below.
    bool answersForm() const { return isAnswer_ == true; }
    const Ref<PageAnswer>& answer() const { return answer_; }
    void openFor(QWebEngineNewWindowRequest& request);
    void cancel();
    // As if she had gone back to it in the history.
    void tellAgain();
    void setHeld(const QUrl& url, bool held);
    void touched() { document_.isShownAgain = false; }

    // For its requests.
    bool isForPayment() const;
    bool isLoadable(const QUrl& url, bool isMainFrame) const;
    // Nothing when it is no page that is asked for.
    PageLoad* loadOf(const QUrl& url) const;
    // What was shown stays.
    void refuseLoad();
    // That of a form, which a reload would send once more.
    void keepAnswer();
    // No for a form that the page has sent before, when she has only gone back to it. Any other may lead on, such as
    // from her bank to the shop.
    bool maySend(const QUrl& form);
    // One that would send such a form.
    void leaveWaitingPage();
    // The engine itself calls one that a frame sends as it loads a part of its page.
    bool maySendInFrame(const QUrl& form) { return mayLoadFrame(form, WebNavigation::Form); }
    // The HTML text that the page has shown last.
    const PageText& text() const { return text_; }

    // For its dialogues: whose script or document that is.
    QString hostOf(const QUrl& origin) const;

    // What the page does not show itself. Whatever it asks for may turn out to be that.
    void noteAsking(const QUrl& url);
    void offerFile(QWebEngineDownloadRequest& file);

protected:
    QStringList chooseFiles(FileSelectionMode mode, const QStringList& old, const QStringList& types) override;
    void javaScriptAlert(const QUrl& origin, const QString& message) override;
    bool javaScriptConfirm(const QUrl& origin, const QString& message) override;
    bool javaScriptPrompt(const QUrl& origin, const QString& message, const QString& offer, QString* answer) override;
    void javaScriptConsoleMessage(JavaScriptConsoleMessageLevel, const QString& message, int, const QString&) override;

private:
    using News = Callback<void(WebViewDelegate&, WebView&)>;

    void give(const Ref<PageLoad>& order, Callback<> command);
    bool mayNavigate(const QUrl& url, WebNavigation kind, bool isMainFrame);
    bool mayBegin(const QUrl& url, WebNavigation kind);
    bool mayFollow(const QUrl& url);
    bool mayLoadFrame(const QUrl& url, WebNavigation kind);
    bool refuse();
    bool hasPlace(int step) const;
    // Something is on its way that has not come yet.
    bool isAwaited() const { return order_ || (load_ && load_->stage != PageLoad::Stage::Arrived); }
    // Her last one, unless it was made for want of what is on its way.
    int leadingTap() const;
    // From a place in the history, whether its page is the one that shows or not.
    void moveFrom(int place, int step, int tap);

    void loadChanged(const QWebEngineLoadingInfo& info);
    void arrive(const QUrl& origin);
    void finish();
    void finishUnlessBlank(const WebError& error);
    void failToCome(const WebError& error);
    void fail(const WebError& error);
    void processEnded();
    void showEnd();
    void fit(const Callback<>& then = {});
    void readTitle();
    // While it is the one in front.
    void tell(const News& news);
    void tellFailure(const WebError& error);
    void tellHost();
    void tellNothingCame();

    PageWindows& windows_;
    PageRequests& requests_;
    const Ref<PageScripts> scripts_;
    PageDialogues dialogues_;
    // Callbacks that capture the page are owned by this, and end with it.
    Ref<Counted> life_;
    // Owns the news that a payment's page has ended, until the next load begins.
    Ref<Counted> ending_;

    // What the app wants next, until the engine asks about it.
    Ref<PageLoad> order_;
    // From the yes to its end.
    Ref<PageLoad> load_;
    // It can be asked for again, by whoever has asked.
    WebRequest failed_;
    // Whether the first load has answered a form.
    std::optional<bool> isAnswer_;
    // Hers, for which the page is about to lead on.
    int tap_ = 0;
    // What the screen wants in place of the address about which it is being asked.
    QUrl instead_;

    // By the places in the history of the pages that have sent them.
    QMultiMap<int, QUrl> sentForms_;

    const Ref<PageAnswer> answer_ = make<PageAnswer>();
    PageDocument document_;
    bool hasDocument_ = false;
    // After a crash the engine may forget ours in the next page, which would then pass for one of the shop's.
    bool runsScripts_ = false;
    // Any other zoom is the customer's own.
    double fittedZoom_ = 1;
    int errorStatus_ = 0;
    QString title_;
    QString localFolder_;
    PageText text_;
    // In real time.
    std::chrono::steady_clock::time_point hiddenAt_;
};
