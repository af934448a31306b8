#pragma once

#include "routing/web/web_screen.h"

class DescriptionPhotos;
class DetailDescBottomActionView;

// A product's description as a web page. Its pictures open in the photo browser, and it can be shared.
class ProdDescWebViewController : public WebScreen {
public:
    ProdDescWebViewController(const QString& url, const QString& topTitle, const Json& product);

    void viewDidLoad() override;

    // Where the page is scrolled to once it has first loaded.
    double initContentOffset = 0;

    void reload() { loadURL(url()); }
    void tapToTop();
    void tapShareWeb(const Ref<View>& sender);

private:
    void loadWebData();
    void firstLoadFinish();
    void followScroll(QPointF offset);
    bool mayLoad(const QUrl& url, WebNavigation kind) override;
    // The bar has stood since the page was asked for.
    void didStartLoad(WebView& view) override {}
    void didArrive(WebView& view, const QString& host) override;
    void didFinishLoad(WebView& view) override;

    QString topTitle_;
    Json prodJson_;
    Ref<DescriptionPhotos> photos_;
    Ref<DetailDescBottomActionView> descBottomActionView_;
    bool isFirstLoadingDone_ = false;
    bool isTakingPicture_ = false;
};
