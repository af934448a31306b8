#pragma once

#include "toolkit/web/web_view.h"

// A table in a description: a small web page, as high as its content. It loads, and so starts the web engine, only
// when it is first shown.
class DescriptionTable : public WebView, public WebViewDelegate {
public:
    DescriptionTable(double width, const QString& html);

    Callback<> onResize;
    Callback<void(const QString& target)> onLink;

    void show();

private:
    bool shouldLoad(WebView& view, const QUrl& url, WebNavigation kind, bool mainFrame) override;
    void didFinishLoad(WebView& view) override;

    // Empty once it is loading.
    QString html_;
};
