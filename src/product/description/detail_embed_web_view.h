#pragma once

#include "toolkit/web/web_view.h"

class DescriptionPhotos;

class DetailEmbedWebViewDelegate {
public:
    virtual ~DetailEmbedWebViewDelegate() = default;

    virtual void embedWebViewHeightChange(double height) = 0;
};

// A description inside a screen that scrolls: once it has loaded it is always as high as its content.
class DetailEmbedWebView : public WebView, public WebViewDelegate {
public:
    explicit DetailEmbedWebView(QRectF frame);

    void setDetailDelegate(const Weak<DetailEmbedWebViewDelegate>& delegate) { detailDelegate_ = delegate; }
    void setBodyHtml(const QString& html);
    double getContentHeight() const { return contentSize().height(); }

private:
    bool shouldLoad(WebView& view, const QUrl& url, WebNavigation kind, bool mainFrame) override;
    void firstLoadFinish();
    void takeContentHeight();

    Weak<DetailEmbedWebViewDelegate> detailDelegate_;
    Ref<DescriptionPhotos> photos_;
    double lastHeight_ = -1;
};
