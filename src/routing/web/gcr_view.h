#pragma once

#include "toolkit/web/web_view.h"

class GCRViewDelegate {
public:
    virtual ~GCRViewDelegate() = default;

    // The page's text has arrived and is about to be shown.
    virtual void loadSuccess() {}
};

// Dims a screen and shows a web page in its middle half, above a round close button.
class GCRView : public View, public WebViewDelegate {
public:
    explicit GCRView(const QString& url, const QString& topTitle = {});

    QString topTitle() const { return topTitle_; }
    Weak<GCRViewDelegate> delegate() const { return delegate_; }
    void setDelegate(const Weak<GCRViewDelegate>& delegate) { delegate_ = delegate; }

    void closeWin();

private:
    void drawIt();
    void showPage(const QString& html);
    bool shouldLoad(WebView& view, const QUrl& url, WebNavigation kind, bool mainFrame) override;

    QString url_;
    QString topTitle_;
    Ref<WebView> webView_;
    Weak<GCRViewDelegate> delegate_;
};
